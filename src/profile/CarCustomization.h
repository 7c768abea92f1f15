#pragma once
#include "profile/Perk.h"
#include "profile/ShopItemTypes.h"
#include <array>
#include <span>
#include <vector>

class ShopItemObj;

// What is mounted on a car, and at which levels. All are indexes into the catalogue.
class CarCustomization
{
public:
    using Array = std::array<int, 11>; // the form that goes to the server; the levels of gears and wheel go beside it

    int usedFrontGear = 0, usedSideGear = 0, usedBackGear = 0;
    int usedFrontGearLvl = 0, usedSideGearLvl = 0, usedBackGearLvl = 0;
    int usedDecal = 0; // among the car's decals
    int usedColor = 0;
    bool boldWheels = false;
    int usedWheel = 0, usedWheelLvl = 0;
    int upgradeLvl = 0; // the car's own

    CarCustomization() = default;
    explicit CarCustomization(std::span<const int> array); // of 11 values; any other length gives an empty loadout
    CarCustomization(const CarCustomization& from, int carIndex); // for that car, without the levels of gears and wheel

    Array ToArray() const;
    std::string ToSJONArray() const; // [2,1,0,3,4,1,5,6,0,0,0]
    static CarCustomization FromJSON(std::string_view array);
    int GetIndexByType(ShopItemTypes type) const; // -1 for kinds without a slot
    void SetItemCustomization(const ShopItemObj& item);

    // The perks of what is mounted follow the loadout when asked to, not by themselves.
    void UpdatePerkList(int carIndex);
    void ClonePerkList(const CarCustomization& other) { perks = other.perks; }
    const Perk* GetPerk(Perk::BonusType type) const;    // the first one, or none
    int GetPerkValue(Perk::BonusType type) const;       // summed up
    int GetPerkUpgradeByIndex(int index, int carIndex); // speed 0, acceleration 1, durability 2, handling 3
    std::vector<Perk> perks;                            // not stored: empty after loading a profile

    float GetGearsPower() const; // ram damage of the gears at their levels
    float GetGearsArmor() const; // with the wheel's share
};
