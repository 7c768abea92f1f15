#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemTypes.h"

class ShopItemObj;

// Marks each button of the older garage behind which there is something that the player's level allows.
class CategoryAlerts : public Component
{
public:
    void checkAlert();
    static bool checkCategories(const std::vector<const ShopItemObj*>& mass); // whether one of them is allowed

private:
    void OnEnabled() override;
    void OnDisabled() override;
    // decor, weapons, cars; of the open decor decals, paint, wheels; fire, buff, drop; and decals or wheels at any time
    std::vector<Ref<Object>> AlertCategories;
};
