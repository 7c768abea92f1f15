#pragma once
// Panels that each show something about an item: the item of the item window or the one selected in the garage.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemObj.h"

class Image;
class Shape;
class Text;

namespace BoxholdUI
{
class ItemParamLineShower : public Component
{
protected:
    void OnCreated() override; // subscribes even while hidden, because the panel has to show itself again
    virtual bool IsNeedToShow(const ShopItemObj& item) const;
    virtual void CheckState(const ShopItemObj& item);

private:
    // Item types for which the panel is shown.
    bool gear = false, car = false, decal = false, color = false, wheels = false, powerUp = false;
};

// --- rows of the item window
// Each shows the stats of an item, and what the next level adds once there are enough parts for it.
class ItemLineShower : public ItemParamLineShower
{
protected:
    void Show(Text& text, Shape& back, const std::string& value, const std::string& gain) const;

private:
    Color backColorNorm = Color::Hex(0x2A3247), backColorAdd = Color::Hex(0x1E5C3A);
};

class UI_ShopItemInfoCars : public ItemLineShower
{
    void CheckState(const ShopItemObj& item) override;
    Ref<Text> speedText, accelerationText, handlingText;
    Ref<Shape> backSpeed, backAcceleration, backHandling;
};

class UI_ShopItemInfoGears : public ItemLineShower
{
    void CheckState(const ShopItemObj& item) override;
    Ref<Text> dmgText, durabText; // ramming damage; armour
    Ref<Shape> backDmg, backDurab;
};

class UI_ShopItemInfoWeapons : public ItemLineShower
{
    void CheckState(const ShopItemObj& item) override;
    Ref<Text> firstParamName;
    Ref<Image> powerUpParamIcon;
    std::string dmgSprt = "blast", pwrSprt = "nitro", timSprt = "clock";
    Ref<Text> powerText, countText, reloadText;
    Ref<Shape> backPower, backCount, backReload;
};

// --- panels that also follow the selection in the garage
class ShopItemParamShower : public ItemParamLineShower
{
protected:
    void OnCreated() override;
    void OnEnabled() override;
    virtual void SetTargetItem(const ShopItemObj& /*item*/) {}

private:
    void Follow(const ShopItemObj* item);
};

class PartsShower : public ShopItemParamShower
{
public:
    void ShowParticles() { fullStack->SetActive(true); }
    void HideParticles() { fullStack->SetActive(false); }

private:
    void OnCreated() override;
    bool IsNeedToShow(const ShopItemObj& item) const override;
    void SetTargetItem(const ShopItemObj& item) override;
    Ref<Image> filler;
    Ref<Text> countText;
    Ref<Object> fullStack; // highlight, once there are enough parts
    Color colorFull = Color::Hex(0x5BD66F), colorNotFull = Color::Hex(0x35C9E0);
};

class RewardXPforCraft : public ShopItemParamShower
{
    void SetTargetItem(const ShopItemObj& item) override;
    Ref<Text> descriptionText;
};

class UI_PerkDescription : public ShopItemParamShower
{
    bool IsNeedToShow(const ShopItemObj& item) const override;
    void SetTargetItem(const ShopItemObj& item) override;
    Ref<Text> descriptionText;
};

class PowerUpDescriptionText : public ShopItemParamShower
{
    void SetTargetItem(const ShopItemObj& item) override;
    Ref<Text> descriptionText;
    std::string sheet;
};

// --- a weapon's three stats, now and at its next level
struct PowerUpLine
{
    Ref<Image> iconSprite;
    Ref<Text> nowValue, willValue;
    void SetValues(const std::string& now, const std::string& will, bool isTime, const std::string& icon);
    static std::string AddSeconds(bool on);
    static const char* NameOf(ShopPowerUp::ThirdPowerUpParameter parameter); // text key
};

class PowerUpsStatUp : public Component
{
public:
    void SetVals(float value, bool isUp, bool isTime);

private:
    Ref<Shape> bg;
    Ref<Object> upArrow;
    Ref<Text> txtVal;
    Color enableCol = Color::Hex(0x1E5C3A), disableCol = Color::Hex(0x2A3247);
};

class PowerUpParamsShopwer : public ShopItemParamShower
{
    void OnEnabled() override;
    void OnDisabled() override;
    void SetTargetItem(const ShopItemObj& item) override;
    void SetCurrentLine(const PowerUpProfile& line, bool isTime);
    Ref<Object> headers, ups;
    Ref<Text> firstParamName, firstParNow, countNow, delayNow;
    Ref<PowerUpsStatUp> main, count, time;
    Ref<Image> mainParamIcon;
    std::string damage = "blast", lifetime = "clock", power = "nitro"; // icons
};
}
