#pragma once
#include "engine/storage/Dictionary.h"
#include "profile/ShopItemTypes.h"
#include <array>
#include <vector>

// Spare parts and blueprints, by item index.
class SparesHolder
{
public:
    bool HasBlueprint(int id) const;
    void ReciveBlueprint(int id);
    int GetSparesCount(int id) const { return spares.Get(id); }
    void AddSpares(int id, int count) { spares[id] += count; }
    void ConsumeSpares(int id, int count); // if there are too few, logs an error and removes all

private:
    Dictionary<int, int> spares;
    std::vector<int> blueprints;
};

// An inventory for items that are built from spare parts and a blueprint. `carID` is required for decals and ignored
// for everything else. Not used by the game.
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
    // Returns the parts of all items of this type, and changes the id of a decal to the one under which it is stored.
    // Logs an error and returns null for types without parts, and for decals if carID is -1.
    SparesHolder* Find(ShopItemTypes type, int& id, int carID);
    SparesHolder wheels, weapons, cars, decals;
};
