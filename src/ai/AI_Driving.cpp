// How bots steer, brake and get unstuck.
#include "ai/AI_Deathmatch.h"
#include "ai/Graph.h"
#include "engine/core/Clock.h"
#include "engine/physics/Body.h"
#include "modes/GameMissionController.h"
#include "vehicle/CarScript.h"

// --------------------------------------------------------------------------------------------------------------- route
void AI_Deathmatch::RunByWay()
{
    if (WayError())
    {
        if (isPlanning) // prevents endless recursion if there is no route
            return;
        isPlanning = true;
        CheckSituation();
        isPlanning = false;
        return;
    }
    CarScript& mine = *car();
    const WayPoint* next = graph ? graph->Point(way[std::size_t(curpos)]) : nullptr;
    if (!next || IsCatchWayPoint(mine.Owner(), *next))
    {
        myPos = way[std::size_t(curpos++)];
        return;
    }

    const Vector3 position = mine.Owner().Position(), target = Passing(*next), toTarget = target - position;
    const float straight = CalculateSpeed(AngleBetween(mine.Owner().Forward(), toTarget));
    const float speed = CalculateSpeedOnTurn(straight, position, target, toTarget);
    constexpr float relativeCarSpeedMultipler = 1.8f;
    const bool isBreak = !_OnNitro && speed != 1 && speed < mine.relativeSpeed() * relativeCarSpeedMultipler;
    mine.SetTargetAngle(NeedAngle(target));
    mine.SetAcceleration(true, isBreak, isBreak ? 1 : speed);
}

Vector3 AI_Deathmatch::Passing(const WayPoint& point) const
{
    return point.Owner().Position();
}

bool AI_Deathmatch::IsCatchWayPoint(const Object& car, const WayPoint& point) const
{
    constexpr float near = 5; // metres
    return LengthSquared(car.Position() - point.Owner().Position()) < near * near;
}

float AI_Deathmatch::NeedAngle(Vector3 position)
{
    const Vector3 way = position - car()->Owner().Position();
    const float angle = AngleBetween(Forward, way);
    return AngleBetween(Right, way) > 90 ? -angle : angle;
}

float AI_Deathmatch::CalculateSpeed(float firstAngle, float multipler)
{
    constexpr float minAngle = 90, maxAngle = 360, minSpeed = 0.99f;
    const float ease = Clamp01(1 + (firstAngle - minAngle) / (minAngle - maxAngle));
    return (1 - (1 - ease) * multipler) * (1 - minSpeed) + minSpeed;
}

float AI_Deathmatch::CalculateSpeedOnTurn(float speed, Vector3, Vector3 target, Vector3 toTarget)
{
    constexpr float breakDistanceSqrt = 300 * 300;
    const float distance = LengthSquared(toTarget);
    const std::size_t next = std::size_t(curpos) + 1;
    const WayPoint* after = next < way.size() ? graph->Point(way[next]) : nullptr;
    if (!after || distance >= breakDistanceSqrt)
        return speed;
    const float turn = AngleBetween(toTarget, after->Owner().Position() - target);
    return std::min(CalculateSpeed(turn, distance / breakDistanceSqrt), speed);
}

void AI_Deathmatch::Ram(const CarScript& target)
{
    constexpr float slow = 1; // m/s; slower bots aim at the target's current position
    CarScript& mine = *car();
    const Vector3 myPosis = mine.Owner().Position(), enemyPos = target.Owner().Position();
    const Vector3 enemySpeed = target.cachedRigidBody()->Velocity();
    const float speed = Length(mine.cachedRigidBody()->Velocity());
    const float seconds = speed < slow ? 0 : Distance(myPosis, enemyPos) / speed;
    const Vector3 predictPoint = enemyPos + enemySpeed * seconds;
    mine.SetAcceleration(true, false, 1);
    mine.SetTargetAngle(NeedAngle(predictPoint));
}

// -------------------------------------------------------------------------------------------------------------- stuck
static bool AngleStuck(float a, float b, float limit) // a, b: headings
{
    return std::abs(DeltaAngle(a, b)) > limit;
}

bool AI_Deathmatch::Stuck()
{
    constexpr float soon = 0.5f;                    // seconds
    constexpr float standing = 20;                  // m²; a car that has moved less since the last check is stuck
    constexpr float aligned = 10, turnedAway = 120; // degrees
    CarScript& mine = *car();
    lastCheckTime -= Clock::FrameTime();
    if (isStuck)
    {
        mine.SetAcceleration(true, true, 1);
        if (lastCheckTime < 0 || !AngleStuck(mine.targetAngle(), mine.currentRotation(), aligned))
        {
            isStuck = false;
            lastCheckTime = CheckPosDelta();
            ResetWay();
        }
        return true;
    }

    const bool isAway = AngleStuck(mine.targetAngle(), mine.currentRotation(), turnedAway);
    if (lastCheckTime < 0)
    {
        lastCheckTime = CheckPosDelta();
        const Vector3 position = mine.Owner().Position();
        if (LengthSquared(position - lastPos) < standing || (angelCheck && isAway))
        {
            angelCheck = false;
            isStuck = true;
            lastCheckTime = backRideTime;
            return true;
        }
        lastPos = position;
    }
    if (isAway && !angelCheck) // has just turned away: reverses if it still faces away at the next check
        lastCheckTime = soon;
    angelCheck = isAway;
    return false;
}

// -------------------------------------------------------------------------------------------------------------- nitro
void AI_Deathmatch::OnNitroStart()
{
    StartRoutine(OnNitroRoutine());
}

Routine AI_Deathmatch::OnNitroRoutine()
{
    _OnNitro = true;
    co_yield Seconds(1.5f);
    _OnNitro = false;
}

bool AI_Deathmatch::IsOnLastLap() const
{
    return missionController && botPlayerIndex && missionController->GetLaps() == botPlayerIndex->laps + 1;
}
