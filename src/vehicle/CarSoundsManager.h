#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"

class AudioSource;
class CarScript;
class EngineSound;

// Plays the sounds of a car: engine, impacts and landings. Attached to a child of the car.
class CarSoundsManager : public Component
{
public:
    Ref<EngineSound> audioEngine;
    Ref<AudioSource> landingAudioSource;
    float minRPM = 200, maxRPM = 6500; // idle, and at top speed with full gas
    float turboPart = 0.5f;            // fraction of the RPM range that depends on the gas; the rest depends on speed
    float driftBonus = 0.1f, driftUpRPMSpeed = 3;
    Curve rpmUpCurve = Curve::Linear(0, 5000, 1, 500); // RPM per second, over relative speed
    Curve rmpDownCurve = Curve::Linear(0, 5000, 1, 10000);
    bool isOnFlyGasDrop = false; // in the air, the engine sound ignores the gas

    float nonTurboPart() const { return 1 - turboPart; }
    float dRPM() const { return maxRPM - minRPM; }
    float relativeRPM() const { return currentRPM / maxRPM; }

    void Impact(std::string_view material, float speed); // material: "metal", "wood", "rock" or "rubber"; speed: m/s
    void Say(std::string sound);                         // plays a clip, for example the horn
    void CarDestroy();                                   // stops the engine sound
    void CarReborn();                                    // restarts the engine sound
    void InstantSoundChange() { instantSpeedChangTrigger = 5; } // skips smoothing of the engine sound for a few frames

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
