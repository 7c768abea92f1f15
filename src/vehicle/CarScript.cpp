#include "vehicle/CarScript.h"

#include "app/Constants.h"
#include "app/Screens.h"
#include "combat/DamagerRootNode.h"
#include "combat/Debuffs.h"
#include "combat/InvulCar.h"
#include "combat/PowerUpDial.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Particles.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/storage/Texts.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "profile/StatSystem.h"
#include "round/Driver.h"
#include "round/MultiplayerAgentCar.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "vehicle/BodyRotationScript.h"
#include "vehicle/CarEngine.h"
#include "vehicle/CarServices.h"
#include "vehicle/CarSoundsManager.h"
#include "vehicle/FakeShadow.h"
#include "vehicle/WheelPower.h"

static constexpr float groundPushPower = 500;  // kg; extra weight that presses the car to the ground
static constexpr float DriftTap = 0.2f;        // seconds; a shorter tap on the brake starts or ends a drift
static constexpr float StuckSpeedSquared = 10; // m²/s²; a slower car off its wheels is stuck

CarScript::CarScript() = default;

void CarScript::OnCreated()
{
    if (!carData && model >= 0)
    {
        const std::vector<ShopCar>& cars = Library::instance().shop_Cars;
        if (model >= int(cars.size()))
            LogError(Owner().Path(), ": there is no car with model=", model, "; write 0 to ", cars.size() - 1);
        carData = &cars[std::min(std::size_t(model), cars.size() - 1)];
    }
    rigidBody = Owner().Get<Body>();
    defaultMass = rigidBody ? rigidBody->Mass() : 0;
    localAudio = Owner().GetBelow<CarSoundsManager>(true);
    SetTargetAngle(currentRotation());
    if (RoundView::Now().IsRound())
        invul = Owner().Add<InvulCar>();
    myRootNode = Owner().Get<DamagerRootNode>();
}

void CarScript::OnStarted()
{
    if (OnlineRound* online = OnlineRound::Now())
        online->AddNetProblemIndicator(*this);
    if (bodyRotPoint)
    {
        bodyRollScript = bodyRotPoint->Add<BodyRotationScript>();
        bodyRollScript->maxAngles = bodyRotationAngles;
        bodyRollScript->DropRoll();
    }
    if (Screens::IsGarageShown())
    {
        myRootNode->SetOn(false);
        if (invul)
            invul->SetOn(false);
        return;
    }
    StartRoutine(InitBuff());
    AttachRoundLights();
    SetTargetAngle(currentRotation());
    SetCenterOfMass(false);
    if (nitroEffectParticles[0] && nitroEffectParticles[1])
    {
        for (const Ref<Particles>& flame : nitroEffectParticles)
            flame->Play();
        NitroParticles(false);
    }
    GetDriver();
}

void CarScript::AttachRoundLights()
{
    const RoundView& round = RoundView::Now();
    if (const Object* beam = round.LightBeam())
        lightBeam = Copy(*beam, &Owner());
    const FakeShadowCaster* const caster = shadowDecal ? shadowDecal->Get<FakeShadowCaster>() : nullptr;
    if (const Object* shadow = round.ShadowQuad(); shadow && caster && caster->shadow())
    {
        quad = Copy(*shadow, caster->shadow());
        quad->SetLocalPosition({0, 0.1f, -2});
    }
}

int CarScript::thisCarIndex() const
{
    return carData ? carData->index : -1;
}

Body* CarScript::cachedRigidBody() const
{
    return rigidBody.Get();
}

DamagerRootNode* CarScript::GetRootNode() const
{
    return myRootNode.Get();
}

Driver* CarScript::GetDriver()
{
    if (!cachedDriver)
        cachedDriver = RoundView::Now().GetDriverByCar(this);
    return cachedDriver.Get();
}

void CarScript::InstalDriver(Driver& driver)
{
    cachedDriver = driver;
}

MultiplayerAgentCar* CarScript::mpAgentUDP() const
{
    return myRootNode ? myRootNode->mpAgentUDP.Get() : nullptr;
}

bool CarScript::isGMPMaster() const
{
    const MultiplayerAgentCar* const agent = mpAgentUDP();
    return agent && agent->currentState() == MultiplayerAgentCar::NetState::Master;
}

bool CarScript::isMy() const
{
    const MultiplayerAgentCar* const agent = mpAgentUDP();
    return !agent || agent->isMy();
}

// --- controls

void CarScript::SetTargetAngle(float value)
{
    if (isCanSetTargetAngle)
        _targetAngle = value;
}

float CarScript::WheelAngle() const
{
    return Wheels[0]->Owner().Yaw();
}

float CarScript::CalculateNeedRotation(float targAngle, float curRotation, float maxAngle)
{
    return std::clamp(DeltaAngle(curRotation, targAngle), -maxAngle, maxAngle);
}

void CarScript::SetAcceleration(bool isAcc, bool isBack, float power, bool)
{
    if (!RoundView::Now().CarsDrive())
        return;
    if (isBack != wasBackPress)
    {
        const double now = Clock::Now();
        if (isBack)
            lastClickBackTime = now;
        else if (now - lastClickBackTime < DriftTap)
        {
            isOnDrift = !isDrift();
            lastClickBackTime = 0;
        }
        wasBackPress = isBack;
    }
    CarEngine& motor = engine();
    motor.isPressGas = isAcc;
    motor.isPressBack = isBack;
    motor.accelerationRatio = power;
}

void CarScript::ChangTormoz(bool isHeld)
{
    engine().isPressBack = isHeld;
}

// --- driving

CarEngine& CarScript::engine() const
{
    if (CarEngine* known = _engine.Get()) // cached, because each wheel calls this several times per step
        return *known;
    _engine = Owner().Get<CarEngine>();
    if (!_engine)
        _engine = Owner().Add<CarEngine>();
    return *_engine;
}

float CarScript::accelerationValue() const
{
    return engine().acceleration();
}

bool CarScript::isAcceleration() const
{
    return engine().isOnAcceleration();
}

bool CarScript::isBackApply() const
{
    return engine().isOnBreak();
}

bool CarScript::isBackPressed() const
{
    return engine().isPressBack;
}

bool CarScript::isAccPressed() const
{
    return engine().isPressGas;
}

bool CarScript::isBackRiding() const
{
    return engine().isBackRiding;
}

void CarScript::SetCarUpgrades(int upLvl, bool isBot)
{
    const PlayerScript& player = PlayerScript::playerScript();
    maxSpeed = carData->GetCarParamValue(CarParam::Speed, upLvl) * (isBot ? player.BotDowngradeSpeedMultipler() : 1);
    enginePower = carData->GetCarParamValue(CarParam::Acceleration, upLvl);
    handling = carData->GetCarParamValue(CarParam::Handling, upLvl);
    if (isBot)
        myRootNode->SetBotHPmodificator(player.BotDowngradeHealthMultipler());
}

float CarScript::GetUpgradeValueByIndex(const ShopCar& car, CarParam param, int level)
{
    return car.GetCarParamValue(param, level);
}

void CarScript::SetCarUpgradesTruck()
{
    DirectCarParamSet(30, 16, 0.9f);
    myRootNode->SetMaxHP(99999);
}

void CarScript::EndlessSet(float speed, float power)
{
    maxSpeed = speed;
    enginePower = power;
}

void CarScript::DirectCarParamSet(float speed, float power, float newHandling)
{
    EndlessSet(speed, power);
    handling = newHandling;
}

float CarScript::MaxSpeed() const
{
    return maxSpeed * (isBackRiding() ? 0.9f : 1);
}

float CarScript::relativeSpeed() const
{
    return rigidBody ? Length(rigidBody->Velocity()) / (MaxSpeed() * AImaxSpeedLimit) : 0;
}

bool CarScript::isStartEffect() const
{
    return relativeSpeed() < Constants::instance().StartEffectSpeed && isAcceleration() && _isWheelHit;
}

float CarScript::EnginePower() const
{
    return isStartEffect() ? enginePower * Constants::instance().StartEffect : enginePower;
}

bool CarScript::isDrift() const
{
    return isOnDrift && Constants::instance().isDriftAlowed;
}

float CarScript::maxWheelAngle() const
{
    return isDrift() ? Constants::instance().maxDriftWheellAngle : Constants::instance().CarWheelMaxAngle;
}

bool CarScript::CheckWheelGround() const
{
    return std::ranges::any_of(Wheels, [](const Ref<WheelPower>& wheel) { return wheel->wasInGround; });
}

bool CarScript::IsAllWheelGround() const
{
    return std::ranges::all_of(Wheels, [](const Ref<WheelPower>& wheel) { return wheel->wasInGround; });
}

void CarScript::SetCenterOfMass(bool onCenter)
{
    const Vector3 marker = centerOfMass ? centerOfMass->LocalPosition() : Vector3(0);
    rigidBody->SetMassCenter(onCenter ? marker + Up * 0.5f : marker);
}

void CarScript::DropBodyRoll()
{
    if (bodyRotPoint)
        bodyRotPoint->SetLocalRotation(NoTurn);
}

void CarScript::OnFrame()
{
    _isOnScreen = CarServices::IsOnScreen(Owner().Position());
    if (isDestroyed || !RoundView::Now().CarsLive())
        return;
    if (powerUpNitroTime > 0)
        powerUpNitroTime -= Clock::FrameTime() * Clock::Scale();
    else if (powerUpNitroTime > -1)
    {
        NitroParticles(false);
        powerUpNitroTime = -2;
    }
    if (Input::WentDown(Key::M) && RoundView::Now().MyCar() == this)
        isOnDrift = !isDrift();
    if (isDrift() && !isBackApply() && Constants::instance().isNormalDriftExit)
        LookForDriftExit();
    RotateWheels(_isWheelHit);
}

void CarScript::LookForDriftExit()
{
    const Constants& constants = Constants::instance();
    if (relativeSpeed() < constants.driftExitVelocity)
    {
        isOnDrift = false;
        LogInfo("Stop Drift by velocity");
        return;
    }
    if (AngleBetween(rigidBody->Velocity(), Owner().Forward()) < constants.driftExitAngle && exitFromDriftByAngle > 0)
    {
        exitFromDriftByAngle -= Clock::FrameTime();
        if (exitFromDriftByAngle > 0)
            return;
        isOnDrift = false;
        LogInfo("Stop Drift by Angle");
    }
    exitFromDriftByAngle = constants.driftExitAngleTime;
}

void CarScript::OnStep()
{
    if (!RoundView::Now().CarsDrive())
        return;
    if (Constants::instance().isNormalDriftExit && isDrift() && !IsAllWheelGround())
        isOnDrift = false;
    ApplyMotor();
    _isWheelHit = CheckWheelGround();
    if (RoundView::Now().MyCar() == this)
        CountDistance();
    CheckLanding();
    if (std::exchange(myRootNode->needToUpdateMass, false))
        SetCenterOfMass(false);
    CheckDeepDeath();
    if (!myRootNode->IsDead())
        rigidBody->Add(Vector3(0, -9.81f, 0) * groundPushPower);
}

void CarScript::CountDistance()
{
    constexpr float farthest = 5; // metres per step; a longer way is a respawn or teleport
    const Vector3 position = Owner().Position();
    const float way = wasPos == Vector3(0) ? 0 : Distance(wasPos, position);
    if (way > 0.01f && way < farthest)
        StatSystem::AddValue(way, _isWheelHit ? StatisticKeys::WayLength : StatisticKeys::JumpDistance);
    wasPos = position;
}

void CarScript::CheckLanding()
{
    // A car on its side between two rocks can still have a wheel on the ground.
    const bool stands = _isWheelHit && (isDestroyed || Owner().Up().y > 0.4f);
    if (!wasOnGround && stands)
    {
        onLanding();
        flipTestCoroutine.Stop();
    }
    else if (!wasOnGround && isMy() && !flipTestCoroutine.IsRunning() &&
             LengthSquared(rigidBody->Velocity()) < StuckSpeedSquared)
        flipTestCoroutine = StartRoutine(FlipTest());
    wasOnGround = stands;
}

// --- nitro and power-ups

void CarScript::AddNitro(float seconds)
{
    powerUpNitroTime = std::max(powerUpNitroTime, seconds);
}

void CarScript::NitroParticles(bool on)
{
    if (!nitroEffectParticles[0] || !nitroEffectParticles[1] || nitroEffectParticles[0]->emits == on)
        return;
    for (const Ref<Particles>& flame : nitroEffectParticles)
    {
        if (on)
            flame->Play();
        flame->SetEmission(on);
        for (int glow = 0; glow < flame->Owner().ChildCount(); ++glow)
            flame->Owner().Child(glow).SetActive(on);
    }
}

void CarScript::HideNitroParticles()
{
    for (const Ref<Particles>& flame : nitroEffectParticles)
        if (flame)
            flame->Clear();
}

Routine CarScript::InitBuff() // no power-ups for the first seconds of a round
{
    constexpr float wait = 10, shortestCooldown = 0.1f;
    co_yield Seconds(1);
    const Driver* driver = GetDriver();
    if (!driver || !driver->powerups || !RoundView::Now().IsRound())
        co_return;
    for (const auto& powerUp : driver->powerups->powerups)
    {
        powerUp->delay = wait;
        powerUp->cooldown = std::max(powerUp->cooldown, shortestCooldown);
    }
}

bool CarScript::IsCanUseAbility(int slot)
{
    const Driver* driver = GetDriver();
    return driver && driver->powerups && driver->powerups->IsCanUseAbility(slot);
}

void CarScript::SetAbilButton(int slot, PowerUpDial& button)
{
    const Driver* driver = GetDriver();
    if (driver && driver->powerups)
        driver->powerups->SetAbilButton(slot, button);
}

void CarScript::StopGutlingGun()
{
    const Driver* driver = GetDriver();
    if (driver && driver->powerups)
        driver->powerups->powerups[int(PowerUpType::Fire)]->ActionBreak();
}

void CarScript::OilEffect(float seconds)
{
    Owner().Add<OilPuddleDebuffScript>().time = seconds;
}

void CarScript::SetAbility(int abil)
{
    const Driver* driver = GetDriver();
    if (!driver || !driver->powerups)
        return;
    if (driver->powerups->IsCanReload(abil))
        driver->powerups->ReloadAbility(abil);
    else if (RoundView::Now().MyCar() == this)
        RoundView::Now().Message(Texts::Get(Constants::OverpickPowerupsMassage), Constants::instance().OverpickPowerups,
                                 driver->powerups->powerups[std::size_t(abil)]->icon);
}

DESCRIBE(ButtonClickReciver, Component);
DESCRIBE(CarScript, ButtonClickReciver, model, Wheels, centerOfMass, bodyRotPoint, bodyRotationAngles, locTreasure,
         locWeapon, shadowDecal, nitroEffectParticles);
