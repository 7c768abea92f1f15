#pragma once
// The car in every scene: driven by the player, a bot or a remote player, or on display in the garage. It steers
// towards a heading (world yaw in degrees), accelerates and brakes, dies and respawns.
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

    // --- setup, before the first frame
    int model = -1;                        // index in Library::shop_Cars, set by the template
    const ShopCar* carData = nullptr;      // entry in Library::shop_Cars
    int thisCarIndex() const;              // index of carData, or -1
    std::array<Ref<WheelPower>, 4> Wheels; // front left, front right, rear left, rear right
    Ref<Object> centerOfMass;
    Ref<Object> bodyRotPoint;           // the part that leans in bends
    Vector2 bodyRotationAngles{18, 8};  // maximum roll and pitch of bodyRotPoint, degrees
    Ref<Object> locTreasure, locWeapon; // mount point of a treasure; muzzle
    Ref<Object> shadowDecal;            // has the FakeShadowCaster
    std::array<Ref<Particles>, 2> nitroEffectParticles;
    Body* cachedRigidBody() const;
    Object& cachedTransform() const { return Owner(); }

    // --- driver, and objects that belong to the car in a round
    Driver* GetDriver(); // null if the car has none, for example in the garage
    void InstalDriver(Driver& driver);
    Ref<AI_Deathmatch> myAi;              // bot that drives the car, or null
    DamagerRootNode* GetRootNode() const; // the car's health
    Ref<InvulCar> invul;
    Ref<MinimapTokenScript> myMinimap;
    Ref<Object> myTitle; // name panel
    Ref<CarSoundsManager> localAudio;
    Ref<Object> myEffectObject, lightBeam, quad;
    Ref<Collider> frontCollider; // collider of the front gear
    void SetTitle(const std::string& title);
    int abstractIndex() { return nextIndex++; } // a new number on each call, for mines and puddles

    // --- controls
    void SetTargetAngle(float value) override;                      // ignored just after a destroyed car has respawned
    void ForceSetTargetAngle(float value) { _targetAngle = value; } // never ignored
    float targetAngle() const { return _targetAngle; }
    float WheelAngle() const; // heading of the front left wheel
    // Returns the turn from one heading to another, limited to maxAngle in both directions.
    static float CalculateNeedRotation(float targAngle, float curRotation, float maxAngle);
    void SetAcceleration(bool isAcc, bool isBack, float power = 1, bool isFromMyltiplayerManager = false);
    void SetInput(bool isAccel, bool isBack, float power = 1) override { SetAcceleration(isAccel, isBack, power); }
    void ChangTormoz(bool isHeld) override; // brake; works in any state of the round
    CarScript* Car() override { return this; }
    bool isAirRotationEnabled = false; // the car also turns in the air; true while the local player steers
    float josticForce = 1;             // factor for the maximum steering angle, 0 to 1

    // --- driving
    virtual void SetCarUpgrades(int upLvl, bool isBot); // uses the shop's values for this level; bots can be weaker
    void SetCarUpgradesTruck();                         // fixed values of a strong, almost indestructible truck
    void EndlessSet(float speed, float power);
    void DirectCarParamSet(float speed, float power, float newHandling);
    static float GetUpgradeValueByIndex(const ShopCar& car, CarParam param, int level);
    Vector3 GetCurretCarParams() const { return {maxSpeed, enginePower, handling}; }
    float GetEnginePower() const { return enginePower; }
    virtual float MaxSpeed() const;    // m/s; lower while moving backwards
    virtual float EnginePower() const; // m/s² from each driven wheel; lower when starting
    virtual bool isStartEffect() const;
    virtual bool GetEffect() = 0; // returns whether the tyres spin or slide; not used by any effect
    float AImaxSpeedLimit = 1;    // factor for the top speed while a bot drives; 1 for players
    CarEngine& engine() const;
    float accelerationValue() const; // positive: gas, negative: brake or reverse
    bool isAcceleration() const;
    bool isOnAcceleration() const { return isAcceleration(); }
    bool isBackApply() const; // braking or reversing
    bool isBackPressed() const;
    bool isAccPressed() const;
    bool isBackRiding() const;
    float relativeSpeed() const; // fraction of the top speed; can exceed 1
    float currentRotation() const { return Owner().Yaw(); }
    float turnWheelAngleMax() const { return _turnWheelAngleMax; } // degrees, at the current speed
    float maxWheelAngle() const;
    bool CheckWheelGround() const; // at least one wheel touches the ground
    bool IsAllWheelGround() const;
    bool isWheelHit() const { return _isWheelHit; } // a wheel touched the ground in the last physics step
    bool isOnScreen() const { return _isOnScreen; }
    bool isDrift() const;
    void SetDrift(bool on) { isOnDrift = on; }
    void ForceStopDrift() { isOnDrift = false; }
    void ForceDisableDrift() { ForceStopDrift(); }

    // --- nitro and power-ups
    float powerUpNitroTime = 0;   // seconds left; -2 after the end has been handled
    void AddNitro(float seconds); // extends the nitro to at least this time
    void ApplyNitro(float seconds) { AddNitro(seconds); }
    void NitroParticles(bool on);
    void HideNitroParticles();
    void SetAbility(int abil); // adds a picked-up charge
    bool IsCanUseAbility(int slot);
    void SetAbilButton(int slot, PowerUpDial& button);
    void StopGutlingGun();
    void OilEffect(float seconds);

    // --- death and respawn
    bool isDestroyed = false;
    bool isDeepDeath = false; // fell off the level; stays false if the fall counts as a ram
    int waterKiller = -1;     // participant who gets the credit for a death in water
    void DestroyCar(float timeToRespawn, bool isFromNet);
    void DestroyWaterCar(float delay);
    bool isOnWaterDeathNow() const { return waterDeathDelayRoutine.IsRunning(); }
    void LeaveWater(); // cancels a death in water, after a respawn or teleport
    void AddDeath(float timeToRespawn);
    void InstantSelfKill(DamageType reason, bool useLastDamager);
    void CarReborn(bool withoutInvul);
    void NetRespawnSync(Vector3 position, const Quaternion& rotation);
    void NeedFlip(); // respawns a car that can't get back on its wheels
    void ExplosionPush(Vector3 addedVelocity, Vector3 angularVelocity);
    virtual void DropBodyRoll();
    void SetCenterOfMass(bool onCenter);  // true: higher, so that a wreck rolls over
    float timeSinceLastTerrainHit = 1000; // seconds since the car's body touched the ground, counted up to 0.1

    // --- online
    MultiplayerAgentCar* mpAgentUDP() const;
    bool isGMPMaster() const; // this device simulates the car and sends its state
    bool isMy() const;        // no other device simulates the car; always true when offline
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
    virtual void RotateWheels(bool onGround) = 0; // updates the maximum steering angle
    virtual void DetachWheels();
    virtual void AttachWheels();
    virtual void DetachWheel(WheelPower& wheel) = 0;
    virtual void AttachWheel(WheelPower& wheel) = 0;

    float maxSpeed = -1, enginePower = -1, handling = 0;
    float _turnWheelAngleMax = 0;
    Ref<Body> rigidBody;

private:
    void AttachRoundLights();
    void LookForDriftExit();
    void CountDistance();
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
    float exitFromDriftByAngle = 0.5f; // seconds of driving straight ahead until the drift ends
    double lastClickBackTime = 0;
    bool wasBackPress = false;
    bool _isOnScreen = true, _isWheelHit = false, wasOnGround = true;
    Vector3 wasPos{0};
    float defaultMass = 0;
    int nextIndex = 0;
};
