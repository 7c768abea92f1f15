#include "garage/BoxholdCarController.h"

#include "app/Screens.h"
#include "combat/DamagerRootNode.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Effect.h"
#include "engine/physics/Body.h"
#include "garage/DromvexShopController.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "rendering/DustParticles.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

using namespace Boxhold;

BoxholdCarController& BoxholdCarController::instance()
{
    if (!_instance)
        _instance = DromvexShopController::instance->Owner().Add<BoxholdCarController>();
    return *_instance;
}

void BoxholdCarController::OnEnabled()
{
    _instance = this;
    DromvexShopController::onSelectObject.Add(this, &BoxholdCarController::ShowCustomization);
}

void BoxholdCarController::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
    if (car)
        car->Owner().Destroy();
}

// ------------------------------------------------------------------------------------------------------- displayed car
CarCustomization BoxholdCarController::GetCarCustomization(const ShopCar& c)
{
    return PlayerScript::playerScript().data.GetCarCustomization(c.index);
}

CarScript* BoxholdCarController::currentCar() const
{
    return car.Get();
}

CarCustomizer* BoxholdCarController::currentCarCustomizer() const
{
    return car ? car->Owner().Get<CarCustomizer>() : nullptr;
}

void BoxholdCarController::ShowCar(int indx)
{
    ShowCar(indx, PlayerScript::playerScript().data.GetCarCustomization(indx));
}

void BoxholdCarController::ShowCar(int indx, const CarCustomization& withCustomization)
{
    const ShopCar& carData = Library::instance().GetCar(indx);
    if (car && car->carData != &carData)
        car->Owner().Destroy();
    if (!car)
        BuildCar(carData, withCustomization);
    else if (carData.IsOwned())
        currentCarCustomizer()->SetCustomization(&carData, withCustomization,
                                                 PlayerScript::playerScript().data.weaponSkill, /*onlyWheel*/ false);
    currentCustomization = withCustomization;
    DromvexShopController::CarChanged(indx);
}

static void DisableRoadEffects(CarScript& car)
{
    car.GetRootNode()->SetOn(false); // contacts cause no damage in the garage
    for (DustParticles* dust : car.Owner().GetAllBelow<DustParticles>())
        dust->Owner().SetActive(false);
}

static void TurnFrontWheels(CarScript& car)
{
    for (std::size_t front = 0; front < 2; ++front)
        car.Wheels[front]->visualModel->Child(0).SetRotation(car.Owner().Rotation() * FromEuler(0, -25, 0));
}

Object& BoxholdCarController::MakeDisplayCar(int carIndex)
{
    CarScript& car = PlayerScript::playerScript().GetCar(carIndex);
    DisableRoadEffects(car);
    TurnFrontWheels(car);
    if (Body* body = car.cachedRigidBody())
        body->SetKinematic(true);
    for (Component* part : car.Owner().Components())
        part->SetOn(false);
    for (Effect* flame : car.Owner().GetAllBelow<Effect>()) // CarScript, which would hide the nitro flames, is off
        flame->SetOn(false);
    return car.Owner();
}

void BoxholdCarController::BuildCar(const ShopCar& carData, const CarCustomization& loadout)
{
    PlayerScript& player = PlayerScript::playerScript();
    car = player.GetCarInstance(carData.index);
    currentCarCustomizer()->SetCustomization(&carData, loadout, player.data.weaponSkill, /*onlyWheel*/ false);
    DisableRoadEffects(*car);
    if (Body* body = car->cachedRigidBody())
    {
        body->SetGravity(true);
        body->SetFrozen(Body::MoveX | Body::MoveZ | Body::TurnY); // it can bounce on its springs, but not move away
    }
    car->Owner().SetPose({0, 0.06f, 0}, NoTurn);
    TurnFrontWheels(*car);
    car->Owner().SetLocalScale(Vector3(kCarScale * carData.inShopScale));
}

void BoxholdCarController::ShowCurrentPlayerCar()
{
    if (Screens::IsGarageShown())
        ShowCar(PlayerScript::playerScript().data.currentCar);
}

void BoxholdCarController::UpdateCustomization()
{
    if (car)
        ShowCar(car->thisCarIndex());
}

// ----------------------------------------------------------------------------------------------------- trying on items
void BoxholdCarController::ShowCustomization(const ShopItemObj* obj)
{
    if (!obj || !car)
        return;
    PlayerScript& player = PlayerScript::playerScript();
    if (obj->type == ShopItemTypes::car)
        return ShowCar(obj->index);
    if (obj->type != ShopItemTypes::decal && car->thisCarIndex() != player.data.currentCar)
        return ShowCar(player.data.currentCar);

    struct Side
    {
        ShopItemTypes type;
        Vector3 direction;
        const CarItemCustomizer& places;
        int CarCustomization::* level;
    };
    CarCustomizer& customizer = *currentCarCustomizer();
    const Side sides[] = {
        {ShopItemTypes::frontGear, Forward, customizer.gearFront, &CarCustomization::usedFrontGearLvl},
        {ShopItemTypes::sideGear, -Right, customizer.gearSide, &CarCustomization::usedSideGearLvl},
        {ShopItemTypes::backGear, -Forward, customizer.gearBack, &CarCustomization::usedBackGearLvl}};
    const CarCustomization worn = customizer.GetCustomization();
    CarCustomization wanted = player.data.GetCarCustomization(car->thisCarIndex());
    if (wanted.GetIndexByType(obj->type) < 0 && !IsPowerUp(obj->type))
        return;
    wanted.SetItemCustomization(*obj);
    const int weapon = obj->type == ShopItemTypes::powerUpFire ? obj->index : player.data.weaponSkill;
    if (obj->type == ShopItemTypes::wheels)
        wanted.usedWheelLvl = obj->GetLevel();
    for (const Side& side : sides)
        if (side.type == obj->type)
            wanted.*side.level = obj->GetLevel();
    customizer.SetCustomization(car->carData, wanted, weapon, /*onlyWheel*/ false);
    currentCustomization = wanted;
    for (const Side& side : sides)
        if (side.type == obj->type && worn.GetIndexByType(obj->type) != obj->index)
            UseAnimation(side.direction, side.places.placePoints);
}

void BoxholdCarController::UseAnimation(Vector3 direction, const std::vector<Ref<Object>>& items)
{
    StartRoutine(MountGear(direction, items));
}

Routine BoxholdCarController::MountGear(Vector3 direction, std::vector<Ref<Object>> items)
{
    constexpr float slideTime = 0.1f, tiltTime = 0.05f, returnTime = 0.3f; // seconds
    const Vector3 d = direction * 0.3f;                                    // metres
    const Quaternion tilt = FromEuler(-10 * d.z, 0, -10 * (d.x + 0.5f * d.z));
    const Ref<Object> body = car->bodyRotPoint;
    for (float t = 0; t < slideTime;)
    {
        t += Clock::FrameTime();
        for (const Ref<Object>& place : items)
            if (place && place->ChildCount() > 0)
                place->Child(0).SetLocalPosition(d * (1 - Clamp01(t / slideTime)));
        co_yield NextFrame();
    }
    for (float t = 0; t < tiltTime && body;)
    {
        t += Clock::FrameTime();
        body->SetLocalRotation(glm::slerp(NoTurn, tilt, Clamp01(t / tiltTime)));
        co_yield NextFrame();
    }
    for (float t = 0; t < returnTime && body;)
    {
        t += Clock::FrameTime();
        body->SetLocalRotation(glm::slerp(tilt, NoTurn, Clamp01(t / returnTime)));
        co_yield NextFrame();
    }
}

DESCRIBE(BoxholdCarController, Component);
