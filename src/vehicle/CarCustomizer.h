#pragma once
// Applies a loadout to a car model: gears, weapon, wheels, decal and paint.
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

struct CarItemCustomizer // a group of mount points for the same gear or weapon
{
    ShopItemTypes type = ShopItemTypes::frontGear; // gears that fit here
    std::vector<Ref<Object>> placePoints;          // right and left for side gears, otherwise one
    Ref<BoxCollider> liveCollider; // box around the gear, doesn't lean with the body; null for side gears
    float colliderWidth = 0;       // maximum width in metres; 0: no limit
    const ShopGear* currentItem = nullptr;
    int weaponIndex = -1; // 0 rocket, 1 tesla, 2 gatling, -1 no weapon
    float hp = 0;         // armour of the gear at its level

    void ApplyItem(const ShopGear& gear, int level, const CarMaterialManager& paint);
    Object* ApplyWeapon(int index, const CarMaterialManager& paint); // returns the muzzle, or null if index is -1
    void AddPlacePoint(Object& place) { placePoints.emplace_back(place); }
    const std::vector<ShopItemObj*>& CurrentCollection() const; // all gears of this type

private:
    static void Empty(Object& place);
    void FitCollider(std::string_view mesh);
};

class CarCustomizer : public Component
{
public:
    CarItemCustomizer gearFront, gearSide, gearBack, weaponLoc;
    Ref<CarMaterialManager> materialManager;

    // Gears and wheels that stay the same are not rebuilt. `weapon` is the index of the fire power-up, or -1. With
    // `onlyWheel`, everything but the wheels and the upgrade level stays as it is.
    void SetCustomization(const ShopCar* carData, const CarCustomization& indexes, int weapon, bool onlyWheel);
    CarCustomization GetCustomization() const; // the mounted items, without levels; only after SetCustomization

private:
    void OnCreated() override;
    void ApplyCustomization(const CarCustomization& indexes, const ShopDecal& decal, int weaponIndex);
    void ApplyWheel(const ShopWheel& wheel, bool isBold);
    Ref<CarScript> car;
    bool boldWheels = true;
    const ShopWheel* usedWheels = nullptr;
};
