#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemTypes.h"

class ShopItemObj;

namespace Boxhold
{
struct WeaponModelHolder
{
    ShopItemTypes itemType = ShopItemTypes::powerUpFire;
    int itemIndex = 0;
    Ref<Object> model;
};

// Shows models of the equipped mine and support item beside the car. A selected one replaces the equipped one of its
// type. The gun is on the car itself.
class GarageWeapons : public Component
{
public:
    static inline Ref<GarageWeapons> instance; // null while disabled
    static constexpr int kEquippedLayer = 22;
    std::vector<WeaponModelHolder> weapons;
    // One model per enabled power-up, in catalogue order. Not set in any scene.
    std::vector<Ref<Object>> FirePW, BuffPW, DropPW;

    void SetDefault();
    void CheckState(const ShopItemObj* obj) { CheckStateWithLayer(obj, 0); }
    void CheckStateWithLayer(const ShopItemObj* obj, int layer);
    // typePW: 0 drop, 1 buff, 2 fire. Not called anywhere.
    void switchMeshPowerUp(int typePW, int lastSelect);
    int GetIndex(int typePW, int lastSelect) const; // index among the enabled power-ups of that type

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
}
