#include "garage/spare/CategoryAlerts.h"

#include "garage/GarageItems.h"
#include "garage/older/Gui.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

void CategoryAlerts::OnEnabled()
{
    Boxhold::DromvexShopController::onSelectObject.Add(this, [this](const ShopItemObj*) { checkAlert(); });
    checkAlert();
}

void CategoryAlerts::OnDisabled()
{
    Boxhold::DromvexShopController::onSelectObject.RemoveAll(this);
}

bool CategoryAlerts::checkCategories(const std::vector<const ShopItemObj*>& mass)
{
    return std::ranges::any_of(mass, [level = PlayerScript::playerLevel()](const ShopItemObj* item)
                               { return item->enabled && item->lvlRequireForShop() <= level; });
}

void CategoryAlerts::checkAlert()
{
    using Types = ShopItemTypes;
    const auto has = [](Types type) { return checkCategories(GarageItems::ListOf(type)); };
    const bool isDecorOpen = Gui() && Gui()->airGUIfirstItem == Types::decal;
    const bool decals = has(Types::decal), colors = has(Types::color), wheels = has(Types::wheels),
               fire = has(Types::powerUpFire), drop = has(Types::powerUpDrop), buff = has(Types::powerUpBuff);
    const bool shown[] = {isDecorOpen && (colors || decals || wheels),
                          fire || drop,
                          has(Types::car),
                          isDecorOpen && decals,
                          isDecorOpen && colors,
                          isDecorOpen && wheels,
                          fire,
                          buff,
                          drop,
                          decals || wheels};
    for (std::size_t i = 0; i < std::min(AlertCategories.size(), std::size(shown)); ++i)
        AlertCategories[i]->SetActive(shown[i]);
}

DESCRIBE(CategoryAlerts, Component, AlertCategories);
