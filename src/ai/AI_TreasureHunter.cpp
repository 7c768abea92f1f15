#include "ai/AI_TreasureHunter.h"

#include "ai/Graph.h"
#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "modes/TreasureHuntDropPlace.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "vehicle/CarScript.h"

std::string_view AI_TreasureHunter::CurrentAction() const
{
    switch (myState)
    {
    case WhatIDo::walk:
        return "I'm walking now";
    case WhatIDo::hunt:
        return "I have to kill opponent";
    case WhatIDo::drop:
        return "I have treasure";
    case WhatIDo::pickup:
        return "I have to pick up treasure";
    }
    return "ololo";
}

TreasureHuntGameController* AI_TreasureHunter::hunt() const
{
    return TreasureHuntGameController::Instance();
}

void AI_TreasureHunter::OnFrame()
{
    const CarScript* const mine = hunt() && hunt()->treasure ? car() : nullptr;
    if (!mine || mine->isDestroyed)
        return;
    if (hunt()->gameState == GameMissionController::GameState::EndGame)
        return WalkOrBlah();
    if (!hunt()->IsPlay())
        return;
    car()->AImaxSpeedLimit = Lerp(botFavoriteSpeedMin, 1.f, zeal);
    dumping -= Clock::FrameTime();
    freeDump -= Clock::FrameTime();
    if (Stuck())
        return;
    CheckAbilitysUse();
    if (dumping < 0)
    {
        if (hunt()->treasure->IsOnMap())
            curpos = -1;
        dumping = maxDump + Dice::Float();
    }
    CheckSituation();
}

void AI_TreasureHunter::CheckSituation()
{
    if (!hunt() || !hunt()->treasure)
        return;
    const TreasureHuntItem& treasure = *hunt()->treasure;
    if (treasure.ownerCar)
        treasure.ownerCar == car() ? DropTreasure() : Hunt();
    else if (treasure.IsOnMap())
        PickUpTreasure();
    else
        WalkOrBlah();
}

void AI_TreasureHunter::DropTreasure()
{
    if (const TreasureHuntDropPlace* const home = hunt()->CurrentDropPlace())
        Follow(WhatIDo::drop, home->myPosition());
}

void AI_TreasureHunter::PickUpTreasure()
{
    Follow(WhatIDo::pickup, hunt()->treasure->Owner().Position());
}

void AI_TreasureHunter::WalkOrBlah()
{
    if (std::exchange(myState, WhatIDo::walk) != WhatIDo::walk || WayError())
    {
        ResetWay();
        PlanAnywhere();
    }
    RunByWay();
}

void AI_TreasureHunter::Follow(WhatIDo task, Vector3 target)
{
    if (IsWayFree(target))
    {
        myState = task;
        ResetWay();
        return DriveTo(target);
    }
    if (std::exchange(myState, task) != task || WayError())
    {
        ResetWay();
        BuildWayTo(target);
    }
    RunByWay();
}

void AI_TreasureHunter::Hunt()
{
    const CarScript& carrier = *hunt()->treasure->ownerCar;
    const Vector3 place = carrier.Owner().Position();
    if (!IsWayFree(place))
        return Follow(WhatIDo::hunt, place);
    myState = WhatIDo::hunt;
    ResetWay();
    Ram(carrier);
}

// Brakes near the target. At full speed, the car would circle around it forever.
void AI_TreasureHunter::DriveTo(Vector3 target)
{
    constexpr float near = 14, aside = 35, slow = 0.35f; // metres, degrees, fraction of the top speed
    CarScript& mine = *car();
    const Vector3 way = target - mine.Owner().Position();
    const bool isBeside = Length(way) < near && AngleBetween(way, mine.Owner().Forward()) > aside;
    const bool isBreak = isBeside && mine.relativeSpeed() > slow;
    mine.SetTargetAngle(NeedAngle(target));
    mine.SetAcceleration(true, isBreak, 1);
}

// Checks the whole width of the car.
bool AI_TreasureHunter::IsWayFree(Vector3 target)
{
    constexpr float every = 0.2f, height = 0.6f, half = 1.3f; // seconds, metres, metres
    if (freeDump > 0)
        return isFree;
    freeDump = every;
    const Vector3 from = car()->Owner().Position() + Up * height, way = Flat(target - from);
    const float length = Length(way);
    const Vector3 side = length > 0 ? Cross(Up, way / length) * half : Vector3(0);
    RayHit hit;
    const LayerMask solid = LayersOf(Constants::LayerDefault, Constants::LayerWalls);
    isFree = length < half || (!Physics::Ray(from + side, way / length, length, solid, hit) &&
                               !Physics::Ray(from - side, way / length, length, solid, hit));
    return isFree;
}

bool AI_TreasureHunter::Stuck()
{
    constexpr float least = 3; // metres; a car that has moved less since the last check is stuck
    lastCheckTime -= Clock::FrameTime();
    if (isStuck)
    {
        car()->SetAcceleration(true, true, 1);
        if (lastCheckTime >= 0)
            return true;
        isStuck = false;
        lastCheckTime = CheckPosDelta();
        return true;
    }
    if (lastCheckTime >= 0)
        return false;
    lastCheckTime = CheckPosDelta();
    const Vector3 place = car()->Owner().Position();
    if (Distance(place, std::exchange(lastPos, place)) < least)
    {
        isStuck = true;
        lastCheckTime = backRideTime;
    }
    return false;
}

// Checks a gate across the road, not the distance to the point.
bool AI_TreasureHunter::IsCatchWayPoint(const Object& car, const WayPoint& point) const
{
    constexpr float depth = 5, half = 10; // metres
    const Vector3 place = point.Owner().ToLocal(car.Position());
    return std::abs(place.z) < depth && std::abs(place.x) < half;
}

float AI_TreasureHunter::CalculateSpeed(float firstAngle, float multipler)
{
    constexpr float minAngle = 90, maxAngle = 180, minSpeed = 0.5f;
    const float ease = Clamp01((maxAngle - firstAngle) / (maxAngle - minAngle));
    return Lerp(minSpeed + (1 - minSpeed) * (1 - (1 - ease) * multipler), 1.f, 0.5f);
}

DESCRIBE(AI_TreasureHunter, AI_Deathmatch, zeal);
