#pragma once
#include "engine/core/Component.h"
#include "engine/sound/Mixer.h"

// The music, and which groups of sounds are heard.
class AudioSystemManager : public Component
{
public:
    static inline Ref<AudioSystemManager> musicManager; // none before InitAudio
    static void InitAudio();

    void PlayInGameMusic(); // one of three, over and over
    void PlayWinMusic();
    void StopMusic();
    void MuteInGame(bool isMute); // the sounds of the round

private:
    void Play(std::string_view clip, bool isLoop);
    VoiceId music = 0;
};
