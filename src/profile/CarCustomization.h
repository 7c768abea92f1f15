#pragma once
#include "profile/Perk.h"
#include "profile/ShopItemTypes.h"
#include <array>
#include <span>
#include <vector>

class ShopItemObj;

// A car's loadout: the items mounted on it and their levels. All indexes are into the catalogue.
class CarCustomization
{
public:
    // The format sent to the server. It has no levels of gears and wheels; DriverData::ToByteArray adds them.
    using Array = std::array<int, 11>;

    int usedFrontGear = 0, usedSideGear = 0, usedBackGear = 0;
    int usedFrontGearLvl = 0, usedSideGearLvl = 0, usedBackGearLvl = 0;
    int usedDecal = 0; // index into ShopCar::decals
    int usedColor = 0;
    bool boldWheels = false;
    int usedWheel = 0, usedWheelLvl = 0;
    int upgradeLvl = 0; // upgrade level of the car itself

    CarCustomization() = default;
    explicit CarCustomization(std::span<const int> array); // needs 11 values, otherwise it is the default loadout
    // Copies the loadout for another car, without the levels of gears and wheels.
    CarCustomization(const CarCustomization& from, int carIndex);

    Array ToArray() const;
    std::string ToSJONArray() const; // [2,1,0,3,4,1,5,6,0,0,0]
    static CarCustomization FromJSON(std::string_view array);
    int GetIndexByType(ShopItemTypes type) const; // -1 for types without a slot
    void SetItemCustomization(const ShopItemObj& item);

    // Perks of the mounted items. Call UpdatePerkList after mounting another item.
    void UpdatePerkList(int carIndex);
    void ClonePerkList(const CarCustomization& other) { perks = other.perks; }
    const Perk* GetPerk(Perk::BonusType type) const;    // the first one of that type, or null
    int GetPerkValue(Perk::BonusType type) const;       // sum over all perks of that type
    int GetPerkUpgradeByIndex(int index, int carIndex); // index 0: speed, 1: acceleration, 2: durability, 3: handling
    std::vector<Perk> perks;                            // not saved: empty after a profile is loaded

    float GetGearsPower() const; // ram damage of all gears at their levels
    float GetGearsArmor() const; // armour of all gears and the wheels
};
