#pragma once
// Dresses a car model: gears, weapon, wheels, decal and paint.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemTypes.h"

class CarCustomization;
class CarScript;
class DamagerRootNode;
class Material;
class Model;
class ShopCar;
class ShopColor;
class ShopDecal;
class ShopGear;
class ShopWheel;

// Paint and decals of a car model.
class CarMaterialManager : public Component
{
public:
    std::vector<Ref<Model>> reskinParts; // what is painted
    Ref<Model> wrekPart;
    void ApplyDecal(const ShopDecal& decal);
    void ApplyColor(const Color& color);
    void ApplyColor(const ShopColor& item);
    const ShopDecal* decalIndex = nullptr; // what it wears
    const ShopColor* colorIndex = nullptr;
    Color color;
    void Init(); // once
};

struct CarItemCustomizer // one group of mount points
{
    std::vector<Ref<Object>> placePoints;
    ShopItemTypes type = ShopItemTypes::frontGear;
    const ShopGear* currentItem = nullptr;
    int weaponIndex = -1; // 0 rocket, 1 tesla, 2 gatling, -1 none
    float hp = 0;         // armour of the gear at its level
};

class CarCustomizer : public Component
{
public:
    Ref<CarMaterialManager> materialManager;
    CarItemCustomizer gearFront, gearSide, gearBack, weaponLoc;
    // Nothing is rebuilt that stays the same. Weapon: the fire power-up's index, or -1.
    void SetCustomization(const ShopCar* carData, const CarCustomization& indexes, int weapon, bool onlyWheel);
    CarCustomization GetCustomization() const;
    void SwitchLightProbes();
};
