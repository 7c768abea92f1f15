#pragma once
#include "engine/core/Component.h"

class ShopCar;
class ShopColor;
class ShopDecal;
class ShopGear;
class ShopItemObj;
class ShopPowerUp;
class ShopWheel;
class Shape;
class Text;

namespace BoxholdUI
{
struct PriceButton
{
    Ref<Text> text;
    Ref<Shape> back; // red for who can't pay
};

// Has a button for each thing that can be done with an item, and shows one of them. Each kind has rules of its own.
class ItemStatePanel : public Component
{
public:
    enum class HeaderState
    {
        rate,
        avaible,
        unavaible
    };
    void SetCar(const ShopCar& car);
    void SetWeapon(const ShopPowerUp& weapon);
    void SetGear(const ShopGear& gear);
    void SetWheels(const ShopWheel& wheels);
    void SetColor(const ShopColor& color);
    void SetDecal(const ShopDecal& decal);

    void HideAll();
    void SetHeader(HeaderState state);
    void SetShownButtn(const Object* btnToShow); // none hides them all
    void SetPrice(int price);                    // in coins

private:
    void SetImproved(const ShopItemObj& item, bool isInUse, bool isFull);
    Ref<Object> topRate, topLocked;
    Ref<Object> buyBtn, useBtn, recolorBtn, craftBtn, upgradeBtn, onUseBtn, lockedBtn, moreLoot, lockedByLvl;
    std::vector<PriceButton> priceButtns;
};
}
