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
    Ref<Shape> back; // red if the player can't pay
};

// Has a button for each action on an item, and shows the one that applies. The rules depend on the item type.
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
    void SetShownButtn(const Object* btnToShow); // null hides them all
    void SetPrice(int price);                    // coins

private:
    void SetImproved(const ShopItemObj& item, bool isInUse, bool isFull);
    Ref<Object> topRate, topLocked;
    Ref<Object> buyBtn, useBtn, recolorBtn, craftBtn, upgradeBtn, onUseBtn, lockedBtn, moreLoot, lockedByLvl;
    std::vector<PriceButton> priceButtns;
};
}
