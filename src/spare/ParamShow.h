#pragma once
// Numbers and diagrams that animate to the stats of the shown car or the selected item. Green numbers are higher than
// those of the player's car or the equipped item, red numbers are lower.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemTypes.h"
#include <string>

class Image;
class ShopGear;
class ShopItemObj;
class Text;

namespace Boxhold
{
class UI_ParamShowBasic : public Component
{
public:
    int currentCarIndx = 0;
    float curValue = 0, targetValue = 0;
    void SetTargetCar(int indx);

protected:
    virtual void UpdateTargetValue() {}
    virtual void SetVisualValue() {}

private:
    void OnCreated() override;
    void OnEnabled() override { Refresh(); }
    void Refresh();
    void OnSelectGear(const ShopItemObj* obj);
    Routine ChangeVal();
    RoutineHandle changeR;
};

enum class ShopNumberParam
{
    power,
    heath,
    speed,
    acceleration,
    handling,
    powerUpAbil,
    powerUpAmmo,
    powerUpReload
};

class UI_ParamShowNumeric : public UI_ParamShowBasic
{
public:
    ShopNumberParam param = ShopNumberParam::power;

protected:
    void UpdateTargetValue() override;
    void SetVisualValue() override;
    void Compare(float shown, float own);
    Color colorEqual, colorLess = Color::Hex(0xFF7272), colorMore = Color::Hex(0x5BD66F);
    Ref<Text> valueText;
    bool isTime = false; // seconds
    int digits = 0;
};

class UI_ParamShowNumericGears : public UI_ParamShowNumeric // damage if param is `power`, otherwise armour
{
    void UpdateTargetValue() override;
};

// The damage, power or duration of a power-up. Title and icon show which of the three it is.
class UI_ParamShowNumericPowerUpAbil : public UI_ParamShowNumeric
{
    void UpdateTargetValue() override;
    Ref<Text> titleText;
    Ref<Image> abilTypeIcon;
    std::string timeSp = "clock", dmgSp = "blast", abilSp = "nitro";
};

enum class ShopRadialParamMode // level whose power is shown
{
    current,
    next,
    max
};

class UI_ParamShowRadial : public UI_ParamShowBasic
{
    void UpdateTargetValue() override;
    void SetVisualValue() override;
    Ref<Image> diagram;
    ShopRadialParamMode paramMode = ShopRadialParamMode::current;
};
}

namespace BoxholdUI
{
// --- texts that follow the selection
class ItemParamText : public Component
{
protected:
    virtual void OnSelectItem(const ShopItemObj& item) = 0;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Follow(const ShopItemObj* item);
};

class ItemRateString : public ItemParamText // for example "Rocket+3"
{
public:
    static std::string Rating(int points);

private:
    void OnSelectItem(const ShopItemObj& item) override;
};

class GearsPowerShift : public ItemParamText // compares the selected gear with the mounted one
{
    static const ShopGear& GearOnCar(ShopItemTypes slot);
    void OnSelectItem(const ShopItemObj& item) override;
    void Show(Text& text, float now, float own) const;
    Ref<Text> arm, dmg; // armour, ramming damage
    Color redCol = Color::Hex(0xFF7272), greenCol = Color::Hex(0x5BD66F);
};

// Three bars on top of each other: current value, after the next upgrade, and maximum.
class ParamFiller : public Component
{
public:
    void SetVales(float now, float up, float max); // 0 to 1; animates for a second

private:
    Routine AnimateChange();
    Ref<Image> nowImg, upgradeImg, maxImg;
    Vector3 target{0, 0, 0}, was{0, 0, 0};
    RoutineHandle anim;
};
}
