#pragma once
// A number between minus and plus that changes one thing on the car that is shown, and saves it at once.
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
    bool IsShownFor(int indx); // hides itself on cars that the player does not have
    void Step(bool isIncrement, int count, const std::vector<const ShopItemObj*>* items); // over what he does not have
    void Changed(const CarCustomization* loadout);
    Ref<Text> valueText;
    bool isIncrementOnVisual = true; // counted from 1
    bool isNeedToRespawnCar = true;
};

class UI_ParamSwitcher : public UI_SwitcherBasic // one number of the loadout
{
public:
    static constexpr int maxParamVal = 4;
    void SetTargetCar(int indx) override;
    void MoveParam(bool isIncrement) override;

private:
    int paramIndex = 0; // its place in CarCustomization::ToArray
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
    int* Equipped() const; // of a power-up
    ShopItemTypes itemType = ShopItemTypes::wheels;
    std::vector<const ShopItemObj*> array; // in shop order
};
}
