#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Camera;
class ShopItemObj;

// Moves a car to GoToPos, fixes it there and removes itself.
class CarShopAnim : public Component
{
public:
    Vector3 GoToPos{0, 0, 0};

private:
    void OnFrame() override;
};

class LookAtObjectShop : public Component
{
    void OnFrame() override;
    Ref<Object> target;
};

// Shows `target` while a power-up is selected or, without isShowOnPowerUp, while no power-up is selected.
class UI_ShowOnWeapon : public Component
{
public:
    void Check(const ShopItemObj* item);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    bool isShowOnPowerUp = true;
    Ref<Object> target;
};

// Moves a row sideways to follow a point in the world.
class SelectCategoryRootScroller : public Component
{
    void OnFrame() override;
    Ref<Camera> targetCamera;
    Ref<Object> screenSizeRectTransform, lookPos;
};
