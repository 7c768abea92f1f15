#include "devtools/BotTuning.h"

#include "app/TextTools.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "combat/PowerUpsManager.h"
#include "devtools/BotPathView.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "profile/Library.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"

static constexpr float Health = 120;

// ----------------------------------------------------------------------------------------------------------------- bot
AI_forTest* AI_forTest::instance()
{
    static Ref<AI_forTest> inst;
    if (!inst)
        for (AI_forTest* bot : World::FindAll<AI_forTest>())
            if (bot->CarForMe)
            {
                inst = bot;
                break;
            }
    return inst.Get();
}

// Adds the bot to the round of the scene, which starts immediately.
void AI_forTest::OnCreated()
{
    Clock::SetScale(1);
    InitBot();
    myCar = Owner().Get<CarScript>();
    data.carProfile.index = myCar->model;
    data.carProfile.customization = cust;

    GameMissionController& round = *GameMissionController::Instance();
    std::unique_ptr<Driver> driver = CreateDriver(int(round.players.size()));
    driver->index = int(round.players.size());
    driver->currentCar = myCar;
    botPlayerIndex = *driver;
    if (CarForMe)
        round.me = driver->index;
    round.players.push_back(std::move(driver));
    round.gameState = GameMissionController::GameState::Play;
}

void AI_forTest::OnStarted()
{
    myCar->NetRespawnSync(Owner().Position(), Owner().Rotation()); // resets the target heading
    myCar->InstalDriver(*botPlayerIndex);
    if (CarForMe)
        TakeControls(); // also creates the HUD, which shows the names
    myCar->SetTitle(data.botName);
    myCar->GetRootNode()->SetMaxHP(Health);
    ApplyLoadout();
    LoadParam();
}

std::vector<const Object*> AI_forTest::PlacesToReturn() const
{
    std::vector<const Object*> places;
    const auto& respawns = MapInfo::instance()->respawns;
    for (std::size_t i = 0; i < respawns.size(); ++i)
        if (respawns[i] && (i == 0 || i + 1 < respawns.size())) // skips the last start place, unless it is the only one
            places.push_back(respawns[i].Get());
    return places;
}

void AI_forTest::TakeControls()
{
    GameMissionController& round = *GameMissionController::Instance();
    GUIinGame2& hud = *Copy(*guiPrefab).GetBelow<GUIinGame2>(/*inactiveToo*/ true);
    hud.onAbilityActivation.Add(&round, &GameMissionController::CarActivateAnility);
    hud.SetPlayer(*myCar);
    hud.isEnabledControl = true;
    hud.LeaveBriefing();
    hud.DisableTopPanels();
    CameraCar* camera = World::FindOne<CameraCar>();
    if (!camera)
        camera = &Copy(Template<CameraCar>(Library::instance().mainCameraPrefab));
    camera->target = myCar;
    MapInfo::instance()->mainCamera = camera;
}

void AI_forTest::ApplyLoadout()
{
    data.carProfile.customization = cust;
    Owner().Get<CarCustomizer>()->SetCustomization(&Library::instance().GetCar(myCar->model), cust, data.weaponSkill,
                                                   /*onlyWheel=*/false);
    DamagerRootNode& health = *myCar->GetRootNode();
    health.Heal(health.maxHP());
    Driver& driver = *botPlayerIndex;
    driver.powerups =
        std::make_unique<PowerUpsManager>(data.weaponSkill, data.dropSkill, data.supportSkill, data.LVLweaponSkill,
                                          data.LVLdropSkill, data.LVLsupportSkill, driver);
    if (GUIinGame2* hud = CarForMe ? GUIinGame2::instance.Get() : nullptr)
        hud->SetPlayer(*myCar);
}

void AI_forTest::LoadParam()
{
    const std::string stored = Preferences::GetText(data.botName);
    const auto parts = Split(stored, '&');
    int* const fields[] = {nullptr,
                           &cust.usedBackGear,
                           &cust.usedFrontGear,
                           &cust.usedSideGear,
                           &data.weaponSkill,
                           &data.supportSkill,
                           &data.dropSkill,
                           &data.LVLweaponSkill,
                           &data.LVLsupportSkill,
                           &data.LVLdropSkill};
    if (parts.size() != std::size(fields))
        return;
    for (std::size_t i = 1; i < parts.size(); ++i)
        if (const auto value = ToNumber<int>(parts[i]))
            *fields[i] = *value;
    ApplyLoadout();
}

void AI_forTest::DamageMassage(float damage)
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->SendMessageUI(2, Join(data.botName, " : ", damage), 0, 25);
}

std::vector<Ref<Driver>> AI_forTest::CompletePlayers()
{
    std::vector<Ref<Driver>> drivers;
    for (const auto& driver : missionController->players)
        drivers.emplace_back(driver.get());
    return drivers;
}

void AI_forTest::HurtByKeys()
{
    DamagerRootNode& health = *myCar->GetRootNode();
    for (const auto& [key, share] : {std::pair(Key::D, 0.05f), {Key::F, 0.8f}})
        if (Input::WentDown(key))
        {
            Damage(share * health.maxHP(), DamageType::car, botPlayerIndex->index).ApplyOnTarget(health);
            LogInfo("health left: ", health.currentHP() / health.maxHP());
        }
}

void AI_forTest::OnFrame()
{
    if (CarForMe)
        HurtByKeys();
    if (!runBot)
        return;
    CheckGraph();
    if (graph && !myCar->isDestroyed)
        Drive(/*withStart*/ false);
}

// ----------------------------------------------------------------------------------------------------------- interface
void PictureSwitches::DisaebledAllcamera()
{
    GUIinGame2::instance->DisaebledAllcamera();
}

void PictureSwitches::Title()
{
    Object& names = *GUIinGame2::instance->titles;
    names.SetActive(!names.IsActive());
}

void PictureSwitches::OnOffer()
{
    if (blinking.IsRunning())
    {
        blinking.Stop();
        GUIinGame2::instance->root->Get<Canvas>()->SetOn(true);
    }
    else
        blinking = StartRoutine(Blink());
}

Routine PictureSwitches::Blink()
{
    Canvas& interface = *GUIinGame2::instance->root->Get<Canvas>(); // only hidden, so that the keys still work
    for (;; co_yield Seconds(10))
        interface.SetOn(!interface.IsOn());
}

void PictureSwitches::Ways()
{
    BotPathView::Switch();
}

// -------------------------------------------------------------------------------------------------------------- window
void BotSettingsWindow::OnStarted()
{
    for (AI_forTest* bot : World::FindAll<AI_forTest>())
    {
        if (bot->CarForMe)
            myBot = int(allBot.size());
        allBot.emplace_back(bot);
    }
    RebildTabl();
}

void BotSettingsWindow::ShowHide()
{
    panel->SetActive(!panel->IsActive());
    currentBot = myBot;
    RebildTabl();
}

void BotSettingsWindow::RebildTabl()
{
    const AI_forTest& bot = Bot();
    DamagerRootNode& health = *bot.myCar->GetRootNode();
    const auto name = [](ShopItemTypes type, int index)
    {
        const ShopItemObj* item = Library::instance().GetShopItemOfTypeByIndex(type, index);
        return item ? item->itemNameTranslated() : "";
    };
    nameBot->SetText(bot.data.botName);
    hp->SetText(Join(health.maxHP()));
    Armor->SetText("depricated");
    damage->SetText(Join(health.RamDamage()));
    PUPsBuff->SetText(name(ShopItemTypes::powerUpBuff, bot.data.supportSkill));
    PUPsDrop->SetText(name(ShopItemTypes::powerUpDrop, bot.data.dropSkill));
    PUPsFire->SetText(name(ShopItemTypes::powerUpFire, bot.data.weaponSkill));
    PUPsBuffLvl->SetText(Join(bot.data.LVLsupportSkill));
    PUPsDropLvl->SetText(Join(bot.data.LVLdropSkill));
    PUPsFireLvl->SetText(Join(bot.data.LVLweaponSkill));
}

void BotSettingsWindow::RebildBot()
{
    const CarCustomization mounted = Bot().Owner().Get<CarCustomizer>()->GetCustomization();
    CarCustomization& cust = Bot().cust;
    cust.usedFrontGear = mounted.usedFrontGear;
    cust.usedBackGear = mounted.usedBackGear;
    cust.usedSideGear = mounted.usedSideGear;
}

int BotSettingsWindow::NextLevel(int nowLevel)
{
    return nowLevel < 5 ? nowLevel + 1 : 0;
}

void BotSettingsWindow::UpPowerLevel(int type)
{
    int* const levels[] = {&lvlDrop, &lvlFire, &lvlBuff};
    if (type >= 0 && type < int(std::size(levels)))
        *levels[type] = NextLevel(*levels[type]);
    AI_BotData& data = Bot().data;
    data.LVLdropSkill = lvlDrop, data.LVLsupportSkill = lvlBuff, data.LVLweaponSkill = lvlFire;
    RebildTabl();
}

void BotSettingsWindow::Step(int& index, ShopItemTypes type, bool next)
{
    index = Library::instance().GetNextItemInCategory(index, type, next);
    RebildTabl();
}

void BotSettingsWindow::NextDrop(bool next)
{
    Step(Bot().data.dropSkill, ShopItemTypes::powerUpDrop, next);
}
void BotSettingsWindow::NextFire(bool next)
{
    Step(Bot().data.weaponSkill, ShopItemTypes::powerUpFire, next);
}
void BotSettingsWindow::NextBuff(bool next)
{
    Step(Bot().data.supportSkill, ShopItemTypes::powerUpBuff, next);
}

void BotSettingsWindow::ApplyBot()
{
    Bot().ApplyLoadout();
    RebildTabl();
}

void BotSettingsWindow::NextBot(bool next)
{
    const int count = int(allBot.size());
    currentBot = (currentBot + (next ? 1 : count - 1)) % count;
    RebildBot();
    RebildTabl();
}

DESCRIBE(AI_forTest, AI_Autonom, CarForMe, cust, guiPrefab);
DESCRIBE(PictureSwitches, Component, DisaebledAllcamera, Title, Ways, OnOffer);
DESCRIBE(BotSettingsWindow, Component, panel, nameBot, Armor, hp, damage, PUPsDrop, PUPsFire, PUPsBuff, PUPsDropLvl,
         PUPsFireLvl, PUPsBuffLvl, ShowHide, UpPowerLevel, NextDrop, NextFire, NextBuff, ApplyBot, NextBot);
