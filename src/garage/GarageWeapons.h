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

// The power-ups beside the car: those in use, or the one that is looked at.
class GarageWeapons : public Component
{
public:
    static inline Ref<GarageWeapons> instance; // while it is shown
    static constexpr int kEquippedLayer = 22;
    std::vector<WeaponModelHolder> weapons;
    std::vector<Ref<Object>> FirePW, BuffPW, DropPW; // one for each enabled power-up, in the order of the catalogue

    void SetDefault();
    void CheckState(const ShopItemObj* obj) { CheckStateWithLayer(obj, 0); }
    void CheckStateWithLayer(const ShopItemObj* obj, int layer);
    void switchMeshPowerUp(int typePW, int lastSelect); // 2 fire, 1 buff, 0 drop
    int GetIndex(int typePW, int lastSelect) const;     // among the enabled ones

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
}
