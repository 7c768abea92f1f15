#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"

class AudioSource;
class CarScript;
class EngineSound;

// How a car sounds: its engine by what it does, and its landings. Sits on a child of the car.
class CarSoundsManager : public Component
{
public:
    Ref<EngineSound> audioEngine;
    Ref<AudioSource> landingAudioSource;
    float minRPM = 200, maxRPM = 6500; // idle, and at top speed under gas
    float turboPart = 0.5f;            // share of the range that gas gives; the rest is speed
    float driftBonus = 0.1f, driftUpRPMSpeed = 3;
    Curve rpmUpCurve = Curve::Linear(0, 5000, 1, 500); // a second, over relative speed
    Curve rmpDownCurve = Curve::Linear(0, 5000, 1, 10000);
    bool isOnFlyGasDrop = false; // in the air it does not howl

    float nonTurboPart() const { return 1 - turboPart; }
    float dRPM() const { return maxRPM - minRPM; }
    float relativeRPM() const { return currentRPM / maxRPM; }

    void Impact(std::string_view material, float speed);        // "metal", "wood", "rock" or "rubber"; m/s
    void Say(std::string sound);                                // its horn, or that a weapon is empty
    void CarDestroy();                                          // the engine falls silent
    void CarReborn();                                           // and runs again
    void InstantSoundChange() { instantSpeedChangTrigger = 5; } // for some frames it jumps to its sound

private:
    void OnStarted() override;
    void OnFrame() override;
    float TargetRPM() const;
    void LandingSound();
    Ref<CarScript> myCar;
    float currentRPM = 0;
    int instantSpeedChangTrigger = 0;
    double lastLandingTime = -1, lastImpactTime = -1;
};
