#pragma once
// The screens of the older garage: lists of items, trying on, buying and using; what the player has and how long his
// timers run; and which window is due when he comes in. ShopGUIControllerGamma leads from screen to screen.
#include "engine/storage/DateTime.h"
#include "garage/older/ShopGUIControllerBetta.h"
#include "profile/Inventory.h"
#include "profile/ResourceCost.h"

class Animator;
class Bar;
class CarCustomizer;
class Image;
class Rectangle;
class ScrollView;
class ShopGUI_Item;
class ShopItemObj;
class Text;
class UI_BuyButton;
class UI_parameterBar;
class UI_ShopItemScroller;

class ShopGUIController : public ShopGUIControllerBetta
{
public:
    using Items = std::vector<const ShopItemObj*>;

    // --- what is shown
    ShopItemTypes currentCategory = ShopItemTypes::error;
    ShopItemTypes airGUIfirstItem = ShopItemTypes::error; // of the family whose buttons float around the car
    int lastSelected = -1;                                // its place in the catalogue
    int isCarUpgradeMode = -1;                // the parameter: 0 speed, 1 acceleration, 2 durability, 3 handling
    std::vector<Ref<ShopGUI_Item>> shopItems; // in their order

    // --- lists
    virtual void SelectShopItemCategory(ShopItemTypes type);
    Items PrepareArray(Items items); // what of it is on offer, in shop order; empties the strip
    void ShowShopItems(Items items) { ShowShopItemsAtContent(PrepareArray(std::move(items))); }
    virtual void ShowShopItemsAtContent(const Items& items);
    void ClearContent();
    void ShopItemClicked(int index, ShopItemTypes type);
    int ItemPosByIndex(int index) const; // in the strip; -1: none
    Object* GetShopItemAt(int place) const;
    void ShopScrollerClick(int place);
    void SetShopScroller();

    // --- the item that is looked at
    virtual void SetCurrentShopItem(const ShopItemObj* now, const ShopItemObj* was);
    virtual void SetPerk(const ShopItemObj* item);
    void RevertCustomization(); // the car wears what it has again
    void ShakeCar();

    // --- buying and using
    void BuyForFixedCost(const FullCost& price); // the selected item; asks first
    void UseSelected();
    void UseOwnedCustomization();
    void UpdateAirGUI();
    virtual void CarUpgradeByCategory(int param);
    virtual void MainMenuUpgrade() {}
    void UpgradePowerUp(); // shows the selected one anew

    // --- screens
    void OpenShop();
    void SetMainAnimatorState(int state);
    void GoToMainMenu();
    virtual void ShowLobby(bool /*show*/) {}
    void ShowMissionWindow();
    void ShowTimeLimitedWindow();
    void SetChalengesAlertIconVisible(bool visible);

    // --- displays and timers
    void UpdateMoney();
    void UpdateLevel();
    bool CheckWeapons(); // ends power-up upgrades that are due; true when one did
    void CheckTimer();   // counts down to the next one
    void EndOffer();     // of the car that was tried out
    TimeSpan specialCarTimer = 0;
    Inventory::PowerUp* waitThisWeapon() const; // whose upgrade ends next; may be none

    // --- windows that are due. One comes at a time.
    void CheckWindows(bool isFromScheduleWindow = false);
    virtual bool OneOfTheWindowsOpen();
    static inline bool trasballBannerShowed = false; // in this run

    // --- parts of the windows; asking for one makes its window
    UI_ConfirmWindow& confirmWindow();
    UI_WeaponsUpgrade& weaponsUpgrade();
    UI_EveryDayRewardsWindow& everyDayRewardWindow();
    UI_MissionWindow& missionsWindow();
    RightPanelMod& panelMod();
    SpecialMenu& specialMenu();
    BoxholdUI::UI_Shop& shopPanel();

    Ref<UI_ShopItemScroller> shopScroller;
    Ref<Object> startButton, specialCarButton, specialOfferBanner;
    std::vector<int> lastOpenCategori; // states of the menu to go back to
    std::string disabledWheelsSprite = "wheels";

protected:
    void OnStarted() override;
    void OnPaused(bool paused) override;
    Ref<Animator> animator;
    Ref<Object> chalengesAlertIcon, shopItemTemplate;
    Ref<Rectangle> shopItemsContent;
    Ref<ScrollView> shopScrollView;
    Ref<Text> specialCarTime;
    bool stopListing = false; // a list that is shown anew stays where it was
    int otherWindowOpenedCount = 0;
    CarCustomizer* customizer() const;

private:
    friend class ShopGUIControllerTest;
};
