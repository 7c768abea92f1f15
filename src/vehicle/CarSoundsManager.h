#pragma once
#include "engine/core/Component.h"

class AudioSource;
class CarScript;
class EngineSound;

// How a car sounds: its engine by what it does, and its landings.
class CarSoundsManager : public Component
{
public:
    Ref<EngineSound> engineSound;
    Ref<AudioSource> landingSource;
    void CarDestroy();         // the engine falls silent
    void CarReborn();          // and runs again
    void InstantSoundChange(); // it jumps to its next sound instead of rising to it
};
