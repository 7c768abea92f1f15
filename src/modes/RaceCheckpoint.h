#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

class CarScript;

// A trigger across the track that reports cars driving through.
class RaceCheckpoint : public Component
{
public:
    int racePosition = -1;           // order in the lap, from 0; the highest is the finish
    bool isArch = false;             // visible; plays a sound when the player passes it
    int missionControllerIndex = -1; // not used

    static inline Signal<CarScript&, RaceCheckpoint&> onCarEnter; // not raised for cars that an AI_Autonom drives

    Vector3 position() const { return myPos; }
    Vector3 direction() const { return myDir; } // driving direction

private:
    void OnCreated() override;
    void OnTriggerEntered(const Trigger& entry) override;
    Vector3 myPos{0}, myDir{0, 0, 1};
};
