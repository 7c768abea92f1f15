#include "tutorial/PowerUpSteps.h"

#include "ai/AI_TutorialPlayer.h"
#include "ai/Graph.h"
#include "app/AudioSystemManager.h"
#include "combat/DamagerRootNode.h"
#include "combat/ObjectCache.h"
#include "combat/ObjectCacheBullet.h"
#include "combat/PowerUpAbility.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Body.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "profile/Library.h"
#include "round/Driver.h"
#include "tutorial/PauseTutorialSystem.h"
#include "tutorial/TutorialBots.h"
#include "tutorial/TutorialController.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarPhysicModifyers.h"
#include "vehicle/CarScript.h"

static constexpr float Weak = 10; // health of cars that the next hit destroys

static Graph* Roads(std::string_view name)
{
    return World::Find(name)->Get<Graph>();
}

Routine StepPU1Init::ActionBody()
{
    LessonScreen& screen = controller->screen();
    screen.ShowTopMessage("ID_weapon_training");
    controller->pause().StartPause();
    co_yield StartRoutine(WaitUnscaledTime(3));
    co_yield controller->pause().StartRoutine(controller->pause().WaitForTap());
    controller->pause().EndPause();
    screen.HideTopMessage();
    AudioSystemManager::musicManager->PlayInGameMusic();
}

// ----------------------------------------------------------------------------------------------------------------- mine
Routine StepPU2Mine::ActionBody()
{
    constexpr float near = 15, patience = 4; // metres, seconds
    const Ref<CarScript> player = controller->playerCar();
    Driver& bot = controller->AddDriver(0);
    const Ref<CarScript> botCar = bot.currentCar;
    botCar->GetRootNode()->SetMaxHP(Weak);
    botCar->Owner().SetPose(player->Owner().ToWorld({0, 0.3f, -respDistance}), player->Owner().Rotation());
    botCar->cachedRigidBody()->SetVelocity(player->cachedRigidBody()->Velocity() * 1.1f); // as if it had caught up
    AI_TutorialMine& mineAI = botCar->Owner().Add<AI_TutorialMine>();
    mineAI.botPlayerIndex = bot;
    mineAI.SetTargetPosition(player->Owner());
    const Ref<AI_TutorialMine> hunter = mineAI;
    for (float t = 0; t < 3 && Distance(botCar->Owner().Position(), player->Owner().Position()) > near;
         t += Clock::FrameTime())
        co_yield NextFrame();

    constexpr float back = 17; // metres that the camera looks further back, to show the pursuer
    controller->cameraCar->miniFix += back;
    LessonScreen& screen = controller->screen();
    co_yield controller->StartRoutine(controller->AskFor(PowerUpType::Drop, "ID_intro_tutor_mine"));
    controller->pause().EndPause();
    screen.HideArrow();
    screen.HideAbilityButtons();
    screen.HideTopMessage();
    if (const ObjectCacheItem* mine = ObjectCache::instance().mines.GetLastSpawned())
        hunter->SetTargetPosition(mine->Owner());
    constexpr float worthSeeing = 0.7f, bend = 15; // seconds; degrees that the car can turn and still stay in view
    const Vector3 way = player->Owner().Forward();
    float lookedBack = back;
    for (float t = 0, wrecked = 0; wrecked < worthSeeing; co_yield NextFrame())
    {
        if ((t += Clock::FrameTime()) > patience && !botCar->isDestroyed)
            botCar->DestroyCar(0, false);
        wrecked += botCar->isDestroyed ? Clock::FrameTime() : 0;
        if (AngleBetween(player->Owner().Forward(), way) > bend)
            controller->cameraCar->miniFix -= std::exchange(lookedBack, 0.f);
    }
    controller->cameraCar->miniFix -= lookedBack;
    screen.Done();
    controller->StartRoutine(controller->DelayDisable(botCar->Owner(), 5));
    LogInfo("End Step 2");
}

// --------------------------------------------------------------------------------------------------------------- rocket
Routine StepPU3Rocket::ActionBody()
{
    LessonScreen& screen = controller->screen();
    PauseTutorialSystem& pause = controller->pause();
    PowerUpsManager::PowerUp& fire = controller->GetAbilityButton(PowerUpType::Fire);
    Driver& bot = controller->AddDriver(0);
    const Ref<Driver> target = bot;
    bot.laps = controller->Me()->laps;
    bot.lastCheckpoint = controller->Me()->lastCheckpoint;
    CarScript& botCar = *bot.currentCar;
    const float rocket = Library::instance().shop_PowerUpFire.front().ProfileAtLevel(0).ability;
    botCar.GetRootNode()->SetMaxHP(rocket * 1.9f); // takes two rockets
    const Object* start = World::Find("rocketCarSpawnPoint");
    botCar.Owner().SetPose(start->Position() + Up * 0.3f, start->Rotation());
    botCar.Owner().Add<AI_TutorialRocket>().Take(bot, Roads("rocket"), TutorialController::Spot("botDestination"));

    float rest = 1; // seconds
    bool knowsButton = false;
    for (const char* message : {"ID_intro_tutor_rocket", "ID_intro_tutor_rocket_2"})
    {
        co_yield Seconds(rest);
        co_yield StartRoutine(WaitForAim(target));
        pause.StartPause();
        screen.ShowTopMessage(message);
        controller->ShowAbilityButton(PowerUpType::Fire);
        if (!std::exchange(knowsButton, true))
            screen.ShowArrow(fire.button->Owner());
        co_yield controller->StartRoutine(controller->WaitForPress(PowerUpType::Fire));
        screen.HideArrow();
        screen.HideAbilityButtons();
        pause.EndPause();
        rest = fire.cooldown + 0.1f;
    }
    screen.Done();
    screen.HideTopMessage();
    controller->StartRoutine(controller->DelayDisable(target->currentCar->Owner(), 8));
}

// Waits until a rocket would hit, but not for ever, in case the player has lost the target.
Routine StepPU3Rocket::WaitForAim(Ref<Driver> target)
{
    constexpr float nearest = 36, farthest = 250, patience = 6; // square metres, seconds
    const Ref<CarScript> player = controller->playerCar(), other = target->currentCar;
    for (float t = 0; t < patience && !other->isDestroyed; t += Clock::FrameTime())
    {
        const float distance = LengthSquared(other->Owner().Position() - player->Owner().Position());
        if (distance > nearest && distance < farthest && Rocket::FindTarget(player->Owner()).target)
            co_return;
        co_yield NextFrame();
    }
}

// ---------------------------------------------------------------------------------------------------------------- nitro
Routine StepPU4Nitro::ActionBody()
{
    LessonScreen& screen = controller->screen();
    controller->playerCar().Owner().Get<CarPhysicModifyers>()->isUltraValue = true; // for a safe landing
    co_yield controller->StartRoutine(controller->AskFor(PowerUpType::Buff, "ID_intro_tutor_nitro_cliff"));
    controller->pause().EndPause();
    screen.HideArrow();
    screen.HideAbilityButtons();
    screen.HideTopMessage();
    screen.Done();
}

// --------------------------------------------------------------------------------------------------------------- fight
void StepPU5TwoBots::PutOrb(PowerUpType type, std::string_view spot, float cooldown)
{
    const auto setCooldown = [this, type, cooldown]
    {
        PowerUpsManager::PowerUp& slot = controller->GetAbilityButton(type);
        slot.cooldown = cooldown;
        slot.DropReload();
    };
    const Object& orb = *ObjectCache::AbilityOrb(type, TutorialController::Spot(spot));
    orb.Get<PowerUpAbility>()->onPickUp.Add(this, setCooldown);
}

Driver& StepPU5TwoBots::AddFighter(int car, std::string_view side)
{
    const CarScript& player = controller->playerCar();
    Driver& bot = controller->AddDriver(car);
    CarScript& botCar = *bot.currentCar;
    botCar.GetRootNode()->SetMaxHP(Weak);
    const Object* start = World::Find(Join("respawn", side));
    botCar.Owner().SetPose(start->Position() + Up * 0.3f, start->Rotation());
    botCar.EndlessSet(player.MaxSpeed(), player.GetEnginePower());
    botCar.Owner().Add<AI_TutorialRocket>().Take(bot, Roads(Join("graph", side)),
                                                 TutorialController::Spot("botsDestination"));
    return bot;
}

Routine StepPU5TwoBots::ActionBody()
{
    LessonScreen& screen = controller->screen();
    PauseTutorialSystem& pause = controller->pause();
    PutOrb(PowerUpType::Fire, "focketSpawnPoint", 5.5f);
    PutOrb(PowerUpType::Buff, "nitroSpawnPoint", 4.5f);
    pause.StartPause();
    screen.ShowTopMessage("ID_intro_tutor_rocket_charge");
    co_yield StartRoutine(WaitUnscaledTime(1));
    co_yield pause.StartRoutine(pause.WaitForTap());
    pause.EndPause();
    screen.HideTopMessage();
    co_yield controller->StartRoutine(controller->WaitForCheckpoint(secondPowUpCP));

    pause.StartPause();
    screen.ShowTopMessage("ID_intro_tutor_nitro_charge");
    co_yield StartRoutine(WaitUnscaledTime(1));
    const Ref<Driver> fighters[] = {AddFighter(2, "Left"), AddFighter(3, "Right")};
    co_yield pause.StartRoutine(pause.WaitForTap());
    pause.EndPause();
    screen.ShowTopMessage("ID_intro_tutor_deal"); // the game continues meanwhile
    co_yield controller->StartRoutine(controller->WaitForCheckpoint(rampageCheckpoint));

    static constexpr std::pair<PowerUpType, const char*> presses[] = {{PowerUpType::Fire, "ID_intro_tutor_shoot"},
                                                                      {PowerUpType::Buff, "ID_intro_tutor_nitro"}};
    for (const auto& [slot, message] : presses)
        co_yield controller->StartRoutine(controller->AskFor(slot, message));
    pause.EndPause();
    screen.HideArrow();
    screen.HideAbilityButtons();
    co_yield Seconds(0.2f);
    for (const Ref<Driver>& fighter : fighters)
        if (!fighter->currentCar->isDestroyed)
            fighter->currentCar->DestroyCar(0, false);
    screen.Done();
    screen.ShowTopMessage("ID_intro_tutor_good_job");
}

// ---------------------------------------------------------------------------------------------------------------- gate
Routine StepPU6Finish::ActionBody()
{
    constexpr float patience = 8; // seconds to reach the gate
    controller->screen().HideTopMessage();
    controller->inGameCamera().SetOn(false);
    finalCamera->SetActive(true);
    const RoutineHandle drive = controller->StartRoutine(controller->WaitForCheckpoint(closeGateCheckpoint));
    for (float t = 0; t < patience && drive.IsRunning(); t += Clock::FrameTime())
        co_yield NextFrame();
    drive.Stop();

    World::Find("closing-gate-leaf")->Get<AnimationPlayer>()->Play();
    particleWall->SetActive(true);
    co_yield Seconds(0.5f);
    particleRoad->SetActive(true);
    shakeAnim->Play();
    controller->playerCar().Owner().SetActive(false);
    LessonScreen& screen = controller->screen();
    co_yield screen.StartRoutine(screen.Applaud(PlayerScriptCariera::Tutorials::PowerUps));
}

DESCRIBE(StepPU1Init, TutorialStep);
DESCRIBE(StepPU2Mine, TutorialStep, respDistance);
DESCRIBE(StepPU3Rocket, TutorialStep);
DESCRIBE(StepPU4Nitro, TutorialStep);
DESCRIBE(StepPU5TwoBots, TutorialStep, secondPowUpCP, rampageCheckpoint);
DESCRIBE(StepPU6Finish, TutorialStep, finalCamera, shakeAnim, particleWall, particleRoad, closeGateCheckpoint);
