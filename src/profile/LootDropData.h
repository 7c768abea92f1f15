#pragma once
// What a card can hold, and how it reaches the player: Recive is the only way from boxes, black market and junk yard
// into the profile. Drops are shared by many cards, or made for one opening.
#include "engine/maths/Maths.h"
#include "profile/Booster.h"
#include "profile/LootType.h"
#include "profile/ShopItemObj.h"
#include <memory>

class LootDropData
{
public:
    std::string assetName; // for the log and saved settings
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

class LootDropDataShopItem : public LootDropData // parts of an item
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
    void SetLootParams(Rarity rarity, int league) override; // of the item itself
    std::string GetSprite() const override;

    int hasCount() const;  // parts held
    int needCount() const; // for the next level; 0 at the highest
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
    int count = 1000, addRandCount = 200; // at least, and up to so many more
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
    void Recive(int count) override; // one, whatever the count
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
    void Recive(int count) override; // the whole pack, whatever the count
    std::string GetName() const override;
};

class LootDropDataBox : public LootDropData
{
public:
    LootType GetLootType() const override { return LootType::box; }
    void Recive(int count) override;
    std::string GetName() const override;
};

class LootDropDataFake : public LootDropData // looks like an item and turns into money when it is shown
{
public:
    LootDropDataShopItem* faceItem() const; // chosen once; none when no box holds items
    std::shared_ptr<LootDropDataMoney> moneyItem() const;
    std::string GetName() const override;

private:
    mutable LootDropDataShopItem* _faceItem = nullptr;
    mutable std::shared_ptr<LootDropDataMoney> _moneyItem;
};

// A drawn card.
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
    std::string GetName() const; // with the amount of money
    void AddParts(int count) { m_count += count; }
    void SetParts(int count) { m_count = count; }

    void Recive();                                           // grants it
    bool isNew() const { return _isNew; }                    // the item itself came with it
    const LootCard* inside() const { return _inside.get(); } // the money that a placeholder has turned into

private:
    std::shared_ptr<LootDropData> baseItem;
    int m_count = 1;
    bool _isNew = false;
    std::shared_ptr<LootCard> _inside;
};

struct PossibleCard // a place in a box
{
    Rarity minCardQuality = Rarity::common;
    int minCount = 1;
};

struct LootMask // which types may come
{
    std::vector<bool> mask;
    bool Is(LootType type) const { return std::size_t(type) < mask.size() && mask[std::size_t(type)]; }
    bool IsPass(const LootDropData& drop) const { return Is(drop.GetLootType()); }
    bool IsCraftable() const;
};
