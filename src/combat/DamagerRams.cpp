// Collision damage to cars and other objects with health.
#include "app/Constants.h"
#include "app/Screens.h"
#include "combat/BuffPowerUps.h"
#include "combat/DamagerRootEnviromentObject.h"
#include "combat/DamagerRootNode.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "profile/StatSystem.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"

static constexpr float GlancingAngle = 30; // degrees from a wall's normal; hits at a larger angle do no damage
static constexpr float HardRam = 6;        // m/s
static constexpr float RamImpulse = 10000; // N s, pushes a car away from the car or prop that it collides with
static constexpr float LeastDamage = 1;
static constexpr float WatcherAlarm = 10; // damage reported to bots and the game mode, however hard the ram

float DamagerRootNode::RamDamage()
{
    if (_hp <= 0 && !Screens::IsGarageShown())
        return 0;
    const Driver* const driver = MyDriver();
    const bool isAgresive =
        _car && _car->powerUpNitroTime > 0 && driver && driver->powerups &&
        dynamic_cast<PowerUpsManager::AgresivNitro*>(driver->powerups->powerups[int(PowerUpType::Buff)].get());
    return isAgresive ? damage * Constants::instance().AgresiveNitroDamage : damage;
}

bool DamagerRootNode::CheckCollisionAvaible(const Contact& hit)
{
    if (!IsOn() || (_car && _car->isDestroyed))
        return false;
    if (!hit.points.empty() && hit.points[0].other->Owner().Layer() == Constants::LayerWalls &&
        AngleBetween(hit.velocity, hit.points[0].normal) > GlancingAngle)
        return false;
    if (!hit.body)
        return true;
    const Object& other = hit.body->Owner();
    if (other.Tag() == "softBody" || other.Tag() == "tire")
        return false;
    const DamagerRootNodeBase* const model = other.Get<DamagerRootNodeBase>();
    if (dynamic_cast<const DamagerRootEnviromentObject*>(model))
        return false;
    const DamagerRootNode* const rammer = dynamic_cast<const DamagerRootNode*>(model);
    return !rammer || !rammer->IsDead();
}

void DamagerRootNode::OnContactBegan(const Contact& hit)
{
    if (!CheckCollisionAvaible(hit))
        return;
    DamagerRootNode* const rammer = hit.body ? hit.body->Owner().Get<DamagerRootNode>() : nullptr;
    CarScript* const other = rammer ? rammer->car() : nullptr;
    RoundView& round = RoundView::Now();
    Driver *const mine = MyDriver(), *const attacker = round.CountsHits() && other ? other->GetDriver() : nullptr;
    const bool isOwnTeam = mine && attacker && mine->teamIndex != 0 && mine->teamIndex == attacker->teamIndex;
    if (isOwnTeam)
        return;
    if (attacker)
        MeetRammer(*other, *attacker);
    if (hit.points.empty())
        return;
    if (mine && attacker && lastTouchCar() >= 0)
        round.TryToChange(*mine, *attacker);

    const Vector3 taken = CalculateDamage(hit.velocity, rammer);
    if (taken == Vector3(0))
        return;
    if (_car) // counts the collisions of all cars, not only the player's
    {
        StatSystem::AddValue(Length(hit.velocity), StatisticKeys::CollisionSpeed);
        StatSystem::AddValue(1, StatisticKeys::CollisionCount);
    }
    if (!attacker && !mine)
        return;                                            // no driver is involved, for example if a barrel falls over
    if (Damage::IsAppliedHere(other ? other : _car.Get())) // without another car, this car's own device decides
        Damage::SendDamage(Length(taken), attacker ? attacker->index : -1, *this, DamageType::car);
}

void DamagerRootNode::MeetRammer(CarScript& other, const Driver& attacker)
{
    if (_car)
        CarServices::NotifyBotOfRam(*_car, other, WatcherAlarm);
    SetTouh(attacker.index);
    RoundView& round = RoundView::Now();
    const Driver* const mine = MyDriver();
    if (_car && (round.CarriesTreasure(*_car) || (mine && round.CarriesBall(*mine))))
        round.PlayerReciveDamage(other, WatcherAlarm, false);
}

// Returns the damage factor: a bumper does more damage than other parts of a car.
float DamagerRootNode::BumperFactor(const DamagerRootNode& other) const
{
    const Constants& constants = Constants::instance();
    const Vector3 toOther = other.Owner().Position() - Owner().Position();
    if (!_car || AngleBetween(-toOther, other.Owner().Forward()) < other.bamperAngle)
        return constants.Collision_BumperToBumper;
    return AngleBetween(toOther, Owner().Forward()) < bamperAngle ? constants.Collision_FleshToBumper
                                                                  : constants.Collision_FleshToFlesh;
}

Vector3 DamagerRootNode::CalculateDamage(Vector3 relativeVelocity, DamagerRootNode* other)
{
    const Constants& constants = Constants::instance();
    const float speed = Length(relativeVelocity);
    if (undestracted || speed < constants.Collision_minimalSpeed)
        return Vector3(0);
    const Vector3 way = relativeVelocity / speed;
    float amount = speed * magicValue;
    if (other)
        amount *= BumperFactor(*other) * other->RamDamage();
    else
        amount *=
            constants.DefaultCollisionDamage * constants.Collision_WallToBumper * constants.DefaultCollisionDamage;
    if (_car && other && speed > HardRam)
        _car->cachedRigidBody()->Add(way * RamImpulse, Push::Impulse);
    if (amount < LeastDamage)
        return Vector3(0);
    if (IsPlayersCar())
        RoundView::ShackeCamera(Owner().Position(), false);
    return way * amount;
}
