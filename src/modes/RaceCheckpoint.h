#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class CarScript;

// A trigger across the track that tells when a car drives through.
class RaceCheckpoint : public Component
{
public:
    int racePosition = -1; // its place in the lap, from 0; equal ones are alternatives, the highest is the finish
    bool isArch = false;   // seen, so it is heard too
    int missionControllerIndex = -1; // given by the tutorial race

    static inline Signal<CarScript&, RaceCheckpoint&> onCarEnter; // any car into any checkpoint

    Vector3 position() const { return myPos; }
    Vector3 direction() const { return myDir; } // of the race

private:
    void OnCreated() override;
    void OnTriggerEntered(const Trigger& entry) override;
    Vector3 myPos{0}, myDir{0, 0, 1};
};
