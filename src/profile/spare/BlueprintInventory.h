#pragma once
#include "engine/storage/Dictionary.h"
#include "profile/ShopItemTypes.h"
#include <array>
#include <vector>

// Spare parts and blueprints by item.
class SparesHolder
{
public:
    bool HasBlueprint(int id) const;
    void ReciveBlueprint(int id);
    int GetSparesCount(int id) const { return spares.Get(id); }
    void AddSpares(int id, int count) { spares[id] += count; }
    void ConsumeSpares(int id, int count); // what there is, and an error when that is too little

private:
    Dictionary<int, int> spares;
    std::vector<int> blueprints;
};

// Items that are built from spares instead of found. A decal needs its car; everything else ignores it.
class BlueprintInventory
{
public:
    static constexpr std::array kWeaponCount{10, 15, 20, 25, 30, 35};
    static constexpr std::array kCarCount{10, 15, 20, 25, 30};
    static constexpr int kDecalCount = 10, kWheelCount = 10;

    SparesHolder* HolderByType(ShopItemTypes type);
    void AddSpares(ShopItemTypes type, int id, int count, int carID = -1);
    int GetSparesCount(ShopItemTypes type, int id, int carID = -1);
    void ConsumeSpares(ShopItemTypes type, int id, int count, int carID = -1);
    void AddBlueprint(ShopItemTypes type, int id, int carID = -1);
    bool IsCanCreate(ShopItemTypes type, int id);
    bool IsCanUpgrade(ShopItemTypes type, int id, int level);
    static int CreateDecalID(int carID, int decalID) { return decalID + carID * 65536; }

private:
    SparesHolder* Find(ShopItemTypes type, int& id, int carID); // logs and gives none when there is nothing to look in
    SparesHolder wheels, weapons, cars, decals;
};
