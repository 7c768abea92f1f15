#pragma once
// The screens of the older garage: lists of items to try on, buy and use, the timers that run, and which window is due
// when the player comes in. ShopGUIControllerGamma leads from screen to screen.
#include "engine/storage/DateTime.h"
#include "garage/older/ShopGUIControllerBetta.h"
#include "profile/Inventory.h"
#include "profile/ResourceCost.h"

class Animator;
class Rectangle;
class ScrollView;
class ShopGUI_Item;
class ShopItemObj;
class Text;
class UI_ShopItemScroller;

class ShopGUIController : public ShopGUIControllerBetta
{
public:
    using Items = std::vector<const ShopItemObj*>;
    virtual void StartUp();  // whenever the player comes in
    void FinishDownloding(); // before that: takes its animator

    // --- what is looked at
    ShopItemTypes currentCategory = ShopItemTypes::error;
    ShopItemTypes airGUIfirstItem = ShopItemTypes::error; // of the family whose buttons float around the car
    int lastSelected = -1;                                // its place in the catalogue
    int isCarUpgradeMode = -1; // the parameter: 0 speed, 1 acceleration, 2 durability, 3 handling
    const ShopItemObj* SelectedItem() const;

    // --- the strip of tiles
    std::vector<Ref<ShopGUI_Item>> shopItems;
    virtual void SelectShopItemCategory(ShopItemTypes type);
    Items PrepareArray(Items items); // in shop order; empties the strip, and the one in use is looked at
    void ShowShopItems(Items items) { ShowShopItemsAtContent(PrepareArray(std::move(items))); }
    virtual void ShowShopItemsAtContent(const Items& items); // in rows of three
    void ClearContent();
    void ShopItemClicked(int index, ShopItemTypes type);
    int ItemPosByIndex(int index) const; // -1: none
    void ShopScrollerClick(int place);
    void UpgradePowerUp() { ShopScrollerClick(ItemPosByIndex(lastSelected)); } // looks at the same item again
    void SetShopScroller();

    // --- the one that is looked at
    virtual void SetCurrentShopItem(const ShopItemObj* now, const ShopItemObj* was); // in the right panel
    void SetPerk(const ShopItemObj* item);
    Routine UpdateTextSize();
    void RevertCustomization(); // the car wears what it has again
    void ShakeCar();

    // --- buying and using it
    void BuyForFixedCost(const FullCost& price); // asks first
    void UseSelected();
    void UpdateAirGUI(); // the buttons around the car
    virtual void CarUpgradeByCategory(int param);
    virtual void MainMenuUpgrade() = 0;

    // --- screens
    void OpenShop();
    void CameraFull() { SetCameraFull(true); } // the view takes the whole screen, or two thirds of it
    void Camera066() { SetCameraFull(false); }
    void SetMainAnimatorState(int state);
    void GoToMainMenu();
    void ShowMissionWindow();
    void ShowTimeLimitedWindow();

    // --- somebody new
    void InitAfterCreate();       // asks for his name
    void StartZeroProgress();     // who has not learned to drive begins with that, and with nothing
    Routine WaitCloseNamePanel(); // shows the lesson, and ends when he has a name
    static void RefreshKesh();
    static void RefreshGame(); // from the logo on

    // --- timers
    Inventory::PowerUp* waitThisWeapon() const; // whose upgrade ends next; may be none
    bool CheckWeapons();                        // ends upgrades that are due; true when one did
    void CheckTimer();                          // counts down to the next one
    TimeSpan specialCarTimer = 0;               // for which the car that was tried out is on offer
    void EndOffer();

    // --- windows that are due, one at a time
    void CheckWindows(bool isArrival = false); // news come only then
    virtual bool OneOfTheWindowsOpen() const;
    bool CheckRate();     // asks for stars
    bool CheckBonusCar(); // a car to try out, for whoever has lost

    // --- its windows; asking for one makes it
    UI_ConfirmWindow& confirmWindow();
    UI_WeaponsUpgrade& weaponsUpgrade();
    UI_BoxholdTopPanel& topPanel();
    RightPanelMod& panelMod();
    SpecialMenu& specialMenu();

    Ref<UI_ShopItemScroller> shopScroller;
    Ref<Object> specialCarButton;      // leads to the car that was tried out
    Ref<Object> specialOfferBanner;    // beside a car for less
    std::vector<int> lastOpenCategori; // states from which the shop was opened
    std::string disabledWheelsSprite = "wheels";

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnPaused(bool paused) override;
    virtual void ShowTimedOffer() = 0;
    int MainState() const;
    Ref<Animator> animator;
    Ref<Object> shopItemTemplate;
    Ref<Rectangle> shopItemsContent;
    Ref<ScrollView> shopScrollView;
    Ref<Text> specialCarTime;
    Ref<Object> myTuttoro; // the lesson; no scene has one

    void AddTile(const ShopItemObj& item, Vector2 place, bool isSeen = true);

private:
    Routine HidePreloader(); // once all is laid out
    void SetCameraFull(bool isFull);
    Ref<Animator> cameraAnimator; // no scene has one
    void OpenWhereTheRoundBegan();
    void BuyCurrentItem(const FullCost& price);
    void ReciveCurrentItem(ShopItemObj& item);
    void ItemChanged();
    void StartOffer();
    void ContinueOffer();
    Routine StartIntroTutorial();
    Routine SpecialCarTimer();
    Routine TimeWeaponCoroutine();
    Routine WaitDestroyPreloader(bool isArrival);
    RoutineHandle timerWeapons, timerSpecialCar, onWindowScedule;
};
