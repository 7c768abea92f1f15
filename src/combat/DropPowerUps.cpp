#include "combat/DropPowerUps.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/DropObjectScript.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpText.h"
#include "engine/core/Templates.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "profile/Library.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"

static std::string TextOf(CarScript& car, float lifeTime, float value)
{
    const Driver* const driver = car.GetDriver();
    return DropUse{driver ? driver->index : -1, car.abstractIndex(), car.Owner().Position(), lifeTime, value}.Text();
}

// --- mines

void PowerUpsManager::PowerUpMineBasic::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    damage = item.ProfileAtLevel(level).ability;
    lifeTime = Constants::instance().mineLifeTime;
}

float PowerUpsManager::PowerUpMineBasic::CalculateDamageToSend(float amount) const
{
    return myDriver ? amount * (1 + float(myDriver->GetPerkValue(Perk::BonusType::BonusMineDamage)) / 100) : amount;
}

std::string PowerUpsManager::PowerUpMineBasic::AbilityParams(CarScript& car)
{
    return TextOf(car, lifeTime, CalculateDamageToSend(damage));
}

void PowerUpsManager::PowerUpMineBasic::Action(CarScript& car, const std::vector<std::string>& texts)
{
    const std::optional<DropUse> use = DropUse::Read(texts.at(0));
    MineScript* const mine = use ? CreateMine(use->place) : nullptr;
    if (!mine)
        return;
    mine->lifeTime = std::min(use->lifeTime, lifeTime); // a remote client can send any value
    mine->damage = std::min(use->value, CalculateDamageToSend(damage));
    mine->SetPlayerAndObjectIndexes(use->owner, use->object);
    mine->SetOwner(car.GetDriver());
}

static MineScript* MineOf(Object* made)
{
    return made ? made->Get<MineScript>() : nullptr;
}

MineScript* PowerUpsManager::MineCommon::CreateMine(Vector3 place) const
{
    return MineOf(ObjectCache::Mine(place));
}

MineScript* PowerUpsManager::MineSplash::CreateMine(Vector3 place) const
{
    return MineOf(ObjectCache::MineSplash(place));
}

MineScript* PowerUpsManager::MineEMP::CreateMine(Vector3 place) const
{
    MineScript* const mine = MineOf(ObjectCache::ElectricMine(place));
    if (mine)
        mine->electric = true;
    return mine;
}

// --- puddles, created on demand and destroyed when their time is up

void PowerUpsManager::Puddle::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    timeEffect = item.ProfileAtLevel(level).ability;
    life = Constants::instance().mineLifeTime;
}

std::string PowerUpsManager::Puddle::AbilityParams(CarScript& car)
{
    return TextOf(car, life, timeEffect);
}

void PowerUpsManager::Puddle::Action(CarScript& car, const std::vector<std::string>& texts)
{
    const std::optional<DropUse> use = DropUse::Read(texts.at(0));
    if (!use)
        return;
    constexpr float reach = 20;
    RayHit ground{.position = use->place, .normal = Up};
    Physics::Ray(use->place + Up, -Up, reach, LayersOf(Constants::LayerTerrain), ground);
    const Quaternion slope = LookAlong(Cross(Right, ground.normal), ground.normal);
    PuddleDropScript& puddle = *Copy(Template(Kind()), ground.position, slope).Get<PuddleDropScript>();
    puddle.SetOwner(car.GetDriver()); // the puddle waits until this driver's car has left
    puddle.OCBorn();
    puddle.lifeTime = std::min(use->lifeTime, life); // a remote client can send any value
    puddle.timerEffect = std::min(use->value, timeEffect);
    puddle.SetPlayerAndObjectIndexes(use->owner, use->object);
    puddle.OCShow();
}

std::string_view PowerUpsManager::OilPuddle::Kind() const
{
    return "OilPuddle";
}

std::string_view PowerUpsManager::SlowPuddle::Kind() const
{
    return Library::instance().slowPuddle;
}

// --- blast wave

void PowerUpsManager::Splash::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    damage = item.ProfileAtLevel(level).ability;
    splashPower = Constants::instance().detonationSplashPower;
}

// Returns the direction perpendicular to the car's motion, toward the side on which the other car is.
static Vector3 PushAside(const CarScript& car, const Object& other)
{
    const Object& own = car.Owner();
    const float side = AngleBetween(other.Position() - own.Position(), own.Right()) < 90 ? -1.f : 1.f;
    const Vector3 velocity = car.cachedRigidBody()->Velocity();
    constexpr float standing = 3; // m/s
    if (Length(velocity) <= standing)
        return -own.Right() * side;
    const Vector3 way = Normalized(velocity);
    const float turned = Dot(velocity, own.Forward()) > 0 ? side : -side;
    return Vector3(-way.z, 0, way.x) * turned;
}

void PowerUpsManager::Splash::Action(CarScript& car, const std::vector<std::string>&)
{
    constexpr float strength = 3;
    Copy(Template("BlastWave"), car.Owner().Position(), NoTurn);
    const Driver* const driver = car.GetDriver();
    for (const Collider* near : Physics::Sphere(car.Owner().Position(), Constants::instance().RadiusSplash, AllLayers))
    {
        const Object* const above = near->Owner().Parent();
        CarScript* const other = above ? above->Get<CarScript>() : nullptr;
        if (!other || other == &car)
            continue;
        other->ExplosionPush(PushAside(car, other->Owner()) * splashPower * strength, Vector3(0));
        if (Damage::IsAppliedHere(&car))
            Damage::SendDamage(damage, driver ? driver->index : -1, *other->GetRootNode(), DamageType::splash);
    }
}

// --- delivery truck

void PowerUpsManager::RageAbil::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    vector = item.left;
}

void PowerUpsManager::RageAbil::Action(CarScript& car, const std::vector<std::string>&)
{
    RoundView::Now().Rage(car, vector);
}
