#pragma once
#include "engine/core/Component.h"

class AudioSource;
class Trail;
class TrailSoundManager;
class WheelPower;

// Shows the skid mark of a single wheel that slides sideways, and plays its sound. Only for other drivers' cars in a
// round; the player's car has a TailsManager.
class TrailManagerVer : public Component
{
public:
    Ref<Trail> trailsPrefab; // child of the wheel, moved to the ground below it
    Ref<AudioSource> source; // null: no sound; one wheel per car is enough

private:
    void OnStarted() override;
    void OnStep() override;
    bool Slides() const;
    void Sound(bool slides);
    Ref<WheelPower> myWheel;
    Ref<TrailSoundManager> sound;
};
