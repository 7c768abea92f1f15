#include "RaceDrivers.h"

#include "ai/Graph.h"
#include "combat/BuffPowerUps.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/maths/Dice.h"
#include "modes/GameMissionController.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

void LearnedDriver::OnStarted()
{
    SimpleDriver::OnStarted();
    reaction = Lerp(0.3f, 0.15f, Skill());
}

void LearnedDriver::Drive(const Sight& seen)
{
    constexpr float clumsy = 34, shortest = 0.4f, longest = 1.2f; // degrees, seconds
    if (Clock::Now() > slipsUntil)
    {
        slip = Dice::Float(-1, 1) * clumsy * (1 - Skill());
        slipsUntil = Clock::Now() + double(Dice::Float(shortest, longest));
    }
    const float look = 7 + seen.speed * 0.32f;
    const Vector3 target = Lerp(road->Ahead(seen.place, look, /*fastLine=*/false),
                                road->Ahead(seen.place, look, /*fastLine=*/true), Skill());
    const bool backing = IsBacking(seen.speed);
    car->SetTargetAngle(Heading(target - seen.place) + (backing ? 0 : slip));
    car->SetAcceleration(backing || car->relativeSpeed() < speed, backing);
    UsePowerUps();
}

// Fires at cars within reach, drops mines in front of pursuers, and saves nitro for straights and for ramming.
void LearnedDriver::UsePowerUps()
{
    GameMissionController* const round = GameMissionController::Instance();
    Driver* const me = round && round->IsPlay() ? round->GetDriverByCar(car.Get()) : nullptr;
    if (!me)
        return;
    const Vector3 place = Owner().Position();
    std::array<bool, 3> chance{false, false, std::abs(road->Bend(place, 45)) < 20};
    for (const auto& other : round->players)
    {
        if (other.get() == me || !other->currentCar || other->currentCar->isDestroyed)
            continue;
        const Vector3 way = other->currentCar->Owner().Position() - place;
        const float far = Length(way), aside = AngleBetween(way, Owner().Forward());
        chance[0] |= far < 28 && aside < 30;
        chance[1] |= far < 18 && aside > 150;
        chance[2] |= far < 9 && aside < 12; // close enough to ram
    }
    for (std::size_t slot = 0; slot < chance.size(); ++slot)
    {
        const PowerUpsManager::PowerUp& powerUp = *me->powerups->powerups[slot];
        const bool leadsBack = dynamic_cast<const PowerUpsManager::Teleport*>(&powerUp);
        if (!chance[slot] || powerUp.count <= 0 || powerUp.delay > 0 || leadsBack)
            readyAt[slot] = Clock::Now() + double(2 * reaction);
        else if (Clock::Now() > readyAt[slot])
            round->CarActivateAnility(int(slot), me->index);
    }
}

// Taps the key for as long as the turn seems to need, then waits for the result.
void NewcomerDriver::Drive(const Sight& seen)
{
    constexpr float fine = 7, turnsAt = 100, shortest = 0.07f, longest = 0.5f; // degrees, degrees/s, s, s
    const double now = Clock::Now();
    if (now > decidesAt)
    {
        const Vector3 target = road->Ahead(seen.place, SeenRoad(seen.place), /*fastLine=*/false);
        const float off = DeltaAngle(seen.heading, Heading(target - seen.place));
        side = std::abs(off) < fine ? 0 : off > 0 ? 1 : -1;
        holdsUntil = now + Clamp(std::abs(off) / turnsAt, shortest, longest);
        decidesAt = side ? holdsUntil + reaction : now;
    }
    const bool holds = now < holdsUntil, backing = IsBacking(seen.speed);
    Input::SetKey(Key::Left, holds && side < 0);
    Input::SetKey(Key::Right, holds && side > 0);
    Input::SetKey(Key::Up, !backing);
    Input::SetKey(Key::Down, backing);
    UsePowerUps();
}

float NewcomerDriver::SeenRoad(Vector3 place) const
{
    constexpr float least = 8, rim = 0.04f; // metres; share of the screen at each edge that is ignored
    const CameraCar* const rig = CameraCar::current.Get();
    const Camera* const camera = rig && rig->target == car.Get() ? rig->Owner().GetBelow<Camera>() : nullptr;
    float far = sight;
    for (; camera && far > least; far -= 1)
    {
        const Vector3 at = camera->ToPart(road->Ahead(place, far, /*fastLine=*/false));
        if (at.x > rim && at.x < 1 - rim && at.y > rim && at.y < 1 - rim)
            break;
    }
    return far;
}

// Fires without aiming.
void NewcomerDriver::UsePowerUps()
{
    constexpr float hesitates = 3; // seconds
    GameMissionController* const round = GameMissionController::Instance();
    const Driver* const driver = round && round->IsPlay() ? round->GetDriverByCar(car.Get()) : nullptr;
    for (int slot = 0; driver && slot < int(readyFor.size()); ++slot)
    {
        const PowerUpsManager::PowerUp& powerUp = *driver->powerups->powerups[std::size_t(slot)];
        float& ready = readyFor[std::size_t(slot)];
        const bool leadsBack = dynamic_cast<const PowerUpsManager::Teleport*>(&powerUp);
        ready = powerUp.count > 0 && powerUp.delay <= 0 && !leadsBack ? ready + Clock::FrameTime() : 0;
        if (ready > hesitates)
            round->CarActivateAnility(slot, driver->index);
    }
}

void NewcomerDriver::OnDisabled()
{
    Input::ReleaseAll();
}

DESCRIBE(LearnedDriver, SimpleDriver, rounds);
DESCRIBE(NewcomerDriver, TestDriver);
