#pragma once
// The contents of a card from a loot box, the junkyard or the black market. One drop can be shared by many cards.
#include "engine/maths/Maths.h"
#include "profile/Booster.h"
#include "profile/LootType.h"
#include "profile/ShopItemObj.h"
#include <memory>

class LootDropData
{
public:
    std::string assetName; // for logs and saved settings
    virtual ~LootDropData() = default;
    virtual LootType GetLootType() const { return LootType::count; }
    virtual Rarity GetRarity() const { return Rarity::common; }
    virtual int GetLeague() const { return 1; }
    virtual int GetItemID() const { return 0; }
    virtual void Recive(int /*count*/) {}
    virtual std::string GetLootTypeName() const;
    virtual std::string GetName() const { return GetLootTypeName(); }
    virtual void SetLootParams(Rarity /*rarity*/, int /*league*/) {}
    virtual std::string GetSprite() const { return {}; }

    Rarity rarity() const { return GetRarity(); }
    LootType lootType() const { return GetLootType(); }
    int league() const { return GetLeague(); }
    int index() const { return GetItemID(); }
    Color GetRarityColor() const;
    static std::string GetRarityString(Rarity rarity);
};

// Parts of a shop item.
class LootDropDataShopItem : public LootDropData
{
public:
    explicit LootDropDataShopItem(ShopItemObj* target = nullptr);
    ShopItemObj* target() const { return _objectTarget; }
    bool isCanCraftOrUpgrade = false;

    LootType GetLootType() const override;
    Rarity GetRarity() const override;
    int GetLeague() const override;
    int GetItemID() const override;
    ShopItemTypes GetItemType() const;
    void Recive(int count) override;
    std::string GetLootTypeName() const override;
    std::string GetName() const override;
    void SetLootParams(Rarity rarity, int league) override; // changes the item itself
    std::string GetSprite() const override;

    int hasCount() const;  // parts owned
    int needCount() const; // parts for the next level; 0 at the maximum
    int SummOfAllParts() const;
    int UpgradesCount() const;
    int CountToUpgrade(int level) const;
    int MoneyForUpgrade(int level) const;
    void UpdaetAlert();

private:
    ShopItemObj* _objectTarget = nullptr;
};

class LootDropDataMoney : public LootDropData
{
public:
    int count = 1000, addRandCount = 200; // minimum, and the upper limit of a random extra
    void InitWithValues(int newCount, int deltha) { count = newCount, addRandCount = deltha; }
    int GenerateCount() const;
    bool isCry() const { return GetLootType() == LootType::cry; }
    LootType GetLootType() const override { return LootType::coins; }
    int GetItemID() const override { return isCry() ? -count : count; }
    void Recive(int count) override;
    std::string GetName() const override;
};

class LootDropDataBooster : public LootDropData
{
public:
    LootDropDataBooster() = default;
    explicit LootDropDataBooster(const Booster* booster) : _booster(booster) {}
    const Booster* booster() const { return _booster; }
    LootType GetLootType() const override { return LootType::booster; }
    void Recive(int count) override; // grants one; ignores the count
    std::string GetLootTypeName() const override;
    std::string GetName() const override { return GetLootTypeName(); }

private:
    const Booster* _booster = nullptr;
};

class LootDropDataBoosterPack : public LootDropData
{
public:
    Dictionary<BoosterType, int> boostersCount;
    void AddBooster(BoosterType type, int count) { boostersCount[type] += count; }
    int CountOfBooster(BoosterType type) const { return boostersCount.Get(type); }
    std::vector<const Booster*> GetListOfBoosters() const;
    LootType GetLootType() const override { return LootType::booster; }
    void Recive(int count) override; // grants the whole pack; ignores the count
    std::string GetName() const override;
};

class LootDropDataBox : public LootDropData
{
public:
    LootType GetLootType() const override { return LootType::box; }
    void Recive(int count) override;
    std::string GetName() const override;
};

// A fallback when no card is left to draw: shows a random item, but grants money.
class LootDropDataFake : public LootDropData
{
public:
    LootDropDataShopItem* faceItem() const; // chosen on first use; null if no item is available
    std::shared_ptr<LootDropDataMoney> moneyItem() const;
    std::string GetName() const override;

private:
    mutable LootDropDataShopItem* _faceItem = nullptr;
    mutable std::shared_ptr<LootDropDataMoney> _moneyItem;
};

// A drawn card: the drop and its amount.
class LootCard
{
public:
    static constexpr std::array rarityColors{"#AAAAAAFF", "#7777FFFF", "#FFFF77FF"};
    explicit LootCard(std::shared_ptr<LootDropData> drop);
    const std::shared_ptr<LootDropData>& data() const { return baseItem; }
    int count() const { return m_count; }
    Rarity rarity() const { return baseItem->GetRarity(); }
    LootType lootType() const { return baseItem->GetLootType(); }
    int lootID() const { return baseItem->GetItemID(); }
    std::string lootName() const { return baseItem->GetName(); }
    std::string GetName() const; // includes the amount if it is money
    void AddParts(int count) { m_count += count; }
    void SetParts(int count) { m_count = count; }

    void Recive();
    bool isNew() const { return _isNew; }                    // the card unlocked the item
    const LootCard* inside() const { return _inside.get(); } // money granted by a LootDropDataFake; null before Recive

private:
    std::shared_ptr<LootDropData> baseItem;
    int m_count = 1;
    bool _isNew = false;
    std::shared_ptr<LootCard> _inside;
};

// A card slot of a loot box.
struct PossibleCard
{
    Rarity minCardQuality = Rarity::common;
    int minCount = 1; // parts
};

struct LootMask
{
    std::vector<bool> mask;
    bool Is(LootType type) const { return std::size_t(type) < mask.size() && mask[std::size_t(type)]; }
    bool IsPass(const LootDropData& drop) const { return Is(drop.GetLootType()); }
    bool IsCraftable() const;
};
