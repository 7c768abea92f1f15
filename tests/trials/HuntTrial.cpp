#include "HuntTrial.h"

#include "ai/Graph.h"
#include "combat/PowerUpsManager.h"
#include "devtools/Trial.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/TreasureHuntDropPlace.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "profile/PlayerScript.h"
#include "vehicle/CarScript.h"

using namespace Trial;

static constexpr float LongestHunt = 600; // seconds

// Plays like a person: reacts to changes with a delay, and steers inaccurately.
class HuntPlayer : public Component
{
public:
    bool isPractised = false;

private:
    void OnFrame() override
    {
        TreasureHuntGameController* const hunt = TreasureHuntGameController::Instance();
        CarScript* const car = hunt && hunt->IsPlay() ? hunt->MyCar() : nullptr;
        if (!car || car->isDestroyed)
            return;
        constexpr Habits practised{0.18f, 8, 0.7f, 50, 16}, newcomer{0.4f, 34, 1.2f};
        const Habits& habits = isPractised ? practised : newcomer;
        const double now = Clock::Now();
        simulated.Slip(habits);
        NoticeGoal(*hunt, now);
        simulated.Drive(*car, Wanted(*hunt, *car), habits);
        UsePowerUps(*hunt, *car);
    }

    // Players take a moment to notice that their goal has changed.
    void NoticeGoal(const TreasureHuntGameController& hunt, double now)
    {
        const TreasureHuntItem& treasure = *hunt.treasure;
        const Goal real{treasure.ownerCar, treasure.IsMeteorMode() || treasure.IsOnMap()};
        if (!(real.carrier == coming.carrier) || real.isThere != coming.isThere)
            coming = real, noticesAt = now + double(isPractised ? 0.2f : Dice::Float(0.8f, 1.8f));
        if (now > noticesAt)
            goal = coming;
    }

    // Newcomers follow the arrow. Practised players use the roads, and don't wait right under a falling treasure.
    Vector3 Wanted(const TreasureHuntGameController& hunt, const CarScript& car) const
    {
        const TreasureHuntItem& treasure = *hunt.treasure;
        const Vector3 here = car.Owner().Position();
        Vector3 target = treasure.Owner().Position();
        if (goal.carrier == &car)
            target = hunt.CurrentDropPlace()->myPosition();
        else if (goal.carrier)
            target = goal.carrier->Owner().Position() +
                     goal.carrier->cachedRigidBody()->Velocity() * (isPractised ? 0.4f : 0.f);
        else if (!goal.isThere)
            target = here + car.Owner().Forward() * 10.f; // no goal: drives straight on
        if (!isPractised)
            return target;
        if (treasure.IsMeteorMode() && Distance(here, target) < 14)
            return target + Normalized(Cross(Up, target - here)) * 9.f; // circles around it
        constexpr float near = 22;
        if (!hunt.graph || Distance(here, target) < near)
            return target;
        const std::vector<int> way =
            hunt.graph->FindWay(hunt.graph->FindClosestPoint(here), hunt.graph->FindClosestPoint(target));
        for (const int point : way)
            if (Distance(hunt.graph->Point(point)->Owner().Position(), here) > 9)
                return hunt.graph->Point(point)->Owner().Position();
        return target;
    }

    void UsePowerUps(TreasureHuntGameController& hunt, const CarScript& car)
    {
        if (Clock::Now() < firesAt)
            return;
        firesAt = Clock::Now() + double(isPractised ? 0.3f : Dice::Float(2, 5));
        const CarScript* const carrier = hunt.treasure->ownerCar.Get();
        for (int slot = 0; slot < PowerUpsManager::Count; ++slot)
        {
            const Vector3 way = carrier ? carrier->Owner().Position() - car.Owner().Position() : Vector3(0);
            const float off = AngleBetween(way, car.Owner().Forward()), far = Length(way);
            const bool isChance = carrier == &car ? slot == 1 || slot == 2
                                  : slot == 0     ? carrier && far < 28 && off < 30
                                  : slot == 1     ? carrier && far < 18 && off > 140
                                                  : carrier && off < 20;
            if (!isPractised || isChance)
                hunt.CarActivateAnility(slot, hunt.me);
        }
    }

    struct Goal
    {
        Ref<CarScript> carrier;
        bool isThere = false; // the treasure is falling or on the ground
    };
    Goal goal, coming;
    SimulatedPlayer simulated;
    double noticesAt = 0, firesAt = 0;
};
DESCRIBE(HuntPlayer, Component, isPractised);

HuntTrial HuntTrial::Play(const std::string& map, Who who)
{
    PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    cariera.CompleteAllTutorials();
    cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::Hunt);
    auto& hunt = *Copy(Template(map)).Get<TreasureHuntGameController>();
    Begin(hunt);
    DisableControls();
    CarScript& mine = *hunt.MyCar();
    if (who == Who::Autopilot)
        GameMissionController::PlayerReciveAI();
    else if (who == Who::Nobody)
        mine.SetAcceleration(false, false, 0);
    else
        mine.Owner().Add<HuntPlayer>().isPractised = who == Who::Practised;

    HuntTrial trial;
    std::vector<float> standing(hunt.players.size());
    Ref<CarScript> carrier;
    const auto watch = [&]
    {
        if (!hunt.IsPlay())
            return true;
        trial.time += Frame;
        trial.overtime += hunt.gameTime.Value() <= 0 ? Frame : 0;
        const Ref<CarScript>& now = hunt.treasure->ownerCar;
        trial.carriers += now && !(now == carrier);
        carrier = now;
        for (const auto& driver : hunt.players)
        {
            const CarScript& car = *driver->currentCar;
            const bool stands = !car.isDestroyed && Length(car.cachedRigidBody()->Velocity()) < 2;
            float& seconds = standing[std::size_t(driver->index)];
            seconds = stands ? seconds + Frame : 0;
            if (who != Who::Nobody || driver->index != hunt.me)
                trial.standing = std::max(trial.standing, seconds);
        }
        return false;
    };
    RunUntil(watch, LongestHunt);
    RunUntil([&] { return hunt.IsDriverFinished(hunt.me); }, 1);
    trial.place = hunt.GetMyFinishPosition() + 1;
    trial.playersDeliveries = hunt.Me()->laps;
    trial.deaths = hunt.Me()->LvlDeath;
    for (const auto& driver : hunt.players)
        trial.deliveries += driver->laps, trial.knockOuts += driver->LvlKill;
    return trial;
}
