#include "app/AudioSystemManager.h"

#include "engine/maths/Dice.h"

void AudioSystemManager::InitAudio()
{
    FirstUse(musicManager, "AudioSystem");
}

void AudioSystemManager::Play(std::string_view clip, bool isLoop)
{
    StopMusic();
    music = Mixer::Play(clip, {.loop = isLoop, .flat = true, .group = SoundGroup::Music});
}

void AudioSystemManager::PlayInGameMusic()
{
    constexpr const char* tracks[] = {"drOMvex_ingame_01", "drOMvex_ingame_02", "drOMvex_ingame_03"};
    Play(tracks[Dice::Int(0, int(std::size(tracks)))], true);
}

void AudioSystemManager::PlayWinMusic()
{
    Play("drOMvex_victory", false);
}

void AudioSystemManager::StopMusic()
{
    Mixer::Stop(music);
}

void AudioSystemManager::MuteInGame(bool isMute)
{
    Mixer::MoveTo(isMute ? "noInGame" : "allAudio", 0.5f);
}

DESCRIBE(AudioSystemManager, Component);
