// Contacts, death and respawn of a car.
#include "app/Constants.h"
#include "app/Screens.h"
#include "combat/BoosterManager.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "profile/StatSystem.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "vehicle/BodyRotationScript.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include "vehicle/CarSoundsManager.h"
#include "vehicle/PlayerInputReciver.h"
#include "vehicle/WheelPower.h"

static constexpr float FlipWait = 2.5f;    // seconds that a car must be off its wheels before it respawns
static constexpr float FastestPush = 30;   // m/s, limit after an explosion
static constexpr float HeadingHold = 0.5f; // seconds after a respawn in which steering is ignored

// --- contacts

void CarScript::OnContactBegan(const Contact& hit)
{
    if (hit.other.Layer() == Constants::LayerFootball)
        return;
    if (hit.other.Layer() == Constants::LayerTerrain)
        timeSinceLastTerrainHit = 0;
    SparkAt(hit);
}

// Slows the car down while it scrapes along a wall. Otherwise, letting the wall guide the car would be as fast as
// steering.
static void Scrape(Body& car, float topSpeed)
{
    // `left`: fraction of the top speed up to which scraping costs nothing. `cost`: fraction of the excess speed that
    // is lost per second.
    constexpr float left = 0.5f, cost = 2.5f;
    const Vector3 velocity = car.Velocity();
    const float speed = Length(velocity), above = speed - left * topSpeed;
    if (above > 0)
        car.SetVelocity(velocity * (1 - cost * Clock::Step * above / speed));
}

void CarScript::OnContactStays(const Contact& hit)
{
    if (!isDestroyed && hit.other.Layer() == Constants::LayerTerrain)
        timeSinceLastTerrainHit = 0;
    if (!isDestroyed && hit.other.Layer() == Constants::LayerWalls)
        Scrape(*rigidBody, MaxSpeed());
}

void CarScript::SparkAt(const Contact& hit)
{
    if (hit.points.empty())
        return;
    const ContactPoint& first = hit.points[0];
    const bool isFast = Length(hit.velocity) >= Constants::instance().Collision_minimalSpeed;
    using Sparkle = Object*(Vector3, const Quaternion&);
    const auto show = [&](Sparkle sparkle) { sparkle(first.position, LookAlong(-hit.velocity)); };
    if (isDestroyed)
    {
        if (isFast)
            ObjectCache::CollisionSparkleMetal(first.position, NoTurn);
        return;
    }
    if (!CarServices::IsOnScreen(Owner().Position()) || first.own->Owner().Tag() == "tire" ||
        first.other->Owner().Tag() == "tire")
        return;
    if (hit.other.Layer() == Constants::LayerPlayerCars && RoundView::Now().MyCar() == this)
        show(ObjectCache::CollisionSparkleCarToWall);
    const bool isRolling = hit.other.Layer() == Constants::LayerTerrain && CheckWheelGround();
    if (!isFast || isRolling)
        return;
    const std::string tag = hit.body ? hit.body->Owner().Tag() : "";
    const bool isWall = hit.other.Layer() == Constants::LayerWalls;
    if (localAudio)
        localAudio->Impact(tag == "wood" || tag == "rubber" ? tag
                           : isWall                         ? "rock"
                                                            : "metal",
                           std::abs(Dot(hit.velocity, first.normal)));
    if (isWall)
        show(AngleBetween(hit.velocity, first.normal) > 30 ? ObjectCache::CollisionSparkleCarToWall
                                                           : ObjectCache::CollisionSparkleMetal);
    else if (first.other->Owner().Tag() != "softBody")
        show(tag == "rubber"   ? ObjectCache::CollisionSparkleTire
             : tag == "wood"   ? ObjectCache::CollisionSparkleWood
             : tag == "barrel" ? ObjectCache::CollisionSparkleBarrel
                               : ObjectCache::CollisionSparkleMetal);
}

// --- death

void CarScript::DestroyCar(float timeToRespawn, bool isFromNet)
{
    if (isDestroyed)
        return;
    if (const RoundView& round = RoundView::Now(); round.MyCar() == this && (!round.IsRound() || round.RespaunAfter()))
        ObjectCache::CarRespawnTimer(Owner());
    DetachWheels();
    if (!myRootNode->IsDead())
        myRootNode->DestroyRootNode(isFromNet);
    if (!myRootNode->isSilentDeath() && isMy())
        Tumble();
    AddDeath(timeToRespawn);
}

void CarScript::Tumble()
{
    const Vector3 way = rigidBody->Velocity() / 5.f;
    const Vector3 push = Vector3{Dice::Float(-0.5f, 0.5f), Dice::Float(-0.5f, 0.5f), Dice::Float(-0.5f, 0.5f)} + way;
    const Vector3 turn = Vector3{Dice::Float(-0.5f, 0.5f), Dice::Float(-0.5f, 0.5f), Dice::Float(-5, -4)} + way;
    rigidBody->SetVelocity(Vector3(0));
    rigidBody->AddTurn(turn, Push::Velocity);
    rigidBody->Add((push + Up) * 5.f, Push::Velocity);
}

void CarScript::AddDeath(float timeToRespawn)
{
    const bool isMine = RoundView::Now().MyCar() == this;
    if (isMine && BoosterManager::IsBoosterEnabled(BoosterType::respawn))
        timeToRespawn = std::max(0.f, timeToRespawn - BoosterManager::GetBoosterValue(BoosterType::respawn));
    Die(timeToRespawn);
    if (!RoundView::Now().IsRound())
        return;
    if (Driver* driver = GetDriver())
        ++driver->LvlDeath;
    myRootNode->AddKills();
    if (isMine)
        StatSystem::AddValue(1, StatisticKeys::Deaths);
}

void CarScript::Die(float timeToRespawn)
{
    powerUpNitroTime = 0;
    Driver* const driver = GetDriver();
    if (driver && driver->powerups)
        for (const auto& powerUp : driver->powerups->powerups)
            powerUp->ActionBreak();
    ShowLights(false);
    NitroParticles(false);
    isDestroyed = true;
    SetCenterOfMass(true);
    onDeath(*this); // raised before RespawnCar, which can respawn the car immediately

    RoundView& round = RoundView::Now();
    if (round.IsRound() && !round.RespaunAfter())
        round.RespawnCar(*this);
    else if (driver && round.IsLost(*driver))
        deathCorontine = StartRoutine(NetworkLostRoutine(timeToRespawn));
    else if (round.IsRound() || CarServices::HasAutonomousBot(*this))
        deathCorontine = StartRoutine(RespawnRoutine(timeToRespawn));
}

Routine CarScript::RespawnRoutine(float wait)
{
    co_yield Seconds(wait);
    // Remote cars are respawned by their own clients.
    if (!myRootNode->IsDead() || !isMy() || RoundView::Now().DeadStayDead())
        co_return;
    if (RoundView::Now().IsRound())
        RespawnAction();
    else
        CarServices::RespawnAutonomousBot(*this);
}

void CarScript::RespawnAction()
{
    RoundView::Now().RespawnCar(*this);
    _targetAngle = currentRotation();
    PlayerInputReciver::CheckCarRespawn(*this, PlayerInputReciver::INPUT_PRIORITY_CAR);
    StartRoutine(BlockTargetAngle());
    if (bodyRollScript)
        bodyRollScript->DropRoll();
}

Routine CarScript::BlockTargetAngle() // so that input from before the respawn doesn't turn the car
{
    isCanSetTargetAngle = false;
    co_yield Seconds(HeadingHold);
    isCanSetTargetAngle = true;
}

void CarScript::CarReborn(bool withoutInvul)
{
    deathCorontine.Stop(); // otherwise it would end the next death too early
    LeaveWater();
    myRootNode->Reborn();
    CameraCar::JumpAfter(*this);
    if (!withoutInvul && invul)
        invul->StartInvul(invul->invulTime, InvulCar::Effect::Blink);
    ShowLights(true);
    AttachWheels();
    isDestroyed = isDeepDeath = false;
    rigidBody->SetMass(defaultMass);
    rigidBody->SetVelocity(Vector3(0));
    rigidBody->SetAngularVelocity(Vector3(0));
    SetCenterOfMass(false);
    onRespawn(*this);
    for (const Ref<WheelPower>& wheel : Wheels)
        wheel->isRespawned = true;
}

void CarScript::NetRespawnSync(Vector3 position, const Quaternion& rotation)
{
    Owner().SetPose(position, rotation);
    PlayerInputReciver::CheckCarRespawn(*this, PlayerInputReciver::INPUT_PRIORITY_CAR);
    SetTargetAngle(currentRotation());
}

void CarScript::ShowLights(bool on)
{
    for (const Ref<Object>& light : {lightBeam, quad})
        if (light)
            light->SetActive(on);
}

Routine CarScript::NetworkLostRoutine(float wait)
{
    while ((wait -= Clock::UnscaledFrameTime()) > 0)
        co_yield NextFrame();
    if (myTitle)
        myTitle->SetActive(false);
    Owner().SetActive(false);
}

void CarScript::DetachWheels()
{
    for (const Ref<WheelPower>& wheel : Wheels)
        DetachWheel(*wheel);
}

void CarScript::AttachWheels()
{
    for (const Ref<WheelPower>& wheel : Wheels)
        AttachWheel(*wheel);
}

// --- falls, water and cars off their wheels

void CarScript::CheckDeepDeath()
{
    const Vector3 lowest = centerOfMass ? centerOfMass->Position() : Owner().Position();
    if (lowest.y >= Constants::deepDeathHight || isDestroyed || myRootNode->IsDead() ||
        waterDeathDelayRoutine.IsRunning() || !isMy())
        return;
    myRootNode->DeepDeath(*this);
    InstantSelfKill(DamageType::deepDeath, true);
}

void CarScript::DestroyWaterCar(float delay)
{
    if (isDestroyed || waterDeathDelayRoutine.IsRunning())
        return;
    waterKiller = myRootNode->lastTouchCar();
    if (localAudio)
        localAudio->CarDestroy();
    ObjectCache::WaterDeath(Owner().Position() + Up);
    rigidBody->drag = 5.5f;
    rigidBody->angularDrag = 2;
    // Also for remote cars, because LeaveWater() does nothing without it.
    waterDeathDelayRoutine = StartRoutine(WaterDeathDelay(delay));
}

Routine CarScript::WaterDeathDelay(float wait)
{
    LogInfo("WaterDeathDelay ", wait);
    co_yield Seconds(wait);
    if (isMy())
        InstantSelfKill(DamageType::waterDeath, true);
}

void CarScript::LeaveWater()
{
    if (!waterDeathDelayRoutine.IsRunning())
        return;
    waterDeathDelayRoutine.Stop(); // otherwise the car would die on the road
    rigidBody->drag = 0.1f;
    rigidBody->angularDrag = 0.5f;
    if (localAudio)
        localAudio->CarReborn();
}

void CarScript::InstantSelfKill(DamageType reason, bool useLastDamager)
{
    int blamed = -1;
    if (useLastDamager)
        blamed = reason == DamageType::waterDeath ? waterKiller : myRootNode->lastDamageMaker();
    if (const Driver* driver = GetDriver(); blamed < 0 && driver)
        blamed = driver->index;
    Damage hit(1, reason, blamed);
    myRootNode->ReciveDamage(hit, /*isInstantKill=*/true);
}

Routine CarScript::FlipTest()
{
    co_yield Seconds(FlipWait);
    NeedFlip();
}

void CarScript::NeedFlip()
{
    if (Screens::IsGarageShown())
        return;
    RoundView& round = RoundView::Now();
    if (!round.IsRound())
        CarServices::RespawnAutonomousBot(*this);
    else if (round.IsPlay() && !isDestroyed)
        round.RespawnCar(*this);
}

void CarScript::SetTitle(const std::string& title)
{
    const RoundView& round = RoundView::Now();
    myTitle = CarServices::AddTitle(*this, title, round.NameColor(*this), round.SetName());
}

void CarScript::ExplosionPush(Vector3 addedVelocity, Vector3 angularVelocity)
{
    if (!isMy())
        return;
    const Vector3 velocity = rigidBody->Velocity() + addedVelocity;
    const float speed = Length(velocity);
    rigidBody->SetVelocity(speed > FastestPush ? velocity * (FastestPush / speed) : velocity);
    rigidBody->SetAngularVelocity(angularVelocity);
}
