#include "ai/AI_Endless.h"

#include "ai/Graph.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/EndlessModeGameController.h"
#include "vehicle/CarScript.h"

void AI_Endless::InitBot()
{
    AI_Deathmatch::InitBot();
    gmc = dynamic_cast<EndlessModeGameController*>(missionController.Get());
    StartRoutine(WaitCar());
}

Routine AI_Endless::WaitCar()
{
    co_yield NextFrame();
    while (!car())
        co_yield NextFrame();
    if (!gmc || !gmc->truck() || isTruck())
        co_return;
    const CarScript& truck = *gmc->truck();
    car()->EndlessSet(truck.MaxSpeed(), truck.EnginePower());
    fireWeaponGameObgect = Copy(*gmc->FireForAiPrefab, &car()->Owner());
    gmc->Park(*car());
}

bool AI_Endless::isTruck()
{
    return gmc->truck() == car();
}

void AI_Endless::Begin()
{
    keepsAway = 0;
    fireWeaponGameObgect->SetActive(behavior == Burning);
    ResetWay();
    dumping = -1;
}

void AI_Endless::ResetRope()
{
    constexpr float frightened = 4; // seconds
    keepsAway = frightened;
    if (fireWeaponGameObgect)
        fireWeaponGameObgect->SetActive(false);
}

void AI_Endless::GoAway()
{
    if (behavior == Gone)
        return;
    behavior = Gone;
    ResetRope();
    AI_Deathmatch::GoAway();
}

bool AI_Endless::IsSparedByZones() const
{
    constexpr float spared = 30;
    const bool canBeSpared = behavior != Barrels && behavior != Taxi && behavior != Gone;
    return gmc && gmc->IsPlay() && dist >= spared && canBeSpared;
}

bool AI_Endless::IsCatchWayPointEndless(const Object& car, const WayPoint* point)
{
    constexpr float depth = 3, half = 15; // metres
    const Vector3 place = point ? point->Owner().ToLocal(car.Position()) : Vector3(half);
    return std::abs(place.z) < depth && std::abs(place.x) < half;
}

// ---------------------------------------------------------------------------------------------------------- each frame
void AI_Endless::OnFrame()
{
    CarScript* const mine = car();
    if (!gmc || !gmc->truck() || !mine || !mine->Owner().IsActive() || mine->isDestroyed ||
        gmc->gameState == GameMissionController::GameState::Pause)
        return;
    if (IsLeftBehind())
        return gmc->Park(*mine);
    CheckGraph();
    dumping -= Clock::FrameTime() * Clock::Scale();
    keepsAway -= Clock::FrameTime();
    if (Stuck() || WalkAway() || Shove())
        return;
    WalkProblemsTest();
    LookAround();
    RunByWay();
    WaitForRoad();
}

bool AI_Endless::IsLeftBehind()
{
    constexpr float outOfSight = 35; // metres
    const Object& truck = gmc->truck()->Owner();
    return truck.ToLocal(car()->Owner().Position()).z < -outOfSight;
}

// Steers into the truck when it is beside the car. After each push and after the horn, the bot keeps away for a while.
bool AI_Endless::Shove()
{
    constexpr float reach = 6, ahead = 4, behind = -8; // metres from the truck; includes the trailer
    constexpr float push = 0.7f, rest = 3;             // seconds
    if (behavior == Taxi || keepsAway > 0 || isTruck())
        return false;
    const Vector3 place = gmc->truck()->Owner().ToLocal(car()->Owner().Position());
    if (std::abs(place.x) > reach || place.z > ahead || place.z < behind)
        return false;
    shoves += Clock::FrameTime();
    if (shoves > push)
        shoves = 0, keepsAway = rest;
    Ram(*gmc->truck());
    return true;
}

// Stops near the end of the road until the next section is added.
void AI_Endless::WaitForRoad()
{
    constexpr float near = 40; // metres
    const WayPoint* const end = graph ? graph->lastAddPoint.Get() : nullptr;
    const Object& mine = car()->Owner();
    if (end && LengthSquared(end->Owner().Position() - mine.Position()) < near * near)
        car()->SetAcceleration(false, Dot(car()->cachedRigidBody()->Velocity(), mine.Forward()) > 1);
}

void AI_Endless::CheckSituation()
{
    constexpr float slowest = 0.2f;
    const float personalSpeedChange =
        std::max(slowest, botFavoriteSpeedMin + 0.2f * Dice::Float() - 0.12f * onStartDump);
    if (!gmc || gmc->GetRacers().empty())
        return;
    car()->AImaxSpeedLimit = personalSpeedChange;
    PlanToRoadEnd();
}

void AI_Endless::DrawWay(Blends& blends)
{
    if (!WayError())
        DrawLine(blends, car()->Owner().Position(), GetTargetForAI(), {1, 0.9f, 0.1f});
}

DESCRIBE(AI_Endless, AI_Deathmatch, behavior, dist, onStartDump);
