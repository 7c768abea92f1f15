#pragma once
// The car, in every scene that shows one: the player's, a bot's, a network peer's copy, the one in the showroom.
// It steers toward a heading (world yaw, degrees), takes gas and brake, and lives, dies and comes back.
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "vehicle/ButtonClickReciver.h"
#include "vehicle/IControlReciver.h"
#include <array>

class AI_Deathmatch;
class Body;
class BodyRotationScript;
class CarEngine;
class CarSoundsManager;
class Collider;
class DamagerRootNode;
class Driver;
class InvulCar;
class MinimapTokenScript;
class MultiplayerAgentCar;
class NetProblemIndicator;
class Particles;
class PowerUpDial;
class ShopCar;
class WheelPower;
enum class CarParam;
enum class DamageType;

class CarScript : public ButtonClickReciver, public IControlReciver
{
public:
    Signal<CarScript&> onDeath, onRespawn;
    Signal<> onLanding;

    // --- what it is; set before its first frame
    int model = -1;                        // its place in the catalogue, of a template
    const ShopCar* carData = nullptr;      // its entry in the catalogue
    int thisCarIndex() const;              // place of carData in the catalogue, or -1
    std::array<Ref<WheelPower>, 4> Wheels; // front left, front right, rear left, rear right
    Ref<Object> centerOfMass;              // a marker
    Ref<Object> bodyRotPoint;              // what leans in bends
    Vector2 bodyRotationAngles{18, 8};     // how far: roll and pitch, degrees
    Ref<Object> locTreasure, locWeapon;    // where a treasure sits, and where shots begin
    Ref<Object> shadowDecal;               // with the caster of its shadow
    std::array<Ref<Particles>, 2> nitroEffectParticles;
    Body* cachedRigidBody() const;
    Object& cachedTransform() const { return Owner(); }

    // --- who drives it, and what belongs to it in a round
    Driver* GetDriver(); // the participant; none outside of rounds
    void InstalDriver(Driver& driver);
    Ref<AI_Deathmatch> myAi;              // the bot at its wheel, if any
    DamagerRootNode* GetRootNode() const; // its health
    Ref<InvulCar> invul;
    Ref<MinimapTokenScript> myMinimap;
    Ref<Object> myTitle; // the panel with its name
    Ref<CarSoundsManager> localAudio;
    Ref<Object> myEffectObject, lightBeam, quad;
    Ref<Collider> frontCollider; // of the front gear
    void SetTitle(const std::string& title);
    int abstractIndex() { return nextIndex++; } // another number at each call, for what it drops

    // --- its controls
    void SetTargetAngle(float value) override;                      // refused for half a second after a respawn
    void ForceSetTargetAngle(float value) { _targetAngle = value; } // at any time
    float targetAngle() const { return _targetAngle; }
    float WheelAngle() const; // where its first wheel points
    // How far to turn from one heading to another, at most so far to either side.
    static float CalculateNeedRotation(float targAngle, float curRotation, float maxAngle);
    void SetAcceleration(bool isAcc, bool isBack, float power = 1, bool isFromMyltiplayerManager = false);
    void SetInput(bool isAccel, bool isBack, float power = 1) override { SetAcceleration(isAccel, isBack, power); }
    void ChangTormoz(bool isHeld) override; // the brake, in any state of the round
    CarScript* Car() override { return this; }
    bool isAirRotationEnabled = false; // somebody steers: it turns in the air too
    float josticForce = 1;             // how far touch controls steer, 0 to 1

    // --- how it drives
    virtual void SetCarUpgrades(int upLvl, bool isBot); // the catalogue's values at that level
    void SetCarUpgradesTruck();                         // strong, and hardly to be hurt
    void EndlessSet(float speed, float power);
    void DirectCarParamSet(float speed, float power, float newHandling);
    static float GetUpgradeValueByIndex(const ShopCar& car, CarParam param, int level);
    Vector3 GetCurretCarParams() const { return {maxSpeed, enginePower, handling}; }
    float GetEnginePower() const { return enginePower; }
    virtual float MaxSpeed() const;    // m/s; less while it rolls backwards
    virtual float EnginePower() const; // m/s²; less while it gets going
    virtual bool isStartEffect() const;
    virtual bool GetEffect() = 0; // its tyres smoke
    float AImaxSpeedLimit = 1;    // share of the top speed that a bot allows itself
    CarEngine& engine() const;
    float accelerationValue() const; // -1 to 1
    bool isAcceleration() const;     // the engine pulls
    bool isOnAcceleration() const { return isAcceleration(); }
    bool isBackApply() const; // it brakes or reverses
    bool isBackPressed() const;
    bool isAccPressed() const;
    bool isBackRiding() const;   // the car rolls backwards
    float relativeSpeed() const; // share of the top speed; above 1 when it is pushed
    float currentRotation() const { return Owner().Yaw(); }
    float turnWheelAngleMax() const { return _turnWheelAngleMax; } // degrees, at this speed
    float maxWheelAngle() const;
    bool CheckWheelGround() const; // at least one wheel touches the ground
    bool IsAllWheelGround() const;
    bool isWheelHit() const { return _isWheelHit; } // as in the last step
    bool isOnScreen() const { return _isOnScreen; }
    bool isDrift() const;
    void SetDrift(bool on) { isOnDrift = on; }
    void ForceStopDrift() { isOnDrift = false; }
    void ForceDisableDrift() { ForceStopDrift(); }

    // --- nitro and power-ups
    float powerUpNitroTime = 0;   // seconds left; -2 once the end of the nitro has been handled
    void AddNitro(float seconds); // at least so much from now on
    void ApplyNitro(float seconds) { AddNitro(seconds); }
    void NitroParticles(bool on);
    void HideNitroParticles();
    void SetAbility(int abil); // a picked-up charge
    bool IsCanUseAbility(int slot);
    void SetAbilButton(int slot, PowerUpDial& button);
    void StopGutlingGun();
    void OilEffect(float seconds); // it slides

    // --- death and return
    bool isDestroyed = false;
    bool isDeepDeath = false; // it fell below the level
    int waterKiller = -1;     // who is to blame for a death in water
    void DestroyCar(float timeToRespawn, bool isFromNet);
    void DestroyWaterCar(float delay);
    bool isOnWaterDeathNow() const { return waterDeathDelayRoutine.IsRunning(); } // it sinks
    void LeaveWater();                                                            // in time, by a respawn or a teleport
    void AddDeath(float timeToRespawn);
    void InstantSelfKill(DamageType reason, bool useLastDamager);
    void CarReborn(bool withoutInvul);
    void NetRespawnSync(Vector3 position, const Quaternion& rotation);
    void NeedFlip(); // it lies off its wheels for good
    void ExplosionPush(Vector3 addedVelocity, Vector3 angularVelocity);
    virtual void DropBodyRoll();
    void SetCenterOfMass(bool onCenter);  // higher for a wreck, which rolls
    float timeSinceLastTerrainHit = 1000; // seconds since its body touched the ground

    // --- online
    MultiplayerAgentCar* mpAgentUDP() const;
    bool isGMPMaster() const; // this device simulates it, and tells the others
    bool isMy() const;        // no other device simulates it; offline, true for all cars
    Ref<NetProblemIndicator> netProblemIndicator;

    void ReciveClick(Component&) override {}

protected:
    CarScript();
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnStep() override;
    void OnContactBegan(const Contact& hit) override;
    void OnContactStays(const Contact& hit) override;

    virtual void ApplyMotor() = 0;
    virtual void RotateWheels(bool onGround) = 0; // how far they may turn
    virtual void DetachWheels();                  // they fly off a wreck
    virtual void AttachWheels();
    virtual void DetachWheel(WheelPower& wheel) = 0;
    virtual void AttachWheel(WheelPower& wheel) = 0;

    float maxSpeed = -1, enginePower = -1, handling = 0;
    float _turnWheelAngleMax = 0;
    Ref<Body> rigidBody;

private:
    void WearRoundsLight();
    void LookForDriftExit();
    void CountWay();
    void CheckLanding();
    void CheckDeepDeath();
    void SparkAt(const Contact& hit);
    void Tumble();
    void Die(float timeToRespawn);
    void RespawnAction();
    void ShowLights(bool on);
    Routine InitBuff();
    Routine RespawnRoutine(float wait);
    Routine NetworkLostRoutine(float wait);
    Routine FlipTest();
    Routine WaterDeathDelay(float wait);
    Routine BlockTargetAngle();

    Ref<DamagerRootNode> myRootNode;
    Ref<BodyRotationScript> bodyRollScript;
    mutable Ref<CarEngine> _engine;
    Ref<Driver> cachedDriver;
    RoutineHandle deathCorontine, flipTestCoroutine, waterDeathDelayRoutine;
    float _targetAngle = 0;
    bool isCanSetTargetAngle = true;
    bool isOnDrift = false;
    float exitFromDriftByAngle = 0.5f; // seconds left
    double lastClickBackTime = 0;
    bool wasBackPress = false;
    bool _isOnScreen = true, _isWheelHit = false, wasOnGround = true;
    Vector3 wasPos{0};
    float defaultMass = 0;
    int nextIndex = 0;
};
