#pragma once
// The screens of the older garage: lists of items to try on, buy and equip, countdowns, and the windows that are due.
// ShopGUIControllerGamma handles the navigation between screens.
#include "engine/storage/DateTime.h"
#include "older/ShopGUIControllerBetta.h"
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
    virtual void StartUp();  // called each time the player enters
    void FinishDownloding(); // finds the animator

    // --- selection
    ShopItemTypes currentCategory = ShopItemTypes::error;
    ShopItemTypes airGUIfirstItem = ShopItemTypes::error; // type of the first button beside the car, or error
    int lastSelected = -1;                                // index in the catalogue, or -1
    int isCarUpgradeMode = -1; // 0 speed, 1 acceleration, 2 durability, 3 handling; -1: not upgrading
    const ShopItemObj* SelectedItem() const;

    // --- item strip
    std::vector<Ref<ShopGUI_Item>> shopItems;
    virtual void SelectShopItemCategory(ShopItemTypes type);
    Items PrepareArray(Items items); // sorts the items for the shop, clears the strip and selects the equipped item
    void ShowShopItems(Items items) { ShowShopItemsAtContent(PrepareArray(std::move(items))); }
    virtual void ShowShopItemsAtContent(const Items& items); // in rows of three; ShopGUIControllerGamma uses one row
    void ClearContent();
    void ShopItemClicked(int index, ShopItemTypes type);
    int ItemPosByIndex(int index) const; // -1 if not found
    void ShopScrollerClick(int place);
    void UpgradePowerUp() { ShopScrollerClick(ItemPosByIndex(lastSelected)); } // selects the same item again
    void SetShopScroller();

    // --- selected item
    virtual void SetCurrentShopItem(const ShopItemObj* now, const ShopItemObj* was); // shows it in the right panel
    void SetPerk(const ShopItemObj* item);
    Routine UpdateTextSize();
    void RevertCustomization(); // removes items that were only tried on
    void ShakeCar();

    // --- buying and equipping
    void BuyForFixedCost(const FullCost& price); // asks for confirmation first
    void UseSelected();
    void UpdateAirGUI(); // refreshes the buttons beside the car
    virtual void CarUpgradeByCategory(int param);
    virtual void MainMenuUpgrade() = 0;

    // --- screens
    void OpenShop();
    // The 3D view fills the screen, or two thirds of it. Without cameraAnimator, which no scene sets, nothing changes.
    void CameraFull() { SetCameraFull(true); }
    void Camera066() { SetCameraFull(false); }
    void SetMainAnimatorState(int state);
    void GoToMainMenu();
    void ShowMissionWindow();
    void ShowTimeLimitedWindow();

    // --- new player
    void InitAfterCreate();   // asks for the player's name; not called anywhere
    void StartZeroProgress(); // starts the driving tutorial with an empty profile, unless it is completed
    Routine WaitCloseNamePanel();
    static void RefreshKesh();
    static void RefreshGame(); // restarts from the logo screen

    // --- timers
    Inventory::PowerUp* waitThisWeapon() const; // the weapon whose upgrade ends next, or null
    bool CheckWeapons();          // completes weapon upgrades that are due; returns true if there were any
    void CheckTimer();            // starts the countdown of the weapon upgrade that ends next
    TimeSpan specialCarTimer = 0; // time left to buy the car from the test drive
    void EndOffer();

    // --- due windows, one at a time
    void CheckWindows(bool isArrival = false); // isArrival: the player has just entered; allows promotional windows
    virtual bool OneOfTheWindowsOpen() const;
    bool CheckRate();
    bool CheckBonusCar(); // picks a car for a test drive, and resets the number of lost races; not called anywhere

    // --- its windows, created on first use
    UI_ConfirmWindow& confirmWindow();
    UI_WeaponsUpgrade& weaponsUpgrade();
    UI_BoxholdTopPanel& topPanel();
    RightPanelMod& panelMod();
    SpecialMenu& specialMenu();

    Ref<UI_ShopItemScroller> shopScroller;
    Ref<Object> specialCarButton;      // opens the offer for the car from the test drive
    Ref<Object> specialOfferBanner;    // beside a discounted car
    std::vector<int> lastOpenCategori; // menu states from which the shop was opened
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
    Ref<Object> myTuttoro; // tutorial; not set in any scene

    void AddTile(const ShopItemObj& item, Vector2 place, bool isSeen = true);

private:
    Routine HidePreloader(); // hides the loading screen once the layout is done
    void SetCameraFull(bool isFull);
    Ref<Animator> cameraAnimator; // not set in any scene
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
