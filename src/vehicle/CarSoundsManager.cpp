#include "vehicle/CarSoundsManager.h"

#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/EngineSound.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

void CarSoundsManager::OnStarted()
{
    if (Screens::IsGarageShown())
        return Owner().Destroy();
    myCar = Owner().Parent()->Get<CarScript>();
    myCar->localAudio = this;
    myCar->onLanding.Add(this, &CarSoundsManager::LandingSound);
    if (!myCar->GetDriver() || RoundView::Now().MyCar() == myCar.Get())
        return;
    audioEngine->pitchMultiplier = Dice::Float(1.15f, 2.15f); // makes other drivers' cars sound different
    audioEngine->masterVolume *= 0.65f;
}

void CarSoundsManager::Impact(std::string_view material, float speed)
{
    constexpr float scratch = 10, writeOff = 35, pause = 0.15f; // m/s, m/s, seconds
    if (Clock::Now() - lastImpactTime < pause)
        return;
    lastImpactTime = Clock::Now();
    if (material == "rubber")
        return landingAudioSource->PlayOnce("tyre_bump");
    const int strength = 1 + Truncate(4.99f * InverseLerp(scratch, writeOff, speed));
    landingAudioSource->PlayOnce(Join("impact_", material, "_", strength));
}

void CarSoundsManager::Say(std::string sound)
{
    landingAudioSource->PlayOnce(std::move(sound));
}

void CarSoundsManager::CarDestroy()
{
    audioEngine->SetOn(false);
}

void CarSoundsManager::CarReborn()
{
    audioEngine->SetOn(true);
}

float CarSoundsManager::TargetRPM() const
{
    if (myCar->isDestroyed)
        return 0;
    float share = myCar->relativeSpeed() * nonTurboPart();
    if (myCar->isWheelHit() || !isOnFlyGasDrop)
        share += (myCar->isAcceleration() ? turboPart : 0) + (myCar->isDrift() ? driftBonus : 0);
    return minRPM + share * dRPM();
}

void CarSoundsManager::OnFrame()
{
    if (!audioEngine->listener && CameraCar::current)
        audioEngine->listener = CameraCar::current->audioListener;
    const float target = TargetRPM(), speed = myCar->relativeSpeed();
    if (instantSpeedChangTrigger > 0)
    {
        --instantSpeedChangTrigger;
        currentRPM = target;
    }
    else
    {
        const float rate = target < currentRPM ? rmpDownCurve.At(speed)
                                               : rpmUpCurve.At(speed) * (myCar->isDrift() ? driftUpRPMSpeed : 1);
        currentRPM = MoveTowards(currentRPM, target, rate * Clock::FrameTime());
    }
    audioEngine->currentRPM = currentRPM;
}

void CarSoundsManager::LandingSound()
{
    if (Clock::Now() - lastLandingTime <= 1)
        return;
    lastLandingTime = Clock::Now();
    landingAudioSource->pitch = Dice::Float(0.9f, 1.1f);
    landingAudioSource->Play();
}

DESCRIBE(CarSoundsManager, Component, audioEngine, landingAudioSource, minRPM, maxRPM, turboPart, rpmUpCurve,
         rmpDownCurve, driftBonus, driftUpRPMSpeed, isOnFlyGasDrop);
