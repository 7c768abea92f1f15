#pragma once
// What cars, their camera and their controls ask of the round they are in, some of it in nearly every step. What stands
// here holds outside of rounds: everything is allowed. The round controller answers for itself.
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"
#include <string>

class CarScript;
class Driver;
class Object;

class RoundView
{
public:
    virtual ~RoundView() = default;
    static RoundView& Now();
    static void Begin(RoundView& round, const Referable& owner); // it ends with its owner

    virtual bool IsRound() const { return false; }
    virtual bool isTutorialRound() const { return false; }

    // --- its course
    virtual bool CarsDrive() const { return true; } // play, the drive home, and a briefing in which cars may drive
    virtual bool CarsLive() const { return true; }  // also before the kick-off: nitro and steering go on
    virtual bool IsPlay() const { return true; }
    virtual bool HasBegun() const { return true; } // play, or later
    virtual void FirstTap() {}                     // the player is ready

    // --- who drives
    virtual CarScript* MyCar() const { return nullptr; } // the player's at this device
    virtual Driver* GetDriverByCar(const CarScript* /*car*/) const { return nullptr; }

    // --- the dead
    virtual bool RespaunAfter() const { return true; }                    // they wait before they come back
    virtual bool DeadStayDead() const { return false; }                   // until the round places them itself
    virtual bool IsLost(const Driver& /*driver*/) const { return false; } // its player left: the car only vanishes
    virtual void RespawnCar(CarScript& /*car*/) {}                        // places it anew

    // --- what is seen
    virtual bool SetName() const { return true; } // cars show names
    virtual Color NameColor(const CarScript& car) const;
    // To the player at this device.
    virtual void Message(const std::string& /*text*/, int /*score*/, const std::string& /*icon*/) {}
    virtual std::string_view LevelVariant() const { return ""; } // ending of its recipe: the same level at night
    virtual const Object* LightBeam() const; // templates that cars wear in this light; none: nothing
    virtual const Object* ShadowQuad() const;
    virtual Vector3 GetFakeShadowVector() { return -Up; }
    virtual bool IsDeliveryWay() const { return false; } // an endless road: gas by itself
};
