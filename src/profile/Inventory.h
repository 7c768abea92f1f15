#pragma once
// The player's items, their parts, and unopened loot boxes. Part of the profile; access it through
// PlayerScript::inventory().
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
        int cardsCount = 0; // parts owned
        ShopItemTypes itemType = ShopItemTypes::error;
        int index = 0;
        int level = 0; // upgrade level, paid with parts and gold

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
        std::deque<InventoryItem> carPersonalItems; // decals

        explicit OwnedCar(int index = 0) : InventoryItem(ShopItemTypes::car, index) {}
        const CarCustomization& GetCustomization() const { return customization; }
        void AddCarItem(const ShopItemObj& item);
        void AddCarItem(const InventoryItem& item); // ignores duplicates
        bool RemoveItem(const ShopItemObj& item);
        InventoryItem* GetCarPersonalItem(ShopItemTypes type, int index);
        bool IsHaveCarItem(ShopItemTypes type, int index) { return GetCarPersonalItem(type, index) != nullptr; }
        bool IsFullUpgrade() const;
        int UsedCustomizationByType(ShopItemTypes type) const; // item index, -1 for types without a slot
    };

    class PowerUp : public InventoryItem
    {
    public:
        int upgradeLevel = 0;     // the level that applies in rounds
        int lastCheckUpgrade = 0; // the last level announced in the older garage
        // File time at which a timed upgrade ends; 0 if none is running. Nothing in the game starts one.
        std::int64_t upgradeEndTime = 0, upgradeEndTimeGlobal = 0;
        bool isLocalUpgradeCompleteShowed = false;
        int KeyForPushNotification = 0;

        PowerUp() = default;
        PowerUp(ShopItemTypes itemType, int index) : InventoryItem(itemType, index) {}
        bool IsFullUpgrade() const;
        TimeSpan UpgradeTimeLeft() const; // 0 if none is running or it is due
        bool CheckUpgrade();              // completes a timed upgrade that is due
        void SkipUpgradeTime();
        std::string SaveToString() const override;
        bool ItemFromString(std::string_view text) override;
    };

    static constexpr int kStarsPerBox = 10, MostLootBoxes = 4;
    static constexpr const char *kFreeBox = "kFreeBox", *kFreeCry = "kFreeCry", *kFreeCoins = "kFreeCoins";

    static inline Signal<const ShopItemObj&> onAlertChanged; // the item's "new" badge may have changed
    static inline Signal<> onReciveLootBox;                  // the list of unopened boxes has changed

    // --- owned items; for items that the player doesn't own, look-ups return null, false or 0
    std::deque<InventoryItem> inventotyItems; // gears and wheels
    std::deque<PowerUp> powerUps;
    std::deque<OwnedCar> cars; // in the order they were obtained
    // Also finds cars and weapons stored in inventotyItems.
    InventoryItem* GetItem(ShopItemTypes type, int index);
    OwnedCar* GetCar(int carIndex);
    PowerUp* GetPowerUp(ShopItemTypes type, int index);
    InventoryItem* GetShopItemFromAnyPlace(ShopItemTypes type, int index);
    bool IsHaveCar(int carIndex); // false for cars that the catalogue has disabled
    bool IsHaveGear(ShopItemTypes type, int index);
    static int FindDefaultDecalForCar(int /*carIndex*/) { return 0; }
    int GetNextItemLvl(const ShopItemObj& item);

    // --- parts, which unlock and upgrade items
    int CraftPartsCount(const ShopItemObj& item);
    int CraftPartsCount(ShopItemTypes type, int index);
    bool ConsumeCraftPart(const ShopItemObj& item, int count); // saves the profile
    void AddCraftPart(LootDropDataShopItem& drop, int count);
    void RecivePowerUp(const ShopPowerUp& powerUp);
    void ReciveGear(const ShopItemObj& item);
    void ReciveGear(ShopItemTypes type, int index);
    // Returns the parts owned plus those spent on upgrades, except for the last upgrade.
    int GetRecivedCraftItemsCount(const LootDropDataShopItem& drop);
    bool IsCanReciveLootBoxItems(const LootDropDataShopItem& drop);

    // --- "new" badges: shown on items that were just received or can be upgraded. Looking at an item hides its badge
    // until the item's next level. If the player couldn't afford an upgrade, the badge returns as soon as they can.
    bool IsShowAlertForItem(const ShopItemObj& item);
    void AlertItemNew(const ShopItemObj& item);
    void ForgetAlerts();
    void AlertItemAdd(const ShopItemObj& item);
    void AlertItemRemove(const ShopItemObj& item);
    int GetAlertsForType(ShopItemTypes type);
    // Packs the item's type, index and car and the level into one number.
    static int CompressAlertData(const ShopItemObj& item, int level);

    // --- unopened loot boxes, at most MostLootBoxes
    std::deque<std::shared_ptr<LootBoxUnopened>> unopenedLootBoxes;
    LootBoxSave& lootBoxSaves() { return _lootBoxSaves; }
    int boxesCount() const { return int(unopenedLootBoxes.size()); }
    bool isCanAddLootBox() const { return boxesCount() < MostLootBoxes; }
    bool IsHaveBoxes() const { return !unopenedLootBoxes.empty(); }
    bool AddLootBox(int boxType = 0); // false if all slots are full; saves the profile
    int lastRecivedLootBox() const { return _lastRecivedLB; }
    bool IsAnyLootBoxInOpening() const;
    std::shared_ptr<LootBoxUnopened> GetBox(int index) const;
    void RemoveLootBox(int index);
    bool ConsumeLootBox(const LootBoxUnopened& box); // saves the profile
    bool ConsumeLootBox(int index);

    // --- every kStarsPerBox contract stars earn a loot box
    int starsForLootBox() const;
    int CheckedStarsCount() const { return starsForLootBox(); }
    bool IsStarCountReciveLootBox();

    // --- free items in the shop, by the keys above
    DateTime GetLastReciveTime(const std::string& key) const;
    TimeSpan GetTimeForClaimFree(const std::string& key, int delaySeconds) const; // 0 or less if available now
    void ClaimTimeItemComplete(const std::string& key);                           // saves the profile

    void ResetSave();
    void Validate(); // moves items that the catalogue doesn't know to the unknown lists

    std::string SaveToString() const;
    void LoadFromString(std::string_view text);

private:
    // By type and index: the item's level when the player last looked at it, or a negative special value.
    Dictionary<ShopItemTypes, Dictionary<int, int>> alertSystem;
    LootBoxSave _lootBoxSaves;
    int _lastRecivedLB = 0;
    int starsForLootBoxChecked = 0; // stars already exchanged for boxes
    int recivedBoxedCount = 0;      // boxes received since the loot box tutorial
    Dictionary<std::string, std::int64_t> lastReciveTime;

    // Items that the catalogue doesn't know, for example from a newer version of the game. They are kept for when the
    // player returns to that version.
    std::deque<InventoryItem> unknownItems;
    std::deque<PowerUp> unknownPowerUps;
    std::deque<OwnedCar> unknownCars;
};
