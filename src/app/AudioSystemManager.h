#pragma once
// Plays the music, and decides which groups of sounds are audible.
#include "engine/core/Component.h"
#include <string>
#include <vector>

class AudioSource;
struct SoundClip;

class AudioSystemManager : public Component
{
public:
    static inline Ref<AudioSystemManager> musicManager; // null before InitAudio
    static void InitAudio();
    static void ClickSound(std::string_view sound = "ui_click");

    // --- music: plays a random track of a list; shop and in-game music loop
    void PlayShopMusic() { PlayList(boxholdMusicNames, true); }
    void PlayInGameMusic() { PlayList(inGameMusicNames, true); }
    void PlayWinMusic();
    void PlayList(const std::vector<std::string>& list, bool isLoop);
    void StopMusic();                                        // fades out
    static const SoundClip* GetMusic(std::string_view name); // null if there is no such clip

    // --- state of the game
    void MuteInGame(bool isMute); // mutes the sounds of the round, for example in the garage
    void SetIsPause(bool isP);
    void ApplyAudioSettings() { ApplyBoolSounds(); }

    // --- the player's settings, saved in the preferences
    static constexpr const char *prefKeySoundVolume = "volumeSounds", *prefKeyMusicVolume = "volumeMusic";
    bool isMusic() const;
    bool isSound() const;
    void SetIsMusic(bool on);
    void SetIsSound(bool on);
    float volumeSFX() const; // 0 to 1; 0 if never set
    float volumeMusic() const;
    void SetVolumeSFX(float volume);
    void SetVolumeMusic(float volume);

    std::vector<std::string> boxholdMusicNames{"drOMvex_GarageMusic"};
    std::vector<std::string> inGameMusicNames{"drOMvex_ingame_01 (version2)", "drOMvex_ingame_02(carRock)",
                                              "drOMvex_ingame_03(Metal Energy)"};
    std::vector<std::string> winMusicNames{"drOMvex_victory"};

private:
    void ApplyBoolSounds(float seconds = 0.2f);
    Routine FadeOut();
    Ref<AudioSource> musicAudioSource, clickAudioSource;
    bool isBoxholdMode = true, isPause = false;
    RoutineHandle fade;
};
