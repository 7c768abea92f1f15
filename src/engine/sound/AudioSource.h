#pragma once
// Plays sounds at the position of its object. They stop when this component is disabled or the object becomes inactive.
#include "engine/core/Component.h"
#include "engine/sound/Mixer.h"

class AudioSource : public Component
{
public:
    std::string clip; // name in data/sounds/sounds.json; silent if empty or missing
    float volume = 1, pitch = 1;
    bool loop = false;
    bool flat = false;      // same volume everywhere
    float maxDistance = 60; // metres; silent beyond that
    SoundGroup group = SoundGroup::ByClip;
    bool playWhenShown = false; // play `clip` whenever this is enabled

    void Play(); // from the start
    void Stop();
    void PlayOnce(std::string name); // in addition to `clip`
    bool IsPlaying() const;          // ignores sounds started by PlayOnce

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Voice Describe() const;
    void Follow(); // adds this to the sources that UpdateAll updates
    bool Update();
    static void UpdateAll();
    static const bool joined;

    VoiceId voice = 0;
    std::vector<VoiceId> others; // started by PlayOnce
    bool isFollowed = false;
};
