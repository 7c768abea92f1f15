#include "ai/AI_Tutorial.h"

#include "ai/AI_Endless.h"
#include "ai/Graph.h"
#include "app/Constants.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "modes/EndlessModeGameController.h"
#include "round/Driver.h"
#include "vehicle/CarScript.h"

void AI_Tutorial::OnStarted()
{
    StartRoutine(WaitCar());
    InitBot();
    gmc = dynamic_cast<EndlessModeGameController*>(missionController.Get());
}

Routine AI_Tutorial::WaitCar()
{
    constexpr float speed = 38, power = 18; // m/s, m/s²; fast enough to catch up
    while (!car())
        co_yield NextFrame();
    if (gmc && gmc->MyCar() != car())
        car()->EndlessSet(speed, power);
}

void AI_Tutorial::OnFrame()
{
    const CarScript* const player = gmc ? gmc->MyCar() : nullptr;
    const CarScript* const mine = car();
    if (!player || !mine || mine->isDestroyed || gmc->gameState == GameMissionController::GameState::Pause)
        return;
    CheckGraph();
    if (!graph || WalkAway())
        return;
    WalkProblemsTest();
    CheckSituation();
    RunByWay(*player);
}

void AI_Tutorial::CheckSituation()
{
    if (!car())
        return;
    car()->AImaxSpeedLimit = 1;
    PlanToRoadEnd();
}

bool AI_Tutorial::IsCatchWayPoint(const Object& car, const WayPoint& point) const
{
    return AI_Endless::IsCatchWayPointEndless(car, &point);
}

float AI_Tutorial::distance() const
{
    return LengthSquared(wasCar->Owner().Position() - gmc->MyCar()->Owner().Position());
}

float AI_Tutorial::CheckWith(bool left) const
{
    constexpr float reach = 6, none = 100; // metres
    const Object& player = gmc->MyCar()->Owner();
    RayHit wall;
    const Vector3 aside = player.Rotation() * (left ? -Right : Right);
    return Physics::Ray(player.Position() + Up, aside, reach, LayersOf(Constants::LayerWalls), wall) ? wall.distance
                                                                                                     : none;
}

void AI_Tutorial::GoAway()
{
    if (behavior == Gone)
        return;
    if (behavior >= Steady)
        lastWay = GetTargetForAI();
    behavior = Gone;
    AI_Deathmatch::GoAway();
}

float AI_Tutorial::Gas(float distance) const
{
    if (behavior == Autopilot)
        return wasCar == gmc->MyCar() ? 0.8f : 2;
    if (behavior != KeepsPace)
        return 0.7f;
    return distance > 20 ? 2 : distance > 14 ? 0.8f : distance > 10 ? 0.4f : 0.2f;
}

void AI_Tutorial::RunByWay(const CarScript& player)
{
    constexpr float stands = 1, fast = 10, slow = 5, near = 20; // m/s, m/s, m/s, metres
    if (WayError())
        return CheckSituation();
    const WayPoint* const next = graph->Point(way[std::size_t(curpos)]);
    if (!next)
        return;
    CarScript& mine = *car();
    if (IsCatchWayPoint(mine.Owner(), *next))
    {
        myPos = way[std::size_t(curpos++)];
        return;
    }
    const Vector3 target = lastWay.value_or(GetTargetForAI());
    const float angle = AngleBetween(mine.Owner().Forward(), target - mine.Owner().Position());
    const float distance = Distance(mine.Owner().Position(), player.Owner().Position());
    const float speed = Length(mine.cachedRigidBody()->Velocity());
    const float players = Length(player.cachedRigidBody()->Velocity());
    const float ease = CalculateSpeed(angle, 1);
    const bool isBreak = !_OnNitro && ease != 1 && mine.relativeSpeed() * 1.8f > ease;
    bool isGas = angle < 90 || (players > fast && speed < slow);
    if (players < stands && &mine != &player)
    {
        isGas = behavior == Autopilot || distance >= near;
        if (!isGas)
            mine.cachedRigidBody()->SetVelocity(Vector3(0));
    }
    mine.SetTargetAngle(NeedAngle(target));
    if (behavior == KeepsPace && player.Owner().ToLocal(mine.Owner().Position()).z > near) // too far ahead
        return mine.SetAcceleration(false, speed > players);
    mine.SetAcceleration(isGas, isBreak, isBreak ? 0 : Gas(distance));
}

DESCRIBE(AI_Tutorial, AI_Deathmatch, behavior);
