#pragma once
// Steps of the weapon lesson: a mine against a pursuer, two rockets at a fleeing car, nitro off a cliff, orbs, and a
// fight against two opponents. An autopilot drives all the time, so that the player only has to press the buttons.
#include "profile/ShopItemObj.h"
#include "tutorial/TutorialStep.h"

class AnimationPlayer;
class Driver;

class StepPU1Init : public TutorialStep
{
    std::string_view StepName() const override { return "Init PowerUp Tutor"; }
    Routine ActionBody() override;
};

class StepPU2Mine : public TutorialStep
{
    std::string_view StepName() const override { return "Mine"; }
    Routine ActionBody() override;
    float respDistance = 16; // metres behind the player
};

class StepPU3Rocket : public TutorialStep
{
    std::string_view StepName() const override { return "Rocket"; }
    Routine ActionBody() override;
    Routine WaitForAim(Ref<Driver> target);
};

class StepPU4Nitro : public TutorialStep
{
    std::string_view StepName() const override { return "Nitro"; }
    Routine ActionBody() override;
};

class StepPU5TwoBots : public TutorialStep
{
    std::string_view StepName() const override { return "FinalBots"; }
    Routine ActionBody() override;
    Driver& AddFighter(int car, std::string_view side);
    void PutOrb(PowerUpType type, std::string_view spot, float cooldown);
    int secondPowUpCP = -1, rampageCheckpoint = -1; // checkpoints between the two orbs and at the start of the fight
};

class StepPU6Finish : public TutorialStep
{
    std::string_view StepName() const override { return "OutroGate"; }
    Routine ActionBody() override;
    Ref<Object> finalCamera;
    Ref<AnimationPlayer> shakeAnim;
    Ref<Object> particleWall, particleRoad; // dust when the gate comes loose, and when it slams shut
    int closeGateCheckpoint = -1;
};
