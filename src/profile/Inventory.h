#pragma once
// All that the player owns. Lives in the profile, is saved with it, and is reached by PlayerScript::inventory().
#include "engine/core/Signal.h"
#include "engine/storage/DateTime.h"
#include "engine/storage/Dictionary.h"
#include "profile/CarCustomization.h"
#include "profile/LootBoxSave.h"
#include "profile/LootBoxUnopened.h"
#include "profile/ShopItemTypes.h"
#include <deque>
#include <memory>
#include <string>

class LootDropDataShopItem;
class ShopItemObj;
class ShopPowerUp;

class Inventory
{
public:
    class InventoryItem
    {
    public:
        int cardsCount = 0; // parts held
        ShopItemTypes itemType = ShopItemTypes::error;
        int index = 0;
        int level = 0; // reached with parts

        InventoryItem() = default;
        InventoryItem(ShopItemTypes itemType, int index) : itemType(itemType), index(index) {}
        virtual ~InventoryItem() = default;
        virtual std::string SaveToString() const; // frontGear~3~5
        virtual bool ItemFromString(std::string_view text);
        bool Is(ShopItemTypes type, int at) const { return itemType == type && index == at; }
    };

    class OwnedCar : public InventoryItem
    {
    public:
        CarCustomization customization;
        std::deque<InventoryItem> carPersonalItems; // its decals

        explicit OwnedCar(int index = 0) : InventoryItem(ShopItemTypes::car, index) {}
        const CarCustomization& GetCustomization() const { return customization; }
        void AddCarItem(const ShopItemObj& item);
        void AddCarItem(const InventoryItem& item); // once
        bool RemoveItem(const ShopItemObj& item);
        InventoryItem* GetCarPersonalItem(ShopItemTypes type, int index);
        bool IsHaveCarItem(ShopItemTypes type, int index) { return GetCarPersonalItem(type, index) != nullptr; }
        bool IsFullUpgrade() const;
        int UsedCustomizationByType(ShopItemTypes type) const; // the index in use on this car, -1 for other kinds
    };

    class PowerUp : public InventoryItem
    {
    public:
        int upgradeLevel = 0;     // what rounds use
        int lastCheckUpgrade = 0; // the level that the garage announced last
        // A timed upgrade ends at this file time; 0 when none runs.
        std::int64_t upgradeEndTime = 0, upgradeEndTimeGlobal = 0;
        bool isLocalUpgradeCompleteShowed = false;
        int KeyForPushNotification = 0;

        PowerUp() = default;
        PowerUp(ShopItemTypes itemType, int index) : InventoryItem(itemType, index) {}
        bool IsFullUpgrade() const;
        TimeSpan UpgradeTimeLeft() const; // 0 when none runs, or when it is due
        bool CheckUpgrade();              // ends a timed upgrade that is due
        void SkipUpgradeTime();
        std::string SaveToString() const override;
        bool ItemFromString(std::string_view text) override;
    };

    static constexpr int kStarsPerBox = 10, MostLootBoxes = 4;
    static constexpr const char *kFreeBox = "kFreeBox", *kFreeCry = "kFreeCry", *kFreeCoins = "kFreeCoins";

    static inline Signal<const ShopItemObj&> onAlertChanged; // its new-item mark may have changed
    static inline Signal<> onReciveLootBox;                  // the waiting boxes have changed

    // --- entries; what is not held reads as none, false or 0
    std::deque<InventoryItem> inventotyItems; // gears and wheels
    std::deque<PowerUp> powerUps;
    std::deque<OwnedCar> cars;                             // in the order in which they came
    InventoryItem* GetItem(ShopItemTypes type, int index); // a car or weapon may also come among the other items
    OwnedCar* GetCar(int carIndex);
    PowerUp* GetPowerUp(ShopItemTypes type, int index);
    InventoryItem* GetShopItemFromAnyPlace(ShopItemTypes type, int index);
    bool IsHaveCar(int carIndex); // and the catalogue offers it
    bool IsHaveGear(ShopItemTypes type, int index);
    static int FindDefaultDecalForCar(int /*carIndex*/) { return 0; }
    int GetNextItemLvl(const ShopItemObj& item);

    // --- parts
    int CraftPartsCount(const ShopItemObj& item);
    int CraftPartsCount(ShopItemTypes type, int index);
    bool ConsumeCraftPart(const ShopItemObj& item, int count); // saves
    void AddCraftPart(LootDropDataShopItem& drop, int count);
    void RecivePowerUp(const ShopPowerUp& powerUp);
    void ReciveGear(const ShopItemObj& item);
    void ReciveGear(ShopItemTypes type, int index);
    int GetRecivedCraftItemsCount(const LootDropDataShopItem& drop); // ever
    bool IsCanReciveLootBoxItems(const LootDropDataShopItem& drop);

    // --- new-item marks: an item that has just come, or that could be upgraded, and that the player has not looked at
    // since its last level, or since he has parts and gold for the next
    bool IsShowAlertForItem(const ShopItemObj& item);
    void AlertItemNew(const ShopItemObj& item);
    void ForgetAlerts();
    void AlertItemAdd(const ShopItemObj& item);
    void AlertItemRemove(const ShopItemObj& item);
    int GetAlertsForType(ShopItemTypes type);
    static int CompressAlertData(const ShopItemObj& item, int level); // kind, place, car and level in one number

    // --- won boxes, at most four
    std::deque<std::shared_ptr<LootBoxUnopened>> unopenedLootBoxes;
    LootBoxSave& lootBoxSaves() { return _lootBoxSaves; } // what the player has drawn so far
    int boxesCount() const { return int(unopenedLootBoxes.size()); }
    bool isCanAddLootBox() const { return boxesCount() < MostLootBoxes; }
    bool IsHaveBoxes() const { return !unopenedLootBoxes.empty(); }
    bool AddLootBox(int boxType = 0); // false when four wait; saves
    int lastRecivedLootBox() const { return _lastRecivedLB; }
    bool IsAnyLootBoxInOpening() const;
    std::shared_ptr<LootBoxUnopened> GetBox(int index) const;
    void RemoveLootBox(int index);
    bool ConsumeLootBox(const LootBoxUnopened& box); // saves
    bool ConsumeLootBox(int index);

    // --- contract stars, ten for a box
    int starsForLootBox() const;
    int CheckedStarsCount() const { return starsForLootBox(); }
    bool IsStarCountReciveLootBox();

    // --- free things of the shop, by the keys above
    DateTime GetLastReciveTime(const std::string& key) const;
    TimeSpan GetTimeForClaimFree(const std::string& key, int delaySeconds) const; // 0 or less: now
    void ClaimTimeItemComplete(const std::string& key);                           // saves

    void ResetSave();
    void Validate(); // sets aside what the catalogue does not know

    std::string SaveToString() const;
    void LoadFromString(std::string_view text);

private:
    Dictionary<ShopItemTypes, Dictionary<int, int>> alertSystem; // the level at which the player last saw each item
    LootBoxSave _lootBoxSaves;
    int _lastRecivedLB = 0;
    int starsForLootBoxChecked = 0; // turned into boxes already
    int recivedBoxedCount = 0;      // since the lesson about boxes
    Dictionary<std::string, std::int64_t> lastReciveTime;

    // Of a newer game, until the player is back in it.
    std::deque<InventoryItem> unknownItems;
    std::deque<PowerUp> unknownPowerUps;
    std::deque<OwnedCar> unknownCars;
};
