#include "ai/AI_Deathmatch.h"

#include "ai/AI_Race.h"
#include "ai/Graph.h"
#include "devtools/TestDrive.h"
#include "engine/core/World.h"
#include "modes/GameMissionController.h"
#include "profile/DriverData.h"
#include "vehicle/CarScript.h"

std::unique_ptr<Driver> AI_Deathmatch::CreateDriver(int)
{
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
    missionController = GameMissionController::Instance();
    CheckGraph();
}

void AI_Deathmatch::CheckGraph()
{
    if (!graph)
        SetPublucGraph(World::FindOne<Graph>());
}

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

void AI_Deathmatch::ResetWay()
{
    myPos = -1;
}

CarScript* AI_Deathmatch::car()
{
    CarScript* mine = botPlayerIndex ? botPlayerIndex->currentCar.Get() : nullptr;
    if (mine && !(wasCar == mine))
    {
        wasCar = mine;
        mine->myAi = this;
        ResetWay();
    }
    return mine;
}

// ------------------------------------------------------------------------------------------------------------ driving
// For now a bot only follows the road; targets, tactics, weapons and the way out of a corner are still to come.
void AI_Deathmatch::OnFrame()
{
    CarScript* mine = car();
    if (mine && RoundView::Now().CarsDrive() && !mine->Owner().Get<SimpleDriver>())
        mine->Owner().Add<SimpleDriver>().speed = botFavoriteSpeedMin;
}

bool AI_Deathmatch::IsCatchWayPoint(const Object&, const WayPoint&) const
{
    return false;
}
void AI_Deathmatch::OnNitroStart() {}
void AI_Deathmatch::CheckSituation() {}
bool AI_Deathmatch::Stuck()
{
    return false;
}
float AI_Deathmatch::CalculateSpeed(float, float)
{
    return 1;
}
float AI_Deathmatch::CalculateSpeedOnTurn(float speed, Vector3, Vector3, Vector3)
{
    return speed;
}
std::vector<Ref<Driver>> AI_Deathmatch::GetPlayers()
{
    return {};
}
void AI_Deathmatch::CheckAbilitysUse() {}
void AI_Deathmatch::LaunchRocket() {}
void AI_Deathmatch::LaunchMine() {}

DESCRIBE_RECORD(AI_BotData, botName, weaponSkill, dropSkill, supportSkill, LVLweaponSkill, LVLdropSkill,
                LVLsupportSkill);
DESCRIBE(AI_Deathmatch, Component, data, botFavoriteSpeedMin);
DESCRIBE(AI_Race, AI_Deathmatch);
