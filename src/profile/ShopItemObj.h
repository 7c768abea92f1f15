#pragma once
// Item definitions of the catalogue: one for each item that a player can own, mount or upgrade. They exist until the
// game quits, so plain pointers to them stay valid and can be compared.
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
    std::string itemName = "Shop Item"; // text key in the sheet "gears"
    std::string shopIconRes, shopIconSecondRes;
    std::string description;
    int index = -1; // index in the list of its type; for decals, in ShopCar::decals
    bool enabled = true;
    int showInShopIndex = 9999; // sort key in the shop
    std::vector<Perk> perks;
    ShopItemTypes type = ShopItemTypes::error;
    Rarity m_rarity = Rarity::common;
    int m_league = 1;
    ShopCar* parentCar = nullptr; // decals only: the car they belong to
    WrittenAt written;

    ShopItemObj() = default;
    ShopItemObj(ShopItemObj&&) = default; // only used while the catalogue is loaded or edited
    ShopItemObj& operator=(ShopItemObj&&) = default;
    virtual ~ShopItemObj() = default;

    Rarity rarity() const { return m_rarity; }
    int league() const { return m_league; }
    void SetLootValues(Rarity rarity, int league) { m_rarity = rarity, m_league = league; }
    Color rarityColor() const;
    const std::string& shopIcon() const { return shopIconRes; }
    const std::string& shopIconSecond() const { return shopIconSecondRes.empty() ? shopIconRes : shopIconSecondRes; }
    std::string itemNameTranslated() const;
    std::string ModelName() const { return itemName.substr(itemName.starts_with("ID_") ? 3 : 0); }
    virtual std::string BuyConfirmText() const { return {}; } // text key

    // --- state in the player's profile
    bool IsOwned() const;
    virtual bool IsUsed() const;
    bool isUsed() const { return IsUsed(); }
    virtual bool IsAwaible() const { return true; }
    bool IsAlert() const; // the "new" badge is shown
    virtual int GetLevelRequire() const { return m_league; }
    int lvlRequireForShop() const { return GetLevelRequire(); }
    virtual Inventory::InventoryItem* GetSaveItem() const; // null if the profile doesn't contain the item
    int GetLevel() const;
    int GetPartsCount() const;

    // --- upgrades, paid with parts and gold
    virtual int GetMaxLevel() const;
    bool IsMaxLevel() const { return GetLevel() >= GetMaxLevel(); }
    int NeedUpgradePartsCount() const;
    int NeedUpgradeCost() const; // gold
    bool IsPartsEnothToUpgrade() const { return GetPartsCount() >= NeedUpgradePartsCount(); }
    bool IsGoldEnothToUpgrade() const;
    bool IsCanUpgrade() const; // ignores the gold price
    bool Upgrade();            // doesn't check the gold: call IsGoldEnothToUpgrade first

    // Adds parts, and unlocks the item if it isn't owned yet. Doesn't save the profile.
    void AddCards(int count);

protected:
    virtual void Recive() {} // unlocks the item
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
    std::string cachedItemRes;        // model template; if empty, ModelName() is used
    const Object* cachedItem() const; // logs a warning and returns null if the template is missing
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
    float upgradeCostMultipler = 1; // for the balancing tables
    std::string carNameSpriteRes;
    int defaultColor = 0;
    float inShopScale = 1;
    Curve speedCurve = Curve::Linear(0, 0, 1, 1), accelerationCurve = speedCurve,
          handlingCurve = speedCurve; // x: power, y: 0 to 1 of the stat's range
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
    // At the player's level of this gear + levelShift, or at level 0 if it isn't owned.
    float GetDamageForPlayer(int levelShift) const;
    float GetArmorForPlayer(int levelShift) const;
    bool IsAwaible() const override;
    std::string BuyConfirmText() const override { return "ID_Popup_Buy_Gear"; }

protected:
    void Recive() override;
};

class ShopWheel : public ShopItemObj
{
public:
    // Meshes for bold (B) or thin (T) tyres in high or low quality. If empty, ModelName() is used.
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

// The three power-up slots of a driver.
enum class PowerUpType
{
    Fire,
    Drop,
    Buff
};

class ShopPowerUp : public ShopItemObj
{
public:
    enum class ThirdPowerUpParameter // the meaning of the ability value
    {
        damage,
        ability,
        lifetime // seconds
    };
    ThirdPowerUpParameter thirdParameterType = ThirdPowerUpParameter::damage;
    PowerUpType typePU = PowerUpType::Fire;
    bool left = false; // the delivery truck's shove goes to the left
    // Values at power 0 and 1. For damage only x is used: the fraction of a car's durability.
    Vector2 ability{0, 0};
    // x: seconds at level 0, y: change at levels 1, 4 and 8, or at every level if `ability` is 0.
    Vector2 cooldown{0, 0};
    int countOnStart = 1; // charges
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

struct PowerUpProfile
{
    float ability = 0;
    float cooldown = 0; // seconds
    int count = 0;      // charges
};
