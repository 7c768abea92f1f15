#include "spare/BlueprintInventory.h"

#include "engine/core/Describe.h"

bool SparesHolder::HasBlueprint(int id) const
{
    return std::find(blueprints.begin(), blueprints.end(), id) != blueprints.end();
}

void SparesHolder::ReciveBlueprint(int id)
{
    if (!HasBlueprint(id))
        blueprints.push_back(id);
}

void SparesHolder::ConsumeSpares(int id, int count)
{
    int* held = spares.Find(id);
    if (!held || *held < count)
        LogError("Spares not found");
    if (held)
        *held = std::max(0, *held - count);
}

SparesHolder* BlueprintInventory::HolderByType(ShopItemTypes type)
{
    if (IsPowerUp(type))
        return &weapons;
    switch (type)
    {
    case ShopItemTypes::car:
        return &cars;
    case ShopItemTypes::decal:
        return &decals;
    case ShopItemTypes::wheels:
        return &wheels;
    default:
        return nullptr;
    }
}

SparesHolder* BlueprintInventory::Find(ShopItemTypes type, int& id, int carID)
{
    SparesHolder* holder = HolderByType(type);
    if (!holder)
        LogError("Unsuported Spares Type ", Describing::enumNames<ShopItemTypes>[std::size_t(type)]);
    if (type != ShopItemTypes::decal)
        return holder;
    if (carID == -1)
    {
        LogError("Need to Set carID on decal actions!");
        return nullptr;
    }
    id = CreateDecalID(carID, id);
    return holder;
}

void BlueprintInventory::AddSpares(ShopItemTypes type, int id, int count, int carID)
{
    if (SparesHolder* holder = Find(type, id, carID))
        holder->AddSpares(id, count);
}

int BlueprintInventory::GetSparesCount(ShopItemTypes type, int id, int carID)
{
    const SparesHolder* holder = Find(type, id, carID);
    return holder ? holder->GetSparesCount(id) : 0;
}

void BlueprintInventory::ConsumeSpares(ShopItemTypes type, int id, int count, int carID)
{
    if (SparesHolder* holder = Find(type, id, carID))
        holder->ConsumeSpares(id, count);
}

void BlueprintInventory::AddBlueprint(ShopItemTypes type, int id, int carID)
{
    if (SparesHolder* holder = Find(type, id, carID))
        holder->ReciveBlueprint(id);
}

bool BlueprintInventory::IsCanCreate(ShopItemTypes type, int id)
{
    const SparesHolder* holder = HolderByType(type);
    const int needed = type == ShopItemTypes::car      ? kCarCount[0]
                       : type == ShopItemTypes::wheels ? kWheelCount
                       : type == ShopItemTypes::decal  ? kDecalCount
                                                       : kWeaponCount[0];
    return holder && holder->HasBlueprint(id) && holder->GetSparesCount(id) >= needed;
}

bool BlueprintInventory::IsCanUpgrade(ShopItemTypes type, int id, int level)
{
    if (type == ShopItemTypes::car)
        return level > 0 && level < int(kCarCount.size()) && cars.GetSparesCount(id) >= kCarCount[std::size_t(level)];
    return IsPowerUp(type) && level > 0 && level < int(kWeaponCount.size()) &&
           weapons.GetSparesCount(id) >= kWeaponCount[std::size_t(level)];
}
