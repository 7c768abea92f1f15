#include "ai/AI_Autonom.h"

#include "ai/Graph.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/World.h"
#include "engine/maths/Dice.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "round/Driver.h"
#include "vehicle/CarScript.h"

void AI_Autonom::OnEnabled()
{
    if (myCar && !myCar->myAi)
        myCar->myAi = this;
}

std::vector<Ref<Driver>> AI_Autonom::CompletePlayers()
{
    if (localDrivers.empty())
        for (AI_Autonom* other : World::FindAll<AI_Autonom>())
        {
            std::shared_ptr<Driver> driver = other->CreateDriver(int(localDrivers.size()));
            driver->currentCar = other->Owner().Get<CarScript>();
            if (other == this)
            {
                driver->powerups = std::make_unique<PowerUpsManager>(0, 0, 0, 0, 0, 0, *driver);
                botPlayerIndex = *driver;
                if (myCar && !myCar->GetDriver()) // otherwise a round has set the driver
                    myCar->InstalDriver(*driver);
            }
            localDrivers.push_back(std::move(driver));
        }
    std::vector<Ref<Driver>> drivers;
    for (const auto& driver : localDrivers)
        drivers.emplace_back(driver.get());
    return drivers;
}

void AI_Autonom::OnFrame()
{
    if (!runBot)
        return;
    CheckGraph();
    if (!myCar || myCar->isDestroyed)
        return;
    Drive(/*withStart*/ false);
    if (botPlayerIndex)
        botPlayerIndex->powerups->Update();
}

void AI_Autonom::EnteredCheckpoint(RaceCheckpoint& checkpoint)
{
    const MapInfo* map = MapInfo::instance();
    if (!botPlayerIndex || !map || wasCheckpoint == &checkpoint)
        return;
    wasCheckpoint = checkpoint;
    const int index = map->GetCheckpointIndex(&checkpoint);
    if (index == botPlayerIndex->lastCheckpoint % int(map->checkPoints.size()))
        botPlayerIndex->lastCheckpoint = index;
}

std::vector<const Object*> AI_Autonom::PlacesToReturn() const
{
    std::vector<const Object*> places; // all but the last point
    for (int i = 0; i < graph->Count() - 1; ++i)
        if (const WayPoint* point = graph->Point(i))
            places.push_back(&point->Owner());
    return places;
}

void AI_Autonom::Respawn()
{
    CheckGraph();
    if (!IsOn() || !myCar || !graph)
        return;
    const std::vector<const Object*> places = PlacesToReturn();
    if (places.empty())
        return;
    const Object& place = *places[std::size_t(Dice::Int(0, int(places.size())))];
    myCar->Owner().SetPose(place.Position(), place.Rotation());
    myCar->CarReborn(/*withoutInvul*/ false);
    if (runBot)
        RecalculatePath();
}

void AI_Autonom::RecalculatePath()
{
    ResetWay();
    CheckWayEnd();
}

void AI_Autonom::LaunchRocket()
{
    TryUse(PowerUpType::Fire);
}

void AI_Autonom::LaunchMine()
{
    TryUse(PowerUpType::Drop);
}

void AI_Autonom::TryUse(PowerUpType slot)
{
    if (!botPlayerIndex || !myCar)
        return;
    PowerUpsManager::PowerUp& powerUp = *botPlayerIndex->powerups->powerups[std::size_t(slot)];
    if (const std::string use = powerUp.TryFire(*myCar); use != PowerUpsManager::kUnavaible)
        powerUp.Action(*myCar, use);
}

DESCRIBE(AI_Autonom, AI_Race, runBot, myCar);
