#pragma once
#include "engine/core/Component.h"

class Image;
class ShopCar;
class ShopItemObj;
class Text;

namespace Boxhold
{
// Browses all enabled cars on the turntable, including those that the player doesn't own.
class UI_CarChanger : public Component
{
public:
    static inline Ref<UI_CarChanger> instance;
    const ShopCar* currentCar = nullptr;

    void MoveCar(bool isNext); // wraps around
    void SetCar();
    void SetCar(const ShopCar& newCar);
    static void SelectCar(const ShopCar& car);
    static void SilentSetCarStatic(const ShopCar& newCar); // shows the car, but doesn't select it as the item
    void SilentSetCar();
    void CheckCarChange(const ShopItemObj* obj);
    void UpdateBtns();
    void ReciveThisCar(); // adds one card of the shown car
    void UseCar();

private:
    void OnStarted() override;
    void ShowName();
    Ref<Text> carName, carRarity, carLevel;
    Ref<Image> rarityTag;
    Ref<Object> getButton, useButton; // not set in any scene
};
}
