#pragma once
// A number with minus and plus buttons that selects an item or a level, and saves it immediately.
#include "engine/core/Component.h"
#include "profile/ShopItemTypes.h"
#include <vector>

class CarCustomization;
class ShopItemObj;
class Text;

namespace Boxhold
{
class UI_SwitcherBasic : public Component
{
public:
    int currentCar = -1, nowParamValue = 0;
    virtual void SetTargetCar(int indx) { currentCar = indx; }
    virtual void MoveParam(bool isIncrement) { nowParamValue += isIncrement ? 1 : -1; }

protected:
    void OnCreated() override;
    void UpdateVisual();
    bool IsShownFor(int indx); // hides the switcher and returns false if the player doesn't own the car
    // Moves nowParamValue up or down within 0 to count - 1, and skips items that the player doesn't own.
    void Step(bool isIncrement, int count, const std::vector<const ShopItemObj*>* items);
    void Changed(const CarCustomization* loadout);
    Ref<Text> valueText;
    bool isIncrementOnVisual = true; // shows the value plus 1
    bool isNeedToRespawnCar = true;
};

class UI_ParamSwitcher : public UI_SwitcherBasic // one number of the car's customization
{
public:
    static constexpr int maxParamVal = 4;
    void SetTargetCar(int indx) override;
    void MoveParam(bool isIncrement) override;

private:
    int paramIndex = 0; // index into CarCustomization::ToArray
};

class UI_ParamSwitcherDecal : public UI_SwitcherBasic
{
public:
    void SetTargetCar(int indx) override;
    void MoveParam(bool isIncrement) override;
};

class UI_ParamSwitcherWheel : public UI_SwitcherBasic // wheels, paint, or one of the three power-ups
{
public:
    void SetTargetCar(int indx) override;
    void MoveParam(bool isIncrement) override;

private:
    int* Equipped() const; // the profile's entry for this power-up type; null for other types
    ShopItemTypes itemType = ShopItemTypes::wheels;
    std::vector<const ShopItemObj*> array; // in shop order
};
}
