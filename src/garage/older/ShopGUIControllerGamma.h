#pragma once
// The way through the older garage: which screen is open, what the camera looks at, and where back leads to. The game's
// shared windows are opened as everywhere, and the garage follows whoever does it.
#include "garage/BoxholdWindow.h"
#include "garage/older/ShopGUIController.h"

class AirGUIController;
class Button;
class Canvas;
class UI_InfographicsPowerUpUpgrade;
class UI_infographicsCarBuy;
class UI_infographicsCarMain;
class UI_infographicsCarUpgrade;

enum class GUIAnimationStates // "BoxholdState" of the menu's animator
{
    mainMenu,
    carInfo,
    settings,
    customizatoin,
    playMenu,
    credits,
    special,
    shop,
    chellenges,
    mainMenuWithNews
};

enum class GUIAnimationRightMenu // "RightMenuState"
{
    empty,
    cars,
    decors,
    powerUps,
    gears,
    powerUpsUpgrades,
    carInfo,
    upgrades
};

class ShopGUIControllerGamma : public ShopGUIController
{
public:
    static constexpr const char *kAnimStateMain = "BoxholdState", *kAnimStateRightPanel = "RightMenuState";
    void StartUp() override;

    // --- screens
    void OpenPlayMenu();
    void MenuChalanges();
    void OpenSettings();
    void OpenProfile();
    void OpenCresits();
    void ShowInfoPanelClick();
    void ShowLobby(bool show); // of a game on the same network

    // --- the car, and what is on it
    void MainMenuGears() { Customize(ShopItemTypes::frontGear, GUIAnimationRightMenu::gears); }
    void MainMenuDecors() { Customize(ShopItemTypes::decal, GUIAnimationRightMenu::decors); }
    void MainMenuWeapons(int type = int(ShopItemTypes::powerUpDrop));
    void MainMenuCars();
    void MainMenuUpgrade() override;
    void ShowCarInfo();
    void GoToWeopons();    // to the one whose upgrade ends next
    void SpecialCarMenu(); // the car that was tried out

    // --- back
    void MainMenuBack();
    void BackToRootBoxhold(); // from wherever

    // --- of the panel with the news
    void PlayTrashball();
    void OpenGameCenterAchivements();
    void ShareOnSocial();
    void OpenURL(const std::string& url);
    static void DeleteSaveKeyLocal(); // profiles of this machine count as never copied

    // --- the strip, and cars one at a time
    void SelectShopItemCategory(ShopItemTypes type) override;
    void SelectShopCameraRotatorCategory(int preset);
    void ShowShopItemsAtContent(const Items& items) override;
    void SetCurrentShopItem(const ShopItemObj* now, const ShopItemObj* was) override;
    void SelectCarNext();
    void SelectCarPrev();
    void CarUpgradeByCategory(int param) override;

    // --- marks where there is something that the player's level allows
    void checkAlert();
    static bool checkCategories(const Items& mass); // whether one of them is allowed
    // Decor, weapons, cars; of the open decor decals, paint, wheels; fire, buff, drop; and decals or wheels at any
    // time. No scene has them: the menu's buttons count what can be made better.
    std::vector<Ref<Object>> AlertCategories;

    // --- the buttons that float around the car
    void SetAirGUIBtns(ShopItemTypes type);
    void HideAllAirBtns(bool isShow);
    void DisableGearsAirGUI();
    void DisablePowerUpsAriGUI();
    std::vector<Ref<AirGUIController>> airGUIicons;           // gears, or decal, paint and wheels
    std::vector<Ref<AirGUIController>> powerUpsAirGuiButtons; // fire, drop, buff
    Ref<Object> powerUpsAirGuiButtonsRoot;

    // --- parts of the right panel
    UI_infographicsCarMain& carInfoPanel();
    UI_InfographicsPowerUpUpgrade& powerUpsUpgradePanel();
    UI_infographicsCarBuy& carBuyPanel();
    UI_infographicsCarUpgrade& carUpgradePanel();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void ShowTimedOffer() override { SpecialCarMenu(); }
    void Follow(BoxholdUI::BoxholdCommands command);
    void Open(GUIAnimationStates state, GUIAnimationRightMenu right);
    void Customize(ShopItemTypes type, GUIAnimationRightMenu right);
    void LeaveCar(bool turnsBack = true); // without, the view stays as the player has turned it
    void LeaveShop();
    void ShowCard(const Inventory::OwnedCar& car);
    std::vector<Ref<Canvas>> screen; // with its bar
    void SetSeen(bool isSeen);
    std::vector<Ref<Object>> Arrows;            // of the strip
    std::vector<Ref<Button>> carUpgradeButtons; // by parameter
};
