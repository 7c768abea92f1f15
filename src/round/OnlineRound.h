#pragma once
// The interface between a round and its remote players. The client that decides something sends it here; remote
// decisions arrive as calls of the game's own functions, with isFromNet set if they have that parameter. Now() returns
// null in offline play:
//     if (OnlineRound* online = OnlineRound::Now())
//         online->SendDamage(hit, victim);
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"
#include "framework/core/RateLimit.h"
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

class NetPlayer : public Referable // a player in an online room
{
public:
    int networkID = -1;
    Ref<CarScript> car;
    Ref<MultiplayerAgentCar> mpCar; // component of `car`
    bool isLoaded = false;
    std::int64_t lastUpdateLocalTimestamp = 0; // ms, last update of this player's car; 0: never
    // Limits how often this player can destroy the local player's car, in case their client cheats. Against a car of
    // similar strength, the best weapons manage 3 times in 30 s, 5 times in a minute.
    Vek::RateLimit knockOuts{1 / 20., 4};
};

class OnlineRound : public Referable
{
public:
    static OnlineRound* Now() { return now.Get(); }
    static void Begin(OnlineRound& round) { now = round; } // until End or until it is destroyed
    static void End() { now = {}; }

    // --- life cycle
    virtual int myNetID() const = 0;    // the local player's user id on the game server
    virtual bool HeroSlave() const = 0; // true if another client decides about the ball, the treasure and the clock
    virtual void AfterLevelLoad() = 0;  // takes over: spawns the cars and waits for the common start
    virtual void CloseConnection() = 0; // the local player leaves the round
    virtual void DriverFinishedGame(int driver, float value) = 0;
    virtual void ServerFinishedGame(int driver, float value) = 0;

    // --- cars
    virtual void AddNetProblemIndicator(CarScript& car) = 0; // for each new car
    // Returns the time that all clients will use, in ms on the server's clock.
    virtual std::int64_t DriverEnterCheckpoint(const Driver& driver, int checkpoint) = 0;
    virtual void SendRespawn(const Driver& driver, Vector3 position, const Quaternion& rotation) = 0;
    virtual void SendDamage(const Damage& hit, const Driver& victim) = 0; // to the victim's client, which applies it
    virtual void SendReciveDamage(const DamagerRootNode& victim, const Damage& hit) = 0; // applied damage and HP left
    virtual void SendDeath(const Driver& driver) = 0; // not used: SendReciveDamage also reports deaths
    virtual void SendPowerUpUse(const CarScript& car, int slot, const std::vector<std::string>& uses) = 0;
    virtual void SendDropObjectEnterCar(const CarScript& car, const ObjectCacheNetItem& dropped) = 0;
    virtual void SendTeslaSplashDamage(const Object& from, const Object& to, int owner, float damage) = 0;

    // --- explosive barrels; usually the client whose car touched a barrel last simulates it
    virtual void SetNetworkSyncIndex(Object& thing, int index) = 0; // `index` identifies the barrel on all clients
    virtual void SendNonCarMessageIfCan(const Object& thing, std::string_view message) = 0;

    // --- ball; teams and drivers by index
    virtual void FBGoal(int concedingTeam, int driver) = 0;
    virtual void FBKick(Vector3 from, Vector3 velocity) = 0;
    virtual void FBKickExplosion(Vector3 direction, Vector3 from, float power) = 0; // not used
    virtual void FBCatch(int driver) = 0;

    // --- treasure
    virtual void THSpawnAt(Vector3 point, int respawnPoint) = 0;
    virtual void THCarCatchedTreasure(int driver, int dropPlace) = 0;
    virtual void THChangeOwnerItem(int driver) = 0;
    virtual void THDropOnDeathItem(Vector3 point) = 0;
    virtual void THCollectItem(int driver) = 0;
    virtual void ThEndGame() = 0;

private:
    static inline Ref<OnlineRound> now;
};
