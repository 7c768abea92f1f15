#pragma once
// What cars, weapons and effects need to know about the current round. Some of it is queried in almost every physics
// step. The defaults apply outside rounds, where everything is allowed. Rounds, lessons and test scenes override them.
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"
#include "profile/GameType.h"
#include <memory>
#include <optional>
#include <span>
#include <string>

class Body;
class CarScript;
class Driver;
class EnvironmentSetting;
class Object;
enum class DamageType;

class RoundView
{
public:
    virtual ~RoundView() = default;
    static RoundView& Now();
    static void Begin(RoundView& round, const Referable& owner); // until the owner is destroyed or another round begins

    virtual bool IsRound() const { return false; }
    virtual bool isTutorialRound() const { return false; }
    virtual ::GameType GameType() const { return ::GameType::error; }

    // --- state of the round
    virtual bool CarsDrive() const { return true; } // during play, after it, and in briefings that allow it
    virtual bool CarsLive() const { return true; }  // cars are updated; in football also before the kick-off
    virtual bool IsPlay() const { return true; }
    virtual bool HasBegun() const { return true; } // true during play and afterwards; false again before a new kick-off
    virtual void FirstTap() {}                     // the player is ready to start
    virtual float gamePlayeTime() const;           // seconds of play; outside rounds, since the game started
    static float inGameTimeFloat() { return Now().gamePlayeTime(); }

    // --- drivers
    virtual CarScript* MyCar() const { return nullptr; } // the local player's
    virtual std::span<const std::unique_ptr<Driver>> Drivers() const { return {}; }
    virtual Driver* GetDriverByCar(const CarScript* /*car*/) const { return nullptr; }
    virtual const CarScript* LeadingCar() { return nullptr; } // as shown to the player; may be null
    virtual CarScript* GetPlayerCarByRigidbody(const Body* /*body*/) { return nullptr; }
    virtual bool IsLastDamagerMe(int /*participant*/) const { return false; } // returns true for the local player

    // --- damage
    virtual bool CountsHits() const { return false; } // true: hits are credited to the attacker
    virtual void DriverKillDriver(int /*killer*/, int /*victim*/, DamageType, float /*eventTime*/, bool /*isFromNet*/)
    {
    }
    virtual void AddScoreOther(int /*participant*/, float /*score*/) {} // ignores participant -1
    // A car has touched the carrier of the ball or treasure.
    virtual void PlayerReciveDamage(Ref<CarScript> /*from*/, float /*percent*/, bool /*isFromNet*/) {}

    // --- destroyed cars
    virtual bool RespaunAfter() const { return true; }  // false: RespawnCar is called at once
    virtual bool DeadStayDead() const { return false; } // true: the round itself respawns destroyed cars later
    virtual bool IsLost(const Driver& /*driver*/) const { return false; } // has disconnected, and won't respawn
    virtual void RespawnCar(CarScript& /*car*/) {}
    virtual const Object* PlaceOf(const Driver& /*driver*/) { return nullptr; } // where the driver would respawn now
    virtual bool Reborned() const { return false; } // detached parts fly back to the respawned car

    // --- appearance
    virtual bool SetName() const { return true; } // cars show the driver's name
    virtual Color NameColor(const CarScript& car) const;
    virtual std::string_view NameIcon(const CarScript& /*car*/) { return ""; } // marks the leader or a carrier
    // Shows a toast to the local player and adds to their score.
    virtual void Message(const std::string& /*text*/, int /*score*/, const std::string& /*icon*/) {}
    virtual std::string_view LevelVariant() const { return ""; } // suffix of the level's recipe, for example for night
    virtual const Object* LightBeam() const;                     // template attached to cars in this light, or null
    virtual const Object* ShadowQuad() const;
    virtual const Object& Barrel() const;                   // template for the level's barrels
    static Vector3 GetFakeShadowVector();                   // direction of the level's light
    virtual bool KnowsEnvironment() const { return false; } // Environment has its final value
    virtual EnvironmentSetting* Environment() const { return nullptr; }
    static void ShackeCamera(Vector3 position, bool highPriority); // ignored far from the car that the camera follows

    // --- rules of the mode
    virtual bool IsDeliveryWay() const { return false; } // delivery mode: other cars are obstacles, not competitors
    virtual bool HasTeams() const { return false; }      // team members are not targeted, and rams don't hurt them
    // Automatic throttle, whatever the settings say. No lesson explains how to accelerate.
    virtual bool HasAutoThrottle() const { return isTutorialRound(); }
    virtual bool CanBrake() const { return true; }         // the touch controls have a brake button
    virtual bool CarsCarryWeapons() const { return true; } // visible weapons
    virtual bool SpawnProtects() const { return true; }    // cars are invulnerable after a respawn and in stealth
    virtual bool FallCountsAsRam() const { return false; } // a fall off the road counts as a ram
    virtual bool WrecksAreSolid() const { return true; }   // wrecks block cars for a short time, unless there are teams
    virtual bool TakesPowerUps(const CarScript& /*car*/) const { return true; }

    // --- ball
    virtual Object* Ball() const { return nullptr; }
    virtual bool CarriesBall(const Driver& /*driver*/) const { return false; }
    virtual void DropBall(CarScript& /*car*/) {} // does nothing unless the car carries the ball
    virtual void KickBall(Vector3 /*direction*/, Driver* /*kicker*/, float /*power*/) {} // by a weapon

    // --- treasure
    virtual bool isTreasureHunt() const { return false; }
    virtual std::optional<Vector3> Aim(const CarScript& /*car*/) const { return {}; } // target of a hunt or lesson
    virtual bool CarriesTreasure(const CarScript& /*car*/) const { return false; }
    virtual void DropTreasure(Vector3 /*place*/) {}
    virtual Vector3 OnRoad(Vector3 place) const { return place; } // nearest position that every car can reach
    virtual void TryToChange(Driver& /*from*/, Driver& /*to*/) {} // a ram takes the treasure away

    // --- delivery truck and trailer
    virtual void Rage(CarScript& /*truck*/, bool /*left*/) {} // the truck lunges to one side
    virtual void BlowHorn(CarScript& /*truck*/) {}            // scares bots away from the truck
    virtual void HeatTrailer() {}                             // heats the local player's trailer, and shows a message
};
