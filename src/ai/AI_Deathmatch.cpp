#include "ai/AI_Deathmatch.h"

#include "ai/AI_BotManager.h"
#include "ai/Graph.h"
#include "combat/DamagerRootNode.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Blends.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/GameMissionController.h"
#include "profile/DriverData.h"
#include "vehicle/CarScript.h"

// ------------------------------------------------------------------------------------------------ participant and car
std::unique_ptr<Driver> AI_Deathmatch::CreateDriver(int index)
{
    const GameMissionController* round = GameMissionController::Instance();
    AI_BotManager* roster = AI_BotManager::instance();
    if (round && roster && round->contractIndex() == -1 && !round->IsDeliveryWay())
        data = roster->GetBotData(index - 1);

    DriverData brings;
    brings.name = data.botName;
    brings.carModel = data.carProfile.index;
    brings.customization = data.carProfile.GetCustomization();
    brings.fireWeapIndex = data.weaponSkill, brings.fireWeapLvl = data.LVLweaponSkill;
    brings.dropWeapIndex = data.dropSkill, brings.dropWeapLvl = data.LVLdropSkill;
    brings.buffWeapIndex = data.supportSkill, brings.buffWeapLvl = data.LVLsupportSkill;
    auto driver = std::make_unique<Driver>("bot" + data.botName, brings);
    driver->isAI = true;
    return driver;
}

void AI_Deathmatch::InitBot()
{
    shootPlayerIgnoreCount = shootPlayerIgnoreCountMax;
    missionController = GameMissionController::Instance();
    CheckGraph();
}

CarScript* AI_Deathmatch::car()
{
    CarScript* mine = botPlayerIndex ? botPlayerIndex->currentCar.Get() : nullptr;
    if (!mine || wasCar == mine)
        return mine;
    if (!mine->GetRootNode())
        return nullptr;
    TakeCar(*mine);
    return mine;
}

void AI_Deathmatch::TakeCar(CarScript& mine)
{
    if (wasCar)
        wasCar->onRespawn.Remove(this, &AI_Deathmatch::Reborn);
    mine.onRespawn.Add(this, &AI_Deathmatch::Reborn);
    mine.GetRootNode()->aiWatcher = this;
    wasCar = mine;
    ResetWay();
    PosOnGraph();
    CheckSituation();
    mine.myAi = this;
    mine.AImaxSpeedLimit = botFavoriteSpeedMin;
}

// -------------------------------------------------------------------------------------------------------------- roads
Graph* AI_Deathmatch::publucGraph() const
{
    return graph.Get();
}

void AI_Deathmatch::SetPublucGraph(Graph* roads)
{
    if (graph)
        graph->onGraphRebuild.Remove(this, &AI_Deathmatch::ResetWay);
    graph = roads;
    if (graph)
        graph->onGraphRebuild.Add(this, &AI_Deathmatch::ResetWay);
}

void AI_Deathmatch::CheckGraph()
{
    if (!graph)
        SetPublucGraph(World::FindOne<Graph>());
}

int AI_Deathmatch::PosOnGraph()
{
    if (myPos < 0 && graph && car())
        myPos = graph->FindClosestPoint(car()->Owner().Position());
    return myPos;
}

void AI_Deathmatch::PlanWayTo(int point)
{
    if (!graph || point < 0 || !graph->Point(point) || PosOnGraph() < 0)
        return;
    std::vector<int> found = graph->FindWay(myPos, point);
    if (found.empty())
        return;
    way = std::move(found);
    curpos = 0;
}

void AI_Deathmatch::PlanAnywhere()
{
    if (graph) // excludes the last point
        PlanWayTo(Dice::Int(0, graph->Count() - 1));
}

void AI_Deathmatch::BuildWayTo(Vector3 position)
{
    if (graph)
        PlanWayTo(graph->FindClosestPoint(position));
}

void AI_Deathmatch::ResetWay()
{
    myPos = -1;
    curpos = int(way.size());
}

void AI_Deathmatch::ResetEndlessWay()
{
    ResetWay();
    PlanToRoadEnd();
    if (WayError())
        return;
    myPos = way.front();
    curpos = 1;
}

void AI_Deathmatch::PlanToRoadEnd()
{
    if (!WayError() || !graph || !graph->lastAddPoint)
        return;
    PlanWayTo(graph->lastAddPoint->myIndex);
    if (WayError() && myPos >= 0) // no route leads there: drives to `myPos`, then plans again
        way = {myPos}, curpos = 0;
}

void AI_Deathmatch::DrawLine(Blends& blends, Vector3 from, Vector3 to, const Color& color)
{
    constexpr float height = 1, width = 0.3f;
    const Tint tint = Tint::Cover(color);
    blends.Streak(from + Up * height, to + Up * height, width, tint, tint);
}

void AI_Deathmatch::DrawWay(Blends& blends)
{
    if (WayError() || !graph)
        return;
    const WayPoint* last = nullptr;
    for (int place = 0; place < int(way.size()); ++place)
    {
        const WayPoint* const point = graph->Point(way[std::size_t(place)]);
        if (last && point)
            DrawLine(blends, last->Owner().Position(), point->Owner().Position(),
                     place < curpos ? Color{1, 0.2f, 0.2f} : Color{0.2f, 0.5f, 1});
        if (point && place == curpos)
            DrawLine(blends, car()->Owner().Position(), point->Owner().Position(), {1, 0.9f, 0.1f});
        last = point;
    }
}

void AI_Deathmatch::DrawLastPoint(Blends& blends) const
{
    constexpr float half = 2; // metres
    const WayPoint* const last = graph && !way.empty() ? graph->Point(way.back()) : nullptr;
    if (!last)
        return;
    const Vector3 middle = last->Owner().Position() - Up; // DrawLine draws above the given positions
    const auto corner = [&](int i)
    { return middle + Vector3(i & 1 ? half : -half, i & 4 ? 2 * half : 0, i & 2 ? half : -half); };
    for (int i = 0; i < 8; ++i)
        for (const int edge : {1, 2, 4})
            if (!(i & edge))
                DrawLine(blends, corner(i), corner(i | edge), {0.2f, 1, 0.3f});
}

Vector3 AI_Deathmatch::GetTargetForAI() const
{
    const WayPoint* const next = WayError() || !graph ? nullptr : graph->Point(way[std::size_t(curpos)]);
    return next ? next->Owner().Position() : wasCar ? wasCar->Owner().Position() : Vector3(0);
}

// --------------------------------------------------------------------------------------------------------- each frame
void AI_Deathmatch::OnFrame()
{
    if (!missionController)
        missionController = GameMissionController::Instance();
    else if (!missionController->IsPlay())
        return;
    CarScript* mine = car();
    if (!mine || mine->isDestroyed)
        return;
    dumping -= Clock::FrameTime();
    if (Stuck() || WalkAway())
        return;
    LookAround();

    constexpr float calm = 5; // decrease of agrr per second
    if (!oponents.empty())
        oponents.front().agrr -= calm * Clock::FrameTime();
    if (way.size() <= 1 && !oponents.empty()) // no route, or the target is at most one way point away
    {
        const CarScript* target = oponents.front().car ? oponents.front().car->currentCar.Get() : nullptr;
        if (target)
            Ram(*target);
        return;
    }
    if (!way.empty())
    {
        if (WayError())
            CheckSituation();
        RunByWay();
    }
}

void AI_Deathmatch::LookAround()
{
    if (dumping >= 0)
        return;
    CheckSituation();
    dumping = maxDump + Dice::Float();
}

bool AI_Deathmatch::WalkAway()
{
    if (std::exchange(hasSetOff, true))
        return false;
    myPos = -1;
    PlanAnywhere();
    if (myPos >= 0)
        RunByWay();
    return true;
}

void AI_Deathmatch::WalkProblemsTest()
{
    checkProblemsTime -= Clock::FrameTime() * Clock::Scale();
    if (checkProblemsTime > 0)
        return;
    checkProblemsTime = 0.5f;
    if (WayError() || !graph)
        return;
    const WayPoint* const next = graph->Point(way[std::size_t(curpos)]);
    if (!next) // that section of the road has been removed
        return ResetEndlessWay();
    const Vector3 point = next->Owner().Position();
    const float distance = LengthSquared(point - car()->Owner().Position());
    if (point == wasPoint && distance >= wasDisrance)
    {
        ResetWay();
        dumping = -1;
        return;
    }
    wasPoint = point, wasDisrance = distance;
}

void AI_Deathmatch::GoAway()
{
    if (CarScript* mine = car(); mine && !mine->isDestroyed && !leaving.IsRunning())
        leaving = StartRoutine(Death(*mine));
}

Routine AI_Deathmatch::Death(Ref<CarScript> mine)
{
    co_yield Seconds(3);
    if (mine && !mine->isDestroyed)
        mine->DestroyCar(/*timeToRespawn=*/1, /*isFromNet=*/false);
}

// ---------------------------------------------------------------------------------------------------------- opponents
void AI_Deathmatch::CheckSituation()
{
    if (missionController && oponents.empty())
        ReadOponents();
    if (!oponents.empty())
    {
        UpdateEnemysRaring();
        const Driver* target = oponents.front().car.Get();
        if (target && target->currentCar)
            BuildWayTo(target->currentCar->Owner().Position());
    }
    else if (WayError())
        PlanAnywhere();
}

void AI_Deathmatch::ReadOponents()
{
    for (const auto& driver : missionController->players)
        if (!(botPlayerIndex == driver.get()))
            oponents.push_back({driver.get(), 0});
}

float AI_Deathmatch::CollectAgrData(const OponentData& oponent)
{
    const CarScript* other = oponent.car ? oponent.car->currentCar.Get() : nullptr;
    const CarScript* mine = car();
    if (!other || !mine)
        return -9999999;
    return oponent.agrr + (100 - LengthSquared(mine->Owner().Position() - other->Owner().Position()));
}

void AI_Deathmatch::UpdateEnemysRaring()
{
    constexpr float fresh = 500; // keeps a new target for a while
    const Ref<Driver> before = oponents.front().car;
    std::ranges::stable_sort(oponents,
                             [this](const OponentData& a, const OponentData& b) { return CompareCarAwithB(a, b); });
    if (!(oponents.front().car == before))
        oponents.front().agrr = fresh;
}

DESCRIBE(AI_Deathmatch, Component, data, botFavoriteSpeedMin, timeAbilitysUse, abilitysRandom);
