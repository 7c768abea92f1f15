#include "garage/GarageWeapons.h"

#include "garage/DromvexShopController.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

using namespace Boxhold;

void GarageWeapons::OnEnabled()
{
    instance = this;
    DromvexShopController::onSelectObject.Add(this, &GarageWeapons::CheckState);
    SetDefault();
}

void GarageWeapons::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
    instance = nullptr;
}

void GarageWeapons::SetDefault()
{
    const PlayerScriptData& data = PlayerScript::playerScript().data;
    const std::pair<ShopItemTypes, int> inUse[] = {{ShopItemTypes::powerUpFire, data.weaponSkill},
                                                   {ShopItemTypes::powerUpDrop, data.dropSkill},
                                                   {ShopItemTypes::powerUpBuff, data.supportSkill}};
    for (const auto& [type, index] : inUse)
        if (const ShopItemObj* item = Library::instance().GetShopItemOfTypeByIndex(type, index))
            CheckStateWithLayer(item, kEquippedLayer);
}

void GarageWeapons::CheckStateWithLayer(const ShopItemObj* obj, int layer)
{
    if (!dynamic_cast<const ShopPowerUp*>(obj))
        return SetDefault();
    for (const WeaponModelHolder& weapon : weapons)
    {
        if (weapon.itemType == obj->type)
            weapon.model->SetActive(weapon.itemIndex == obj->index);
        weapon.model->SetLayerOfTree(layer);
    }
}

void GarageWeapons::switchMeshPowerUp(int typePW, int lastSelect)
{
    const std::vector<Ref<Object>>* const lists[] = {&DropPW, &BuffPW, &FirePW};
    if (typePW < 0 || typePW >= int(std::size(lists)) || lists[typePW]->empty())
        return;
    const std::vector<Ref<Object>>& models = *lists[typePW];
    for (const Ref<Object>& model : models)
        model->SetActive(false);
    models.at(std::size_t(GetIndex(typePW, lastSelect)))->SetActive(true);
}

int GarageWeapons::GetIndex(int typePW, int lastSelect) const
{
    constexpr ShopItemTypes types[] = {ShopItemTypes::powerUpDrop, ShopItemTypes::powerUpBuff,
                                       ShopItemTypes::powerUpFire};
    if (typePW < 0 || typePW >= int(std::size(types)))
        return 0;
    int place = 0;
    for (const ShopItemObj* item : Library::instance().GetShopItemsByType(types[typePW]))
    {
        if (item->index == lastSelect)
            return item->enabled ? place : 0;
        place += item->enabled;
    }
    return 0;
}

DESCRIBE_RECORD(WeaponModelHolder, itemType, itemIndex, model);
DESCRIBE(GarageWeapons, Component, weapons, FirePW, BuffPW, DropPW);
