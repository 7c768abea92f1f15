#pragma once
// What the catalogue holds: one definition for each thing that a player can own, mount or upgrade. Definitions are made
// once and never go, so a plain pointer to one stays good, and the same pointer means the same item.
#include "engine/core/Ref.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Maths.h"
#include "profile/Inventory.h"
#include "profile/Perk.h"
#include "profile/ShopItemTypes.h"
#include <string>
#include <vector>

class Object;
class ShopCar;
struct PowerUpProfile;

class ShopItemObj
{
public:
    std::string itemName = "Shop Item";         // key in the sheet "gears"
    std::string shopIconRes, shopIconSecondRes; // pictures are named; the interface makes them when they are drawn
    std::string description;
    int index = -1; // place in the list of its kind; a decal's among its car's
    bool enabled = true;
    int showInShopIndex = 9999; // shop order, ascending
    std::vector<Perk> perks;
    ShopItemTypes type = ShopItemTypes::error;
    Rarity m_rarity = Rarity::common;
    int m_league = 1;
    ShopCar* parentCar = nullptr; // of a decal
    WrittenAt written;

    ShopItemObj() = default;
    ShopItemObj(ShopItemObj&&) = default; // only while the catalogue is filled or edited
    ShopItemObj& operator=(ShopItemObj&&) = default;
    virtual ~ShopItemObj() = default;

    Rarity rarity() const { return m_rarity; }
    int league() const { return m_league; }
    void SetLootValues(Rarity rarity, int league) { m_rarity = rarity, m_league = league; }
    Color rarityColor() const;
    const std::string& shopIcon() const { return shopIconRes; }
    const std::string& shopIconSecond() const { return shopIconSecondRes.empty() ? shopIconRes : shopIconSecondRes; }
    std::string itemNameTranslated() const;
    std::string ModelName() const { return itemName.substr(itemName.starts_with("ID_") ? 3 : 0); } // of its shape
    virtual std::string BuyConfirmText() const { return {}; }                                      // a text key

    // --- the player's side of it
    bool IsOwned() const;
    virtual bool IsUsed() const;
    bool isUsed() const { return IsUsed(); }
    virtual bool IsAwaible() const { return true; }
    bool IsAlert() const; // shows the new-item mark
    virtual int GetLevelRequire() const { return m_league; }
    int lvlRequireForShop() const { return GetLevelRequire(); }
    virtual Inventory::InventoryItem* GetSaveItem() const; // none when the player has none
    int GetLevel() const;
    int GetPartsCount() const;

    // --- upgrades, paid in parts and gold
    virtual int GetMaxLevel() const;
    bool IsMaxLevel() const { return GetLevel() >= GetMaxLevel(); }
    int NeedUpgradePartsCount() const;
    int NeedUpgradeCost() const; // gold
    bool IsPartsEnothToUpgrade() const { return GetPartsCount() >= NeedUpgradePartsCount(); }
    bool IsGoldEnothToUpgrade() const;
    bool IsCanUpgrade() const; // gold is not asked for
    bool Upgrade();            // takes what gold there is: ask IsGoldEnothToUpgrade first

    // Gives parts, and the item with them when it is not owned. Saves nothing.
    void AddCards(int count);

protected:
    virtual void Recive() {} // the item itself, when it is not owned
};

enum class CarParam
{
    Speed,
    Acceleration,
    Handling
};

class ShopModelObj : public ShopItemObj
{
public:
    std::string cachedItemRes;        // the template of its model; empty: the one named as its shape
    const Object* cachedItem() const; // none, with a line in the log, when there is no such template
};

class ShopDecal : public ShopItemObj
{
public:
    int _buyCost = 100; // gold
    Color color;

    int buyCostCoins() const { return _buyCost; }
    int GetMaxLevel() const override { return 0; }
    std::string BuyConfirmText() const override { return "ID_Popup_Buy_Decal"; }
    bool IsUsed() const override;
    Inventory::InventoryItem* GetSaveItem() const override;

protected:
    void Recive() override;
};

class ShopCar : public ShopModelObj
{
public:
    bool boldWheel = false;
    float upgradeCostMultipler = 1; // of the balance tables
    std::string carNameSpriteRes;
    int defaultColor = 0;
    float inShopScale = 1;
    Curve speedCurve = Curve::Linear(0, 0, 1, 1), accelerationCurve = speedCurve,
          handlingCurve = speedCurve; // over power
    std::vector<ShopDecal> decals;

    const std::string& carNameSprite() const { return carNameSpriteRes; }
    float Power(int level) const;
    float GetCarParamValue(CarParam param, int level) const;
    bool IsFullUpgrade() const;
    int GetLevelRequire() const override;
    std::string BuyConfirmText() const override { return "ID_Popup_Buy_Car"; }

protected:
    void Recive() override;
};

class ShopGear : public ShopModelObj
{
public:
    float GetDamage(int level) const; // ram damage
    float GetArmor(int level) const;
    float GetDamageForPlayer(int levelShift) const; // at the player's level; level 0 when not owned
    float GetArmorForPlayer(int levelShift) const;
    bool IsAwaible() const override;
    std::string BuyConfirmText() const override { return "ID_Popup_Buy_Gear"; }

protected:
    void Recive() override;
};

class ShopWheel : public ShopItemObj
{
public:
    // Meshes for bold or thin tyres, in high or low quality; empty: the one named as its shape.
    std::string wheel_B_HQ, wheel_B_LQ, wheel_T_HQ, wheel_T_LQ;

    std::string GetMesh(bool isBold, bool isHQ) const;
    float Armor(int level) const;
    std::string BuyConfirmText() const override { return "ID_Popup_Buy_Wheel"; }

protected:
    void Recive() override;
};

class ShopColor : public ShopItemObj
{
public:
    Color color;
    int GetMaxLevel() const override { return 0; }
    std::string BuyConfirmText() const override { return "ID_Popup_Buy_Color"; }
};

enum class PowerUpType // a driver's three slots
{
    Fire,
    Drop,
    Buff
};

class ShopPowerUp : public ShopItemObj
{
public:
    enum class ThirdPowerUpParameter // what the ability value means
    {
        damage,
        ability,
        lifetime // seconds
    };
    ThirdPowerUpParameter thirdParameterType = ThirdPowerUpParameter::damage;
    PowerUpType typePU = PowerUpType::Fire;
    bool left = false;      // the side to which a shove goes
    Vector2 ability{0, 0};  // at power 0 and 1; of damage only x counts, the share of a car's durability
    Vector2 cooldown{0, 0}; // seconds, and what levels 1, 4 and 8 change; without ability, all
    int countOnStart = 1;   // charges
    std::string shopItemColoredSprite;

    virtual float GetAbility(int level) const;
    virtual float GetCooldown(int level) const;
    virtual int GetCount(int level) const;
    PowerUpProfile ProfileAtLevel(int level) const;
    int maxLevel() const;
    bool IsFullUpgrade() const;
    std::string BuyConfirmText() const override { return "ID_Popup_Buy_Weapon"; }

protected:
    void Recive() override;
};

struct PowerUpProfile // a power-up at one level
{
    float ability = 0;
    float cooldown = 0; // seconds
    int count = 0;      // charges
};
