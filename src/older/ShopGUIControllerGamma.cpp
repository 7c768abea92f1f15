#include "older/ShopGUIControllerGamma.h"

#include "app/AudioSystemManager.h"
#include "app/PluginsManager.h"
#include "app/Screens.h"
#include "engine/animation/Animator.h"
#include "engine/app/Browser.h"
#include "engine/core/World.h"
#include "engine/interface/Canvas.h"
#include "engine/storage/Preferences.h"
#include "flow/Preloader.h"
#include "flow/SelectGameWindow.h"
#include "flow/UI_GameSelectMenu.h"
#include "garage/BoxholdCarController.h"
#include "garage/BoxholdWindowTimer.h"
#include "garage/CameraShopRotator.h"
#include "garage/GameServicesWindow.h"
#include "garage/UI_PromoStarterPack.h"
#include "garage/UI_Shop.h"
#include "modes/GameMissionController.h"
#include "older/GarageWidgets.h"
#include "older/Infographics.h"
#include "older/RightPanelMod.h"
#include "older/ShopController.h"
#include "older/ShopGUI_Item.h"
#include "older/SpecialMenu.h"
#include "older/UI_BoxholdTopPanel.h"
#include "profile/PlayerScript.h"
#include "profile/TestDriveOffer.h"
#include "round/OnlineRound.h"
#include "ui/KeyMenu.h"
#include "vehicle/CarScript.h"

using namespace BoxholdUI;
using State = GUIAnimationStates;
using RightMenu = GUIAnimationRightMenu;

UI_infographicsCarMain& ShopGUIControllerGamma::carInfoPanel()
{
    return *panelMod().carInfoPanel;
}
UI_InfographicsPowerUpUpgrade& ShopGUIControllerGamma::powerUpsUpgradePanel()
{
    return *panelMod().powerUpsUpgradePanel;
}
UI_infographicsCarBuy& ShopGUIControllerGamma::carBuyPanel()
{
    return *panelMod().carBuyPanel;
}
UI_infographicsCarUpgrade& ShopGUIControllerGamma::carUpgradePanel()
{
    return *panelMod().carUpgradePanel;
}

static CameraShopRotator& Rig()
{
    return *ShopController::instance()->cameraRotator;
}

static UI_GameSelectMenu& PlayMenu()
{
    return *SelectGameWindow::instance->gameSelectMenu;
}

// ------------------------------------------------------------------------------------------------- entering the garage
void ShopGUIControllerGamma::OnEnabled()
{
    ShopGUIController::OnEnabled();
    BoxholdWindowTimer::onPreAnimationCall.Add(this, &ShopGUIControllerGamma::Follow);
    SetSeen(false); // there is no car yet
}

void ShopGUIControllerGamma::OnDisabled()
{
    BoxholdWindowTimer::onPreAnimationCall.RemoveAll(this);
    ShopGUIController::OnDisabled();
}

void ShopGUIControllerGamma::OnStarted()
{
    ShopController::instance()->SetShopGUIController(*this);
    GameMissionController::onNewDriver.Add(this, [this] { ShowLobby(true); });
}

void ShopGUIControllerGamma::StartUp()
{
    SetSeen(true);
    topPanel().Owner().SetActive(true);
    p_selectCarPanel.instance().Owner().SetActive(true); // its parent is only active on the cars screen
    LeaveCar();
    GoToMainMenu();
    ShopGUIController::StartUp();
    checkAlert();
}

void ShopGUIControllerGamma::OnFrame()
{
    if (!KeyMenu::IsBackFree())
        return;
    if (Screens::isPreloaderShowed())
        Preloader::preloader().ButtonBack();
    else if (MainState() != int(State::mainMenu))
        MainMenuBack();
}

// ------------------------------------------------------------------------------------------------------ shared windows
static bool IsWindow(State state)
{
    return state == State::playMenu || state == State::settings || state == State::credits || state == State::shop ||
           state == State::chellenges;
}

void ShopGUIControllerGamma::SetSeen(bool isSeen)
{
    for (const Ref<Canvas>& one : screen)
        one->SetOn(isSeen);
}

void ShopGUIControllerGamma::Follow(BoxholdCommands command)
{
    static constexpr std::pair<BoxholdCommands, State> states[] = {{BoxholdCommands::selectGame, State::playMenu},
                                                                   {BoxholdCommands::multiplayer, State::playMenu},
                                                                   {BoxholdCommands::settings, State::settings},
                                                                   {BoxholdCommands::profile, State::settings},
                                                                   {BoxholdCommands::leagueList, State::settings},
                                                                   {BoxholdCommands::credits, State::credits},
                                                                   {BoxholdCommands::missions, State::chellenges},
                                                                   {BoxholdCommands::events, State::chellenges},
                                                                   {BoxholdCommands::shop, State::shop}};
    // Hidden while a box opens, and in rounds.
    SetSeen(command != BoxholdCommands::lootBoxWindow && command != BoxholdCommands::inGame);
    const State now = State(MainState());
    if (command == BoxholdCommands::root && IsWindow(now))
    {
        if (now == State::shop)
            return LeaveShop();
        LeaveCar(); // a car screen might have been open before
        GoToMainMenu();
        if (now == State::chellenges) // completed missions might have made windows due
            CheckWindows();
        return;
    }
    const auto found = std::ranges::find(states, command, &std::pair<BoxholdCommands, State>::first);
    if (found == std::end(states) || found->second == now)
        return;
    if (found->second == State::shop)
        lastOpenCategori.push_back(int(now));
    SetMainAnimatorState(int(found->second));
}

void ShopGUIControllerGamma::OpenPlayMenu()
{
    AudioSystemManager::ClickSound();
    LeaveCar(/*turnsBack*/ false);
    PlayMenu().InitThisPanel();
    PlayMenu().SelectMode(0);
    BoxholdWindow::Push(BoxholdCommands::selectGame);
}

void ShopGUIControllerGamma::MenuChalanges()
{
    ShowTimeLimitedWindow();
}

void ShopGUIControllerGamma::OpenSettings()
{
    AudioSystemManager::ClickSound();
    BoxholdWindow::Push(BoxholdCommands::settings);
}

void ShopGUIControllerGamma::OpenProfile()
{
    AudioSystemManager::ClickSound();
    BoxholdWindow::Push(BoxholdCommands::profile);
}

void ShopGUIControllerGamma::OpenCresits()
{
    AudioSystemManager::ClickSound();
    BoxholdWindow::Push(BoxholdCommands::credits);
}

void ShopGUIControllerGamma::ShowInfoPanelClick()
{
    AudioSystemManager::ClickSound();
    Open(State::mainMenuWithNews, RightMenu::empty);
    if (const Inventory::OwnedCar* car = PlayerScript::playerScript().GetCurrentCar())
        ShowCard(*car);
}

void ShopGUIControllerGamma::ShowLobby(bool show)
{
    if (OnlineRound::Now())
        return;
    PlayMenu().InitThisPanel();
    PlayMenu().ShowLobby(show);
    if (show)
        BoxholdWindow::Push(BoxholdCommands::selectGame);
}

void ShopGUIControllerGamma::OpenURL(const std::string& url)
{
    Browser::Open(url);
}

void ShopGUIControllerGamma::DeleteSaveKeyLocal()
{
    Preferences::Remove("iCloudSyncCompleteNew");
}

void ShopGUIControllerGamma::PlayTrashball()
{
    AudioSystemManager::ClickSound();
    Preloader::LobbyForQuickRace("Football_00", /*isAnimated*/ true);
}

void ShopGUIControllerGamma::OpenGameCenterAchivements()
{
    AudioSystemManager::ClickSound();
    GameServicesWindow::Open();
}

void ShopGUIControllerGamma::ShareOnSocial()
{
    if (auto* social = World::FindOne<PluginsManagerSocial>())
        social->Share();
}

// ----------------------------------------------------------------------------------------------------------------- car
void ShopGUIControllerGamma::Open(State state, RightMenu right)
{
    SetMainAnimatorState(int(state));
    animator->SetInt(kAnimStateRightPanel, int(right));
    Rig().isShift = state != State::mainMenu && state != State::mainMenuWithNews;
}

void ShopGUIControllerGamma::Customize(ShopItemTypes type, RightMenu right)
{
    if (currentCategory == type)
        return;
    AudioSystemManager::ClickSound();
    Open(State::customizatoin, right);
    SetAirGUIBtns(type);
}

void ShopGUIControllerGamma::MainMenuWeapons(int type)
{
    if (int(currentCategory) == type)
        return;
    AudioSystemManager::ClickSound();
    p_specialOfferCarMenu.Hide();
    Open(State::customizatoin, RightMenu::powerUps);
    powerUpsAirGuiButtonsRoot->SetActive(true);
    SetAirGUIBtns(ShopItemTypes(type));
}

void ShopGUIControllerGamma::GoToWeopons()
{
    const Inventory::PowerUp* weapon = waitThisWeapon();
    if (!weapon)
        return;
    const int index = weapon->index;
    const ShopItemTypes type = weapon->itemType;
    MainMenuWeapons(int(type));
    ShopItemClicked(index, type);
}

void ShopGUIControllerGamma::MainMenuCars()
{
    if (currentCategory == ShopItemTypes::car)
        return;
    AudioSystemManager::ClickSound();
    SetAirGUIBtns(ShopItemTypes::error);
    Open(State::customizatoin, RightMenu::cars);
    panelMod().CarBuyMod();
    SelectShopItemCategory(ShopItemTypes::car);
}

void ShopGUIControllerGamma::MainMenuUpgrade()
{
    SetAirGUIBtns(ShopItemTypes::error);
    Open(State::customizatoin, RightMenu::upgrades);
    panelMod().CarUpgradeMod();
    SetPerk(nullptr);
    Rig().RotateTo(0, /*isShiftOnly*/ true, 2);
    CarUpgradeByCategory(0);
}

void ShopGUIControllerGamma::ShowCarInfo()
{
    const Inventory::OwnedCar* car = PlayerScript::playerScript().GetCurrentCar();
    if (!car)
        return;
    AudioSystemManager::ClickSound();
    Open(State::carInfo, RightMenu::carInfo);
    ShowCard(*car);
    Rig().RotateTo(0, /*isShiftOnly*/ true, 2);
}

void ShopGUIControllerGamma::ShowCard(const Inventory::OwnedCar& car)
{
    const PlayerScriptData& data = PlayerScript::playerScript().data;
    panelMod().CarInfoMod();
    SetPerk(nullptr);
    carInfoPanel().SetValues(*ShopController::instance()->car(), car, data.weaponSkill, data.supportSkill,
                             data.dropSkill);
}

void ShopGUIControllerGamma::SpecialCarMenu()
{
    const auto offer = TestDriveOffer::Read();
    if (!offer)
        return;
    SetAirGUIBtns(ShopItemTypes::error);
    Open(State::special, RightMenu::carInfo);
    currentCategory = ShopItemTypes::special;
    lastSelected = offer->car;
    if (CarScript* before = ShopController::instance()->car())
        before->Owner().Destroy(); // if it is the same car, ShowCar() would keep its equipment
    Boxhold::BoxholdCarController::instance().ShowCar(offer->car, offer->loadout);
    Inventory::OwnedCar shown(offer->car);
    shown.customization = offer->loadout;
    ShowCard(shown);
    Rig().isShift = false; // the car is between two panels
    SelectShopCameraRotatorCategory(int(ShopItemTypes::special));
    specialMenu().Init();
}

// Closes everything that was open around the car, and shows the player's own car again.
void ShopGUIControllerGamma::LeaveCar(bool turnsBack)
{
    p_specialOfferCarMenu.Hide();
    powerUpsUpgradePanel().HideUpgrade();
    SetAirGUIBtns(ShopItemTypes::error);
    powerUpsAirGuiButtonsRoot->SetActive(false);
    isCarUpgradeMode = lastSelected = -1;
    animator->SetInt(kAnimStateRightPanel, int(RightMenu::empty));
    Rig().isShift = false;
    Rig().RotateToDefault(/*isShiftOnly*/ !turnsBack);
    RevertCustomization();
    ShopController::instance()->InitNewCar();
}

// ---------------------------------------------------------------------------------------------------------------- back
void ShopGUIControllerGamma::MainMenuBack()
{
    // Pages of another window: back returns to that window.
    constexpr BoxholdCommands inner[] = {BoxholdCommands::credits, BoxholdCommands::multiplayer,
                                         BoxholdCommands::leagueList};
    AudioSystemManager::ClickSound("ui_back");
    const State now = State(MainState());
    if (now == State::shop)
        LeaveShop();
    else if (std::ranges::count(inner, BoxholdWindow::TopCommand()))
        BoxholdWindow::Pop();
    else if (IsWindow(now))
    {
        const bool toGarage = !std::exchange(lastOpenCategori, {}).empty();
        if (now != State::playMenu || PlayMenu().Back(toGarage))
            BoxholdWindow::Push(BoxholdCommands::root);
    }
    else
    {
        LeaveCar(/*turnsBack*/ now != State::carInfo && now != State::special);
        GoToMainMenu();
    }
    checkAlert();
    UI_PromoAnimatedBannerInAppSpecial::UpdateBanner();
}

void ShopGUIControllerGamma::LeaveShop()
{
    State before = State::mainMenu;
    if (!lastOpenCategori.empty())
    {
        before = State(lastOpenCategori.back());
        lastOpenCategori.pop_back();
    }
    if (before == State::shop)
        return UI_Shop::instance->ShowPage(ShopPages::coins);
    BoxholdWindow::ClearStack();
    if (before == State::settings)
        return OpenProfile();
    if (before == State::chellenges)
        return MenuChalanges();
    const bool isGone = before == State::special && !TestDriveOffer::Read(); // the offer has expired
    if (before == State::mainMenu || before == State::playMenu || isGone)
    {
        LeaveCar(/*turnsBack*/ false);
        GoToMainMenu();
    }
    else
        SetMainAnimatorState(int(before));
    BoxholdWindow::Push(BoxholdCommands::root);
    if (before == State::special)
        SpecialCarMenu();
    else
        UpgradePowerUp();
}

void ShopGUIControllerGamma::BackToRootBoxhold()
{
    lastOpenCategori = {int(State::mainMenu)}; // closes the play menu, instead of going back one page
    MainMenuBack();
}

DESCRIBE(ShopGUIControllerGamma, ShopGUIController, screen, airGUIicons, powerUpsAirGuiButtons,
         powerUpsAirGuiButtonsRoot, Arrows, carUpgradeButtons, AlertCategories, OpenPlayMenu, MenuChalanges,
         OpenSettings, OpenProfile, OpenCresits, ShowInfoPanelClick, MainMenuGears, MainMenuDecors, MainMenuWeapons,
         MainMenuCars, ShowCarInfo, GoToWeopons, SpecialCarMenu, MainMenuBack, BackToRootBoxhold, PlayTrashball,
         OpenGameCenterAchivements, ShareOnSocial, OpenURL, SelectCarNext, SelectCarPrev);
