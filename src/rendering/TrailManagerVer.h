#pragma once
#include "engine/core/Component.h"

class AudioSource;
class Trail;
class TrailSoundManager;
class WheelPower;

// The skid mark of a single wheel that slides aside, and its sound. The cars of others have these; the player's has
// TailsManager.
class TrailManagerVer : public Component
{
public:
    Ref<Trail> trailsPrefab; // its own, moved along
    Ref<AudioSource> source; // one wheel of a car is enough; none: silent

private:
    void OnStarted() override;
    void OnStep() override;
    bool Slides() const;
    void Sound(bool slides);
    Ref<WheelPower> myWheel;
    Ref<TrailSoundManager> sound;
};
