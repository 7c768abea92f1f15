#include "vehicle/CarCustomizer.h"

#include "app/Screens.h"
#include "combat/DamagerAddNode.h"
#include "combat/DamagerRootNode.h"
#include "engine/core/Templates.h"
#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Model.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "profile/Library.h"
#include "round/RoundView.h"
#include "vehicle/CarMaterialManager.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

// --- groups of mount points

void CarItemCustomizer::Empty(Object& place)
{
    for (Object* mounted : place.Children())
    {
        if (DamagerAddNode* node = mounted->Get<DamagerAddNode>(); node && node->GetRoot())
            node->GetRoot()->RemoveNode(*node);
        mounted->Destroy();
    }
}

static Object& Mount(const Object& model, Object& place, const CarMaterialManager& paint)
{
    Object& mounted = Copy(model, &place);
    mounted.SetLocalPosition(Vector3(0));
    mounted.SetLocalRotation(NoTurn);
    mounted.SetLocalScale(Vector3(1));
    if (Body* loose = mounted.Get<Body>())
        mounted.Destroy(*loose);
    paint.Paint(mounted);
    return mounted;
}

void CarItemCustomizer::ApplyItem(const ShopGear& gear, int level, const CarMaterialManager& paint)
{
    hp = gear.GetArmor(level);
    if (std::exchange(currentItem, &gear) == &gear)
        return;
    const Object* model = gear.cachedItem();
    for (const Ref<Object>& place : placePoints)
    {
        Empty(*place);
        DamagerAddNode* const part = model ? Mount(*model, *place, paint).Get<DamagerAddNode>() : nullptr;
        if (part)
            part->onLiveCollider = liveCollider; // switched off when the gear comes off
    }
    FitCollider(gear.ModelName());
}

// Fits a box around the gear. A collider with its exact shape would get caught on walls.
void CarItemCustomizer::FitCollider(std::string_view mesh)
{
    const BuiltModel* model = BuiltModel::Find(mesh);
    if (!liveCollider || !model)
        return;
    constexpr float clearance = 0.3f; // metres above the ground
    Bounds box = model->mesh.bounds;
    const Vector3 mount = placePoints.front()->LocalPosition();
    box.low = box.low + mount;
    box.high = box.high + mount;
    box.low.y = std::max(box.low.y, clearance);
    const Vector3 size = box.Size();
    liveCollider->SetBox(box.Middle(), {colliderWidth > 0 ? std::min(colliderWidth, size.x) : size.x, size.y, size.z});
    liveCollider->SetOn(box.Size().y > 0);
}

Object* CarItemCustomizer::ApplyWeapon(int index, const CarMaterialManager& paint)
{
    weaponIndex = index;
    Object& place = *placePoints.front();
    Empty(place);
    if (index < 0)
        return nullptr;
    const Library& library = Library::instance();
    const bool garage = Screens::IsGarageShown();
    const std::string& model = index == 0   ? garage ? library.rocketCarObject : library.rocketCarObjectLP
                               : index == 2 ? garage ? library.gatlingCarObject : library.gatlingCarObjectLP
                               : garage     ? library.teslaCarObject
                                            : library.teslaCarObjectLP;
    Object& weapon = Mount(Template(model), place, paint);
    Object& muzzle = weapon.Child(0);
    if (const BuiltModel* shape = BuiltModel::Find(weapon.Get<Model>()->mesh))
        if (const MountPoint* fire = shape->Mount("fire"))
            muzzle.SetLocalPosition(fire->at);
    return &muzzle;
}

const std::vector<ShopItemObj*>& CarItemCustomizer::CurrentCollection() const
{
    return Library::instance().GetShopItemsByType(type);
}

// --- whole car

void CarCustomizer::OnCreated()
{
    materialManager = Owner().Get<CarMaterialManager>();
    car = Owner().Get<CarScript>();
}

template <class T>
static const T& TryGetFromArray(const std::vector<T>& list, int index) // limits the index to the list
{
    return list.at(std::size_t(std::clamp(index, 0, std::max(0, int(list.size()) - 1))));
}

void CarCustomizer::SetCustomization(const ShopCar* carData, const CarCustomization& indexes, int weapon,
                                     bool onlyWheel)
{
    if (!carData)
        return LogError("WOW! no carData");
    try
    {
        if (!onlyWheel)
            ApplyCustomization(indexes, TryGetFromArray(carData->decals, indexes.usedDecal), weapon);
        boldWheels = indexes.boldWheels;
        ApplyWheel(TryGetFromArray(Library::instance().shop_Whells, indexes.usedWheel), carData->boldWheel);
        car->SetCarUpgrades(indexes.upgradeLvl, false);
    }
    catch (const std::exception& error) // loadouts come from files and from remote players
    {
        LogError(Owner().Name(), " can't use its loadout: ", error.what());
    }
}

void CarCustomizer::ApplyCustomization(const CarCustomization& indexes, const ShopDecal& decal, int weapon)
{
    Library& library = Library::instance();
    const ShopGear* const gears[] = {&library.GetFrontGear(indexes.usedFrontGear),
                                     &library.GetSideGear(indexes.usedSideGear),
                                     &library.GetBackGear(indexes.usedBackGear)};
    const int levels[] = {indexes.usedFrontGearLvl, indexes.usedSideGearLvl, indexes.usedBackGearLvl};
    materialManager->ApplyDecal(decal);
    materialManager->ApplyColor(TryGetFromArray(library.shop_Colors, indexes.usedColor));
    DamagerRootNode& health = *car->GetRootNode();
    health.ClearGears();
    health.damage = 0; // dealt in collisions
    for (std::size_t i = 0; i < std::size(gears); ++i)
    {
        health.AddGear(*gears[i], levels[i]);
        health.damage += gears[i]->GetDamage(levels[i]);
    }
    // Weapons are balanced for cars with the starter wheels at level 0. Only additional armour counts.
    const std::vector<ShopWheel>& wheels = library.shop_Whells;
    health.wheelArmor =
        TryGetFromArray(wheels, indexes.usedWheel).Armor(indexes.usedWheelLvl) - wheels.front().Armor(0);

    if (RoundView::Now().CarsCarryWeapons())
        car->locWeapon = weaponLoc.ApplyWeapon(weapon, *materialManager);
    CarItemCustomizer* const groups[] = {&gearFront, &gearSide, &gearBack};
    for (std::size_t i = 0; i < std::size(groups); ++i)
        groups[i]->ApplyItem(*gears[i], levels[i], *materialManager);
    car->frontCollider = gearFront.liveCollider;
}

void CarCustomizer::ApplyWheel(const ShopWheel& wheel, bool isBold)
{
    if (std::exchange(usedWheels, &wheel) == &wheel)
        return;
    const RoundView& round = RoundView::Now();
    const bool isClose = Screens::IsGarageShown() || (round.HasBegun() && !round.IsPlay());
    const std::string mesh = wheel.GetMesh(isBold, isClose);
    for (const Ref<WheelPower>& one : car->Wheels)
        if (one->myFilter)
            one->myFilter->SetMesh(mesh);
}

CarCustomization CarCustomizer::GetCustomization() const
{
    CarCustomization now;
    now.usedFrontGear = gearFront.currentItem->index;
    now.usedSideGear = gearSide.currentItem->index;
    now.usedBackGear = gearBack.currentItem->index;
    now.usedDecal = materialManager->decalIndex->index;
    now.usedColor = materialManager->colorIndex->index;
    now.boldWheels = boldWheels;
    now.usedWheel = usedWheels->index;
    return now;
}

DESCRIBE_RECORD(CarItemCustomizer, type, placePoints, liveCollider, colliderWidth);
DESCRIBE(CarCustomizer, Component, gearFront, gearSide, gearBack, weaponLoc);
