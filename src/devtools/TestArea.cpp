#include "devtools/TestArea.h"

#include "app/LaunchOptions.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpsManager.h"
#include "devtools/CarConfigPanel.h"
#include "devtools/CarDirectParams.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "flow/GameCacher.h"
#include "garage/BoxholdWindow.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "profile/PlayerScript.h"
#include "spare/AirControll.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"

static constexpr float DeadTime = 3, PushTime = 10; // seconds
static constexpr float LaneWidth = 4;               // metres

CarScript& PlaceCar(const Object& place, int model, const CarCustomization& loadout, int weapon)
{
    CarScript& car = PlayerScript::playerScript().GetCarInstance(model);
    car.Owner().SetPose(place.Position(), place.Rotation());
    car.Owner().Get<CarCustomizer>()->SetCustomization(car.carData, loadout, weapon, /*onlyWheel=*/false);
    return car;
}

// ----------------------------------------------------------------------------------------------------------- open area
void TestArea::OnCreated()
{
    RoundView::Begin(*this, *this);
}

void TestArea::OnStarted()
{
    StartRoutine(Start());
}

Driver& TestArea::me()
{
    if (players.empty())
        players.push_back(std::make_unique<Driver>("player"));
    return *players.front();
}

CarScript* TestArea::MyCar() const
{
    return players.empty() ? nullptr : players.front()->currentCar.Get();
}

Driver* TestArea::GetDriverByCar(const CarScript* car) const
{
    return car && MyCar() == car ? players.front().get() : nullptr;
}

Routine TestArea::Start()
{
    GameCacher::ResolutionCalc();
    co_yield Seconds(0.5f);
    Copy(*guiPrefab);
    UpdateCar();
    ObjectCache::instance();
    GUIinGame2& hud = *GUIinGame2::instance;
    hud.isEnabledControl = true;
    co_yield Seconds(1);
    hud.ShowGUI(true);
    hud.LeaveBriefing();
    hud.DisableTopPanels();
    for (AbilityButtonGamma* button :
         {hud.abilityButtonMine.Get(), hud.abilityButtonNitro.Get(), hud.abilityButtonRocket.Get()})
        button->Owner().SetActive(true);
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::campain);
}

void TestArea::UpdateCar()
{
    Driver& driver = me();
    if (driver.currentCar)
        driver.currentCar->Owner().Destroy();
    const AI_BotData& brings = currentCarConfig;
    driver.carModel = brings.carProfile.index;
    driver.customization = brings.carProfile.customization;
    CarScript& car = PlaceCar(Owner(), brings.carProfile.index, brings.carProfile.customization, brings.weaponSkill);
    car.SetCarUpgrades(brings.carProfile.level, /*isBot=*/false);
    car.Owner().Add<AirControll>();
    driver.currentCar = car;
    driver.powerups =
        std::make_unique<PowerUpsManager>(brings.weaponSkill, brings.dropSkill, brings.supportSkill,
                                          brings.LVLweaponSkill, brings.LVLdropSkill, brings.LVLsupportSkill, driver);
    GUIinGame2& hud = *GUIinGame2::instance;
    const struct
    {
        PowerUpType slot;
        Ref<AbilityButtonGamma> button;
        Image& icon;
    } slots[] = {{PowerUpType::Fire, hud.abilityButtonRocket, *hud.abilityRocket},
                 {PowerUpType::Drop, hud.abilityButtonMine, *hud.abilityMine},
                 {PowerUpType::Buff, hud.abilityButtonNitro, *hud.abilityNitro}};
    for (const auto& [slot, button, icon] : slots)
    {
        driver.powerups->SetAbilButton(int(slot), button);
        icon.sprite = driver.powerups->powerups[std::size_t(slot)]->icon;
    }
    hud.onAbilityActivation.RemoveAll(this);
    hud.onAbilityActivation.Add(this, &TestArea::CarActivateAnility);
    hud.SetPlayer(car);
    cameraCar->target = car;
}

void TestArea::OnFrame()
{
    for (const auto& driver : players)
        if (driver->powerups)
            driver->powerups->Update();
    if (const CarScript* car = MyCar(); car && car->isDestroyed && !respawnWait.IsRunning())
        respawnWait = StartRoutine(RespawnWait());
}

Routine TestArea::RespawnWait()
{
    co_yield Seconds(DeadTime);
    if (CarScript* car = MyCar())
        RespawnCar(*car, Owner().Position(), Owner().Rotation());
}

void TestArea::RespawnCar(CarScript& car, Vector3 position, const Quaternion& rotation)
{
    car.HideNitroParticles();
    car.CarReborn(false);
    car.NetRespawnSync(position, rotation);
    car.DropBodyRoll();
}

void TestArea::CarActivateAnility(int abilIndex, int driverIndex)
{
    Driver& driver = *players.at(std::size_t(driverIndex));
    CarScript* const car = driver.currentCar.Get();
    if (!car || car->isDestroyed)
        return;
    PowerUpsManager::PowerUp& powerUp = *driver.powerups->powerups.at(std::size_t(abilIndex));
    if (const std::string use = powerUp.TryFire(*car); use != PowerUpsManager::kUnavaible)
        powerUp.Action(*car, use);
}

void TestArea::OpenCarParams()
{
    if (CarScript* car = MyCar())
        carDirectPanel->InitForCar(*car);
}

void TestArea::OpenPlayerCarPanel()
{
    carPanel->InitForCar(currentCarConfig, [this] { UpdateCar(); });
}

// ----------------------------------------------------------------------------------------------------------- drag race
void DragPlace::OnStarted()
{
    if (launchOptions.drive)
        Run();
}

void DragPlace::Run()
{
    const Vector3 start = Owner().Position();
    for (const DragCarConfig& one : cars)
    {
        CarCustomization loadout;
        loadout.upgradeLvl = one.upgrade;
        CarScript& car = PlaceCar(Owner(), one.carIndex, loadout, 0);
        car.SetCarUpgrades(one.upgrade, /*isBot=*/false);
        StartRoutine(Push(car));
        Owner().SetPosition(Owner().Position() + Owner().Right() * LaneWidth);
    }
    Owner().SetPosition(start);
}

Routine DragPlace::Push(Ref<CarScript> car)
{
    for (float left = PushTime; left >= 0 && car; co_yield NextFrame())
    {
        left -= Clock::FrameTime();
        car->SetAcceleration(true, false);
    }
    if (car)
        car->Owner().Destroy();
}

DESCRIBE(TestArea, Component, guiPrefab, cameraCar, carPanel, carDirectPanel, OpenCarParams, OpenPlayerCarPanel);
DESCRIBE_RECORD(DragPlace::DragCarConfig, carIndex, upgrade);
DESCRIBE(DragPlace, Component, cars, Run);
