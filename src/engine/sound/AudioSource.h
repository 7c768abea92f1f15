#pragma once
// Plays a sound where its object is. It ends with the object's activity.
#include "engine/core/Component.h"
#include "engine/sound/Mixer.h"

class AudioSource : public Component
{
public:
    std::string clip; // of data/sounds/sounds.json; none or a missing one is silence
    float volume = 1, pitch = 1;
    bool loop = false;
    bool flat = false;      // heard alike from everywhere
    float maxDistance = 60; // metres, silent from there on
    SoundGroup group = SoundGroup::ByClip;
    bool playWhenShown = false;

    void Play(); // from the start
    void Stop();
    void PlayOnce(std::string name); // over the running clip
    bool IsPlaying() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Voice Describe() const;
    bool Update();
    static void UpdateAll();
    static const bool joined; // the frame

    VoiceId voice = 0;
    std::vector<VoiceId> others; // played once
    bool isFollowed = false;
};
