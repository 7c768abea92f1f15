#pragma once
// Navigation in the older garage: which screen is open, what the camera shows, and where back leads. Windows that both
// garages share are opened with BoxholdWindow::Push(), and this class follows the change of screens.
#include "garage/BoxholdWindow.h"
#include "older/ShopGUIController.h"

class AirGUIController;
class Button;
class Canvas;
class UI_InfographicsPowerUpUpgrade;
class UI_infographicsCarBuy;
class UI_infographicsCarMain;
class UI_infographicsCarUpgrade;

// Values of "BoxholdState" in the menu's Animator.
enum class GUIAnimationStates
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

// Values of "RightMenuState" in the same Animator.
enum class GUIAnimationRightMenu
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
    void ShowLobby(bool show); // for a game on the local network

    // --- the car and its items
    void MainMenuGears() { Customize(ShopItemTypes::frontGear, GUIAnimationRightMenu::gears); }
    void MainMenuDecors() { Customize(ShopItemTypes::decal, GUIAnimationRightMenu::decors); }
    void MainMenuWeapons(int type = int(ShopItemTypes::powerUpDrop));
    void MainMenuCars();
    void MainMenuUpgrade() override;
    void ShowCarInfo();
    void GoToWeopons();    // to the weapon whose upgrade ends next
    void SpecialCarMenu(); // offer for the car from the test drive

    // --- back
    void MainMenuBack();
    void BackToRootBoxhold(); // like MainMenuBack(), but skips previous pages of the shop and the play menu

    // --- news panel
    void PlayTrashball();
    void OpenGameCenterAchivements();
    void ShareOnSocial();
    void OpenURL(const std::string& url);
    static void DeleteSaveKeyLocal(); // resets PlayerScript::isLocalSaves(); not called anywhere

    // --- item strip, and browsing cars
    void SelectShopItemCategory(ShopItemTypes type) override;
    void SelectShopCameraRotatorCategory(int preset);
    void ShowShopItemsAtContent(const Items& items) override;
    void SetCurrentShopItem(const ShopItemObj* now, const ShopItemObj* was) override;
    void SelectCarNext();
    void SelectCarPrev();
    void CarUpgradeByCategory(int param) override;

    // --- badges for items that the player's level allows
    void checkAlert();
    static bool checkCategories(const Items& mass); // returns true if the level allows at least one of them
    // Badges by index: 1 fire or drop, 2 cars, 6 fire, 7 buff, 8 drop, 9 decals or wheels. Only while the decor screen
    // is open: 0 decor, 3 decals, 4 paint, 5 wheels. No scene has these badges: the menu buttons use AlertForCat
    // instead.
    std::vector<Ref<Object>> AlertCategories;

    // --- round buttons beside the car
    void SetAirGUIBtns(ShopItemTypes type);
    void HideAllAirBtns(bool isShow);
    void DisableGearsAirGUI();
    void DisablePowerUpsAriGUI();
    std::vector<Ref<AirGUIController>> airGUIicons;           // gears, or decal, paint and wheels
    std::vector<Ref<AirGUIController>> powerUpsAirGuiButtons; // fire, drop, buff
    Ref<Object> powerUpsAirGuiButtonsRoot;

    // --- sections of the right panel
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
    void LeaveCar(bool turnsBack = true); // turnsBack: the camera also turns back to its default angles
    void LeaveShop();
    void ShowCard(const Inventory::OwnedCar& car);
    std::vector<Ref<Canvas>> screen; // canvases of the screen and its bar
    void SetSeen(bool isSeen);
    std::vector<Ref<Object>> Arrows;            // of the item strip
    std::vector<Ref<Button>> carUpgradeButtons; // indexed by upgrade parameter
};
