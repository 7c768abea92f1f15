#pragma once
// The one door from a round to its other players. Whoever decides something tells it here; what others decided comes
// in through the game's own operations, marked as coming from the network. While one plays alone there is none:
//     if (OnlineRound* online = OnlineRound::Now())
//         online->SendDamage(hit, victim);
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"
#include "protocol/Allowance.h"
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class CarScript;
class Damage;
class DamagerRootNode;
class Driver;
class MultiplayerAgentCar;
class Object;
class ObjectCacheNetItem;

class NetPlayer : public Referable // one player of an online room
{
public:
    int networkID = -1;
    Ref<CarScript> car;
    Ref<MultiplayerAgentCar> mpCar; // on it
    bool isLoaded = false;
    std::int64_t lastUpdateLocalTimestamp = 0; // ms, when his car was heard of last; 0: never
    // Of this device's player by him. The best weapons: three in half a minute, five in one.
    Dromvex::Allowance knockOuts{1 / 20., 4};
};

class OnlineRound : public Referable
{
public:
    static OnlineRound* Now() { return now.Get(); }
    static void Begin(OnlineRound& round) { now = round; } // until it ends or is destroyed
    static void End() { now = {}; }

    // --- its course
    virtual int myNetID() const = 0;    // this player's user id on the game server
    virtual bool HeroSlave() const = 0; // another device decides about ball, treasure and clock
    virtual void AfterLevelLoad() = 0;  // it goes on from here: cars, who simulates them, and a start for all at once
    virtual void CloseConnection() = 0; // the player leaves it
    virtual void DriverFinishedGame(int driver, float value) = 0;
    virtual void ServerFinishedGame(int driver, float value) = 0;

    // --- cars
    virtual void AddNetProblemIndicator(CarScript& car) = 0; // to each that has just started
    // When that was, as it is told to all: ms of the server's clock.
    virtual std::int64_t DriverEnterCheckpoint(const Driver& driver, int checkpoint) = 0;
    virtual void SendRespawn(const Driver& driver, Vector3 position, const Quaternion& rotation) = 0;
    virtual void SendDamage(const Damage& hit, const Driver& victim) = 0;                // whose device will take it
    virtual void SendReciveDamage(const DamagerRootNode& victim, const Damage& hit) = 0; // taken, and what is left
    virtual void SendDeath(const Driver& driver) = 0;                                    // without a hit
    virtual void SendPowerUpUse(const CarScript& car, int slot, const std::vector<std::string>& uses) = 0;
    virtual void SendDropObjectEnterCar(const CarScript& car, const ObjectCacheNetItem& dropped) = 0;
    virtual void SendTeslaSplashDamage(const Object& from, const Object& to, int owner, float damage) = 0; // one jump

    // --- loose things of the level, which belong to whose car touched them last
    virtual void SetNetworkSyncIndex(Object& thing, int index) = 0; // by which all devices know it
    virtual void SendNonCarMessageIfCan(const Object& thing, std::string_view message) = 0;

    // --- the ball; teams and drivers by their place in the round
    virtual void FBGoal(int concedingTeam, int driver) = 0;
    virtual void FBKick(Vector3 from, Vector3 velocity) = 0;
    virtual void FBKickExplosion(Vector3 direction, Vector3 from, float power) = 0;
    virtual void FBCatch(int driver) = 0;

    // --- the treasure
    virtual void THSpawnAt(Vector3 point, int respawnPoint) = 0;
    virtual void THCarCatchedTreasure(int driver, int dropPlace) = 0;
    virtual void THChangeOwnerItem(int driver) = 0;
    virtual void THDropOnDeathItem(Vector3 point) = 0;
    virtual void THCollectItem(int driver) = 0;
    virtual void ThEndGame() = 0;

private:
    static inline Ref<OnlineRound> now;
};
