#include "app/AudioSystemManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/maths/Dice.h"
#include "engine/sound/AudioSource.h"
#include "engine/storage/Preferences.h"

static constexpr const char *IsMusicKey = "isMus", *IsSoundKey = "iSsou";

static void SetMixerVolume(std::string_view name, float volume)
{
    Mixer::SetValue(name, volume > 0 ? 20 * std::log10(volume) : -80); // decibels
}

void AudioSystemManager::InitAudio()
{
    if (musicManager)
        return;
    Object& made = Copy(Template("AudioSystem_nonInternet"));
    made.MakePersistent();
    musicManager = made.Get<AudioSystemManager>();
    if (!musicManager->musicAudioSource)
        musicManager->musicAudioSource = made.Get<AudioSource>();
    if (Preferences::Has(prefKeySoundVolume))
        SetMixerVolume("Sounds", musicManager->volumeSFX());
    if (Preferences::Has(prefKeyMusicVolume))
        SetMixerVolume("Music", musicManager->volumeMusic());
    musicManager->ApplyBoolSounds(0); // the logo starts with a loud sound, so apply the settings immediately
}

void AudioSystemManager::ClickSound(std::string_view sound)
{
    if (musicManager)
        musicManager->clickAudioSource->PlayOnce(std::string(sound));
}

// --------------------------------------------------------------------------------------------------------------- music
void AudioSystemManager::PlayList(const std::vector<std::string>& list, bool isLoop)
{
    fade.Stop();
    musicAudioSource->volume = 1;
    musicAudioSource->clip = list.empty() ? "" : list[std::size_t(Dice::Int(0, int(list.size())))];
    musicAudioSource->loop = isLoop;
    if (isMusic())
        musicAudioSource->Play();
    else
        musicAudioSource->Stop();
}

void AudioSystemManager::PlayWinMusic()
{
    PlayList(winMusicNames, false);
}

const SoundClip* AudioSystemManager::GetMusic(std::string_view name)
{
    return Mixer::Find(name);
}

void AudioSystemManager::StopMusic()
{
    fade.Stop();
    fade = StartRoutine(FadeOut());
}

Routine AudioSystemManager::FadeOut()
{
    constexpr float fadeTime = 1; // seconds
    const float from = musicAudioSource->volume;
    for (float t = 0; t < fadeTime;)
    {
        t += Clock::UnscaledFrameTime();
        musicAudioSource->volume = Lerp(from, 0.f, t / fadeTime);
        co_yield NextFrame();
    }
    musicAudioSource->Stop();
}

// --------------------------------------------------------------------------------------------------------------- state
void AudioSystemManager::MuteInGame(bool isMute)
{
    isBoxholdMode = isMute;
    ApplyBoolSounds();
}

void AudioSystemManager::SetIsPause(bool isP)
{
    isPause = isP;
    ApplyBoolSounds();
}

void AudioSystemManager::ApplyBoolSounds(float seconds)
{
    const bool isRoundHeard = !isPause && !isBoxholdMode;
    const char* const snapshot = isMusic() ? (!isSound()     ? "musicOnly"
                                              : isRoundHeard ? "allAudio"
                                                             : "noInGame")
                                           : (!isSound()     ? "mute"
                                              : isRoundHeard ? "noMusic"
                                                             : "uOnly");
    if (isMusic() && !musicAudioSource->IsPlaying() && !musicAudioSource->clip.empty() && !fade.IsRunning())
        musicAudioSource->Play();
    LogInfo("Target Preset: ", snapshot);
    Mixer::MoveTo(snapshot, isPause ? 0 : seconds);
}

// ------------------------------------------------------------------------------------------------------------ settings
bool AudioSystemManager::isMusic() const
{
    return Preferences::GetInt(IsMusicKey, 1) > 0;
}

bool AudioSystemManager::isSound() const
{
    return Preferences::GetInt(IsSoundKey, 1) > 0;
}

void AudioSystemManager::SetIsMusic(bool on)
{
    Preferences::SetInt(IsMusicKey, on);
    ApplyBoolSounds();
}

void AudioSystemManager::SetIsSound(bool on)
{
    Preferences::SetInt(IsSoundKey, on);
    ApplyBoolSounds();
}

float AudioSystemManager::volumeSFX() const
{
    return Preferences::GetFloat(prefKeySoundVolume);
}

float AudioSystemManager::volumeMusic() const
{
    return Preferences::GetFloat(prefKeyMusicVolume);
}

void AudioSystemManager::SetVolumeSFX(float volume)
{
    SetMixerVolume("Sounds", volume);
    Preferences::SetFloat(prefKeySoundVolume, volume);
}

void AudioSystemManager::SetVolumeMusic(float volume)
{
    SetMixerVolume("Music", volume);
    Preferences::SetFloat(prefKeyMusicVolume, volume);
}

DESCRIBE(AudioSystemManager, Component, boxholdMusicNames, inGameMusicNames, winMusicNames, musicAudioSource,
         clickAudioSource);
