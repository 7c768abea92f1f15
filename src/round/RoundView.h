#pragma once
// What cars, weapons and effects ask of the round they are in, some of it in nearly every step. What stands here holds
// outside of rounds: everything is allowed. The round controller answers for itself.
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
    static void Begin(RoundView& round, const Referable& owner); // it ends with its owner

    virtual bool IsRound() const { return false; }
    virtual bool isTutorialRound() const { return false; }
    virtual ::GameType GameType() const { return ::GameType::error; } // what wins are counted as

    // --- its course
    virtual bool CarsDrive() const { return true; } // play, the drive home, and a briefing in which cars may drive
    virtual bool CarsLive() const { return true; }  // also before the kick-off: nitro and steering go on
    virtual bool IsPlay() const { return true; }
    virtual bool HasBegun() const { return true; } // play, or later
    virtual void FirstTap() {}                     // the player is ready
    virtual float gamePlayeTime() const;           // seconds of play; without a round, since the game began
    static float inGameTimeFloat() { return Now().gamePlayeTime(); }

    // --- who drives
    virtual CarScript* MyCar() const { return nullptr; } // the player's at this device
    virtual std::span<const std::unique_ptr<Driver>> Drivers() const { return {}; }
    virtual Driver* GetDriverByCar(const CarScript* /*car*/) const { return nullptr; }
    virtual const CarScript* LeadingCar() { return nullptr; } // as players see it; may be none
    virtual CarScript* GetPlayerCarByRigidbody(const Body* /*body*/) { return nullptr; }
    virtual bool IsLastDamagerMe(int /*participant*/) const { return false; } // he is the player at this device

    // --- who hurts whom
    virtual bool CountsHits() const { return false; } // else nobody is to blame: lessons, test drives
    virtual void DriverKillDriver(int /*killer*/, int /*victim*/, DamageType, float /*eventTime*/, bool /*isFromNet*/)
    {
    }
    virtual void AddScoreOther(int /*participant*/, float /*score*/) {} // -1: nobody
    // Somebody rammed whoever carries the ball or the treasure.
    virtual void PlayerReciveDamage(Ref<CarScript> /*from*/, float /*percent*/, bool /*isFromNet*/) {}

    // --- the dead
    virtual bool RespaunAfter() const { return true; }                    // they wait before they come back
    virtual bool DeadStayDead() const { return false; }                   // until the round places them itself
    virtual bool IsLost(const Driver& /*driver*/) const { return false; } // its player left: the car only vanishes
    virtual void RespawnCar(CarScript& /*car*/) {}                        // places it anew
    virtual const Object* PlaceOf(const Driver& /*driver*/) { return nullptr; } // where he would come back now
    virtual bool Reborned() const { return false; }                             // parts of a car fly back to it

    // --- what is seen
    virtual bool SetName() const { return true; } // cars show names
    virtual Color NameColor(const CarScript& car) const;
    virtual std::string_view NameIcon(const CarScript& /*car*/) const { return ""; } // who is to be known at a glance
    // To the player at this device.
    virtual void Message(const std::string& /*text*/, int /*score*/, const std::string& /*icon*/) {}
    virtual std::string_view LevelVariant() const { return ""; } // ending of its recipe: the same level at night
    virtual const Object* LightBeam() const; // templates that cars wear in this light; none: nothing
    virtual const Object* ShadowQuad() const;
    virtual const Object& Barrel() const;                   // template for the level's barrel places
    static Vector3 GetFakeShadowVector();                   // the way the level's light falls
    virtual bool KnowsEnvironment() const { return false; } // it has been placed, or there is none
    virtual EnvironmentSetting* Environment() const { return nullptr; }
    static void ShackeCamera(Vector3 position, bool highPriority); // by something that happens there

    // --- rules of its mode
    virtual bool IsDeliveryWay() const { return false; } // nobody competes: the others are only in the way
    virtual bool HasTeams() const { return false; }      // nobody hurts or aims at his own
    virtual bool GasByItself() const { return false; }   // whatever the player has chosen
    virtual bool CanBrake() const { return true; }
    virtual bool CarsCarryWeapons() const { return true; } // to be seen on them
    virtual bool SpawnProtects() const { return true; }    // who comes back can't be hurt for a moment
    virtual bool FallCountsAsRam() const { return false; } // of whoever pushed him
    virtual bool WrecksAreSolid() const { return true; }   // for a while
    virtual bool TakesPowerUps(const CarScript& /*car*/) const { return true; }

    // --- a ball
    virtual Object* Ball() const { return nullptr; }
    virtual bool CarriesBall(const Driver& /*driver*/) const { return false; }
    virtual void DropBall(CarScript& /*car*/) {}                                         // if it carries it
    virtual void KickBall(Vector3 /*direction*/, Driver* /*kicker*/, float /*power*/) {} // by a weapon

    // --- a treasure
    virtual bool isTreasureHunt() const { return false; }
    virtual std::optional<Vector3> Aim(const CarScript& /*car*/) const { return {}; } // where a hunt or lesson leads it
    virtual bool CarriesTreasure(const CarScript& /*car*/) const { return false; }
    virtual void DropTreasure(Vector3 /*place*/) {}
    virtual Vector3 OnRoad(Vector3 place) const { return place; } // the nearest place where everybody gets at it
    virtual void TryToChange(Driver& /*from*/, Driver& /*to*/) {} // a ram takes it away

    // --- a truck with its trailer
    virtual void Rage(CarScript& /*truck*/, bool /*left*/) {} // shoves what is beside it
    virtual void BlowHorn(CarScript& /*truck*/) {}            // bots let go of it
    virtual void HeatTrailer() {}                             // of the player, who is told so
};
