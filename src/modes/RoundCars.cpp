// Spawning and respawning of the participants' cars.
#include "ai/AI_Race.h"
#include "combat/DamagerRootNode.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "modes/RoundHud.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "round/OnlineRound.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"
#include "vehicle/PlayerInputReciver.h"

const Object& GameMissionController::GetRespawnForPlayer(int index)
{
    const std::vector<Ref<Object>>& places = MapInfo::instance()->respawns;
    if (places.empty())
        throw std::runtime_error("the level has no start places");
    return *places[std::size_t(index) % places.size()];
}

Quaternion GameMissionController::respawnRotation(const Object& point) const
{
    return point.Rotation();
}

void GameMissionController::RespawnCar(CarScript& car)
{
    if (const Driver* driver = GetDriverByCar(&car))
        SpawnCar(driver->index, false);
}

void GameMissionController::SpawnCar(int index, bool isFromNet)
{
    const Driver& driver = *players.at(std::size_t(index));
    const Object& point = GetRespawnForPlayer(index);
    if (driver.currentCar)
        RebornExistedCar(index, point.Position(), respawnRotation(point), isFromNet);
    else
    {
        const ShopCar& model = Library::instance().GetCar(driver.carModel);
        const Object* prefab = model.cachedItem();
        if (!prefab)
            throw std::runtime_error(Join("there is no model of the car ", model.itemName));
        CarScript& car = *Copy(*prefab, point.Position(), respawnRotation(point)).Get<CarScript>();
        car.carData = &model;
        SetPlayerCurrentCarLocaly(index, car);
    }
    PlayerInputReciver::CheckCarRespawn(*driver.currentCar, 0);
}

void GameMissionController::RebornExistedCar(int index, Vector3 position, Quaternion rotation, bool isFromNet)
{
    const Driver& driver = *players.at(std::size_t(index));
    CarScript& car = *driver.currentCar;
    if (!isFromNet && !car.isMy())
        return; // its own client decides when it respawns
    if (OnlineRound* online = OnlineRound::Now(); online && !isFromNet)
        online->SendRespawn(driver, position, rotation);
    car.HideNitroParticles();
    car.CarReborn(/*withoutInvul*/ false);
    car.NetRespawnSync(position, rotation);
    car.DropBodyRoll();
    if (index == me)
        RoundHud::CarReborn();
}

void GameMissionController::EquipCar(int index, CarScript& car)
{
    const Driver& driver = *players.at(std::size_t(index));
    // Bots are weaker for a few rounds after the player got a new car. Only their reduced health lasts, because
    // SetCustomization sets their speed again.
    car.SetCarUpgrades(driver.customization.upgradeLvl, driver.isAI);
    car.Owner().Get<CarCustomizer>()->SetCustomization(car.carData, driver.customization,
                                                       driver.powerups->powUpsIndexes[0], /*onlyWheel*/ false);
    if (driver.isAI)
        car.GetRootNode()->wheelArmor = 0; // the wheels of bots add no armour, but their perks count
}

void GameMissionController::SetPlayerCurrentCarLocaly(int index, CarScript& car)
{
    Driver& driver = *players.at(std::size_t(index));
    if (CarScript* old = driver.currentCar.Get())
    {
        if (old->myTitle)
            old->myTitle->Destroy();
        RoundHud::TakeOffMap(*old);
    }
    driver.currentCar = car;
    EquipCar(index, car);
    if (!IsDeliveryWay())
        RoundHud::ShowOnMap(car, index == me);
    if (index == me)
    {
        if (MapInfo* map = MapInfo::instance(); map && map->mainCamera)
        {
            map->mainCamera->target = car;
            map->mainCamera->InitPlayerCamera();
        }
        RoundHud::AttachControls(car);
    }
    car.SetTitle(driver.name);
}

// The autopilot has the same class as the bots of the round.
void GameMissionController::PlayerReciveAI()
{
    CarScript* const car = instance ? instance->MyCar() : nullptr;
    if (!car || car->myAi)
        return;
    const AI_Deathmatch* const other = instance->Owner().Get<AI_Deathmatch>();
    auto& bot = static_cast<AI_Deathmatch&>(car->Owner().AddComponent(other ? other->Kind() : ClassOf<AI_Race>()));
    bot.botPlayerIndex = instance->Me();
    if (const Inventory::OwnedCar* owned = PlayerScript::playerScript().GetCurrentCar())
        bot.data.carProfile = *owned;
    car->myAi = bot;
    bot.InitBot();
}

void GameMissionController::PlaySoundForPlayer(const char* sound) const
{
    if (const CarScript* car = MyCar(); car && car->localAudio)
        car->localAudio->Say(sound);
}
