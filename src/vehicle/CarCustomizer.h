#pragma once
// Dresses a car model: gears, weapon, wheels, decal and paint.
#include "engine/core/Component.h"
#include "profile/CarCustomization.h"

class BoxCollider;
class CarMaterialManager;
class CarScript;
class ShopCar;
class ShopDecal;
class ShopGear;
class ShopItemObj;
class ShopWheel;

struct CarItemCustomizer // one group of mount points
{
    ShopItemTypes type = ShopItemTypes::frontGear; // the gears that fit there
    std::vector<Ref<Object>> placePoints;          // the second one is the mirror image of the first
    Ref<BoxCollider> liveCollider;                 // of the gear while it is on the car; it does not lean with the body
    float colliderWidth = 0;                       // metres; 0: as wide as the gear
    const ShopGear* currentItem = nullptr;
    int weaponIndex = -1; // 0 rocket, 1 tesla, 2 gatling, -1 none
    float hp = 0;         // armour of the gear at its level

    void ApplyItem(const ShopGear& gear, int level, const CarMaterialManager& paint);
    Object* ApplyWeapon(int index, const CarMaterialManager& paint); // gives the place where its shots begin
    void AddPlacePoint(Object& place) { placePoints.emplace_back(place); }
    const std::vector<ShopItemObj*>& CurrentCollection() const; // all gears of its type

private:
    static void Empty(Object& place);
    void FitCollider(std::string_view mesh);
};

class CarCustomizer : public Component
{
public:
    CarItemCustomizer gearFront, gearSide, gearBack, weaponLoc;
    Ref<CarMaterialManager> materialManager;

    // Gears and wheels that stay the same are not rebuilt. Weapon: the fire power-up's index, or -1 for none.
    void SetCustomization(const ShopCar* carData, const CarCustomization& indexes, int weapon, bool onlyWheel);
    CarCustomization GetCustomization() const; // of what is mounted

private:
    void OnCreated() override;
    void ApplyCustomization(const CarCustomization& indexes, const ShopDecal& decal, int weaponIndex);
    void ApplyWheel(const ShopWheel& wheel, bool isBold);
    Ref<CarScript> car;
    bool boldWheels = true;
    const ShopWheel* usedWheels = nullptr;
};
