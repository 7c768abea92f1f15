#pragma once
// The way through the older garage: which screen is open, what the camera looks at, and where back leads to.
#include "garage/older/ShopGUIController.h"

class AirGUIController;
class Button;
class UI_InfographicsPowerUpUpgrade;
class UI_infographicsCarBuy;
class UI_infographicsCarMain;
class UI_infographicsCarUpgrade;

enum class GUIAnimationStates // of the menu's animator, "BoxholdState"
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

    // --- screens
    void OpenPlayMenu();
    void PressedPlay();
    void ShowLobby(bool show) override;
    void SelectSingleMap(int index);
    void AnimatiosHidePlayMenu(); // the play menu has closed by itself
    void MenuChalanges();
    void OpenSettings();
    void OpenProfile();
    void OpenCresits();
    void ShowInfoPanelClick();
    void SetBoxholdUIState(bool on);

    // --- the car and what is on it
    void MainMenuGears();
    void MainMenuDecors();
    void MainMenuWeapons() { MainMenuWeaponsOf(ShopItemTypes::powerUpDrop); }
    void MainMenuWeaponsOf(ShopItemTypes type);
    void MainMenuCars();
    void MainMenuUpgrade() override;
    void ShowCarInfo();
    void GoToWeopons(); // to the power-up whose upgrade ends next
    void SpecialCarMenu();

    // --- back
    void MainMenuBack(bool isIgnoreGMP = false);
    void BackToRootBoxhold();
    bool CheckRestart(); // true: language or quality have changed, and the garage starts anew

    // --- rounds and links
    void PlayTrashball();
    void OpenURL(const std::string& url);
    void OpenGameCenterAchivements();
    void ShareOnSocial();

    // --- windows
    void DailyRewardWindow(int day, bool anim = false); // -1: today's
    bool OneOfTheWindowsOpen() override;
    void RateInfoShow();

    // --- the strip of items, and cars one at a time
    void SelectShopItemCategory(ShopItemTypes type) override;
    void SelectCategory(ShopItemTypes type) { SelectShopItemCategory(type); } // for buttons
    void SelectShopCameraRotatorCategory(int preset);
    void ShowShopItemsAtContent(const Items& items) override;
    void SetCurrentShopItem(const ShopItemObj* now, const ShopItemObj* was) override;
    void SelectCarNext();
    void SelectCarPrev();
    void CarUpgradeByCategory(int param) override;
    void checkAlert(); // badges of the menu: there is something to look at
    bool checkCategories(const Items& items) const;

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
    void OnStarted() override;
    void SetRightMenu(GUIAnimationRightMenu state);
    Routine SpecialCar();
    Routine Restart();
    std::vector<Ref<Object>> AlertCategories; // ten, see checkAlert
    std::vector<Ref<Object>> Arrows;
    std::vector<Ref<Button>> carUpgradeButtons; // by parameter
    std::vector<Ref<Object>> uisForHide;        // while the play menu is open
    std::string currentMission;                 // level of the map chosen last
    int wasLanguage = 0, wasQuality = 0;        // when the settings were opened
};
