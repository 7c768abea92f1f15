#pragma once
#include "framework/timing/TimingCoroutine.h"
#include "round/MultiplayerAgentCar.h"
#include "round/OnlineRound.h"

#include <cstdint>
#include <map>
#include <memory>
#include <set>

class MultiplayerNonCarInter;
class SharedObjectsController;
namespace Dromvex::Network
{
class ActionInfoParam;
class CarInfoParam;
struct NonCarMessageParam;
struct NonCarOwnerParam;
struct ObjectInfoParam;
struct RoundTimerGetEvent;
struct StartRoundEvent;
struct TeslaSplashParam;
struct WorldUpdateEvent;
}

// The client's side of an online round. It sends the actions of the local player to the server, and applies those of
// remote clients to the round: see RoundActions.cpp and ModeActions.cpp.
class MultiplayerController : public OnlineRound
{
public:
    using NetPlayer = ::NetPlayer;
    static bool isGlobalMultiplayerMode() { return OnlineRound::Now(); }
    static MultiplayerController& Instance();

    void BeginRound(); // call it when the room is known, before loading the level
    void Reset();
    void CloseConnectionAndDestroy(); // ends the round, because it can't start or the connection is lost

    std::int64_t StartRoundTimestamp() const { return _startRoundTimestamp; } // ms; 0 while unknown
    bool InternetProblem() const { return _internetProblem; }
    int InternetProblemDelta() const { return _internetProblemDelta; } // ms since the last message from the server
    SharedObjectsController& SharedObjects() const { return _sharedObjects; }

    std::vector<std::unique_ptr<NetPlayer>> players; // one per car
    std::vector<int> carIdsThatsUpdated;             // user ids of the cars whose state was received

    static Driver* me(); // the local player; null if no round is loaded
    NetPlayer* PlayerByNetID(int netId) const;
    NetPlayer* PlayerByCar(const CarScript& car) const;
    int PlayerNetIDByCar(const CarScript& car) const; // -1 if unknown
    bool IsThisMyMasterObject(int indxID) const { return indxID == myNetID(); }
    static Driver* GetGameDriverByNetID(int netId);
    void RegisterStaticNetItem(MultiplayerNonCarInter& item, int key);
    void SetStaticNetObjectOwner(const MultiplayerNonCarInter& item); // tells the server that this client owns it
    void SendImportentEventFromNonCar(std::string_view keyMessage, const MultiplayerNonCarInter& sender);

    int myNetID() const override;
    bool HeroSlave() const override;
    void AfterLevelLoad() override;
    void CloseConnection() override;
    void DriverFinishedGame(int driver, float value) override;
    void ServerFinishedGame(int driver, float value) override;
    void AddNetProblemIndicator(CarScript& car) override;
    std::int64_t DriverEnterCheckpoint(const Driver& driver, int checkpoint) override;
    void SendRespawn(const Driver& driver, Vector3 position, const Quaternion& rotation) override;
    void SendDamage(const Damage& hit, const Driver& victim) override;
    void SendReciveDamage(const DamagerRootNode& victim, const Damage& hit) override;
    void SendDeath(const Driver& driver) override;
    void SendPowerUpUse(const CarScript& car, int slot, const std::vector<std::string>& uses) override;
    void SendDropObjectEnterCar(const CarScript& car, const ObjectCacheNetItem& dropped) override;
    void SendTeslaSplashDamage(const Object& from, const Object& to, int owner, float damage) override;
    void SetNetworkSyncIndex(Object& thing, int index) override;
    void SendNonCarMessageIfCan(const Object& thing, std::string_view message) override;
    void FBGoal(int concedingTeam, int driver) override;
    void FBKick(Vector3 from, Vector3 velocity) override;
    void FBKickExplosion(Vector3 direction, Vector3 from, float power) override;
    void FBCatch(int driver) override;
    void THSpawnAt(Vector3 point, int respawnPoint) override;
    void THCarCatchedTreasure(int driver, int dropPlace) override;
    void THChangeOwnerItem(int driver) override;
    void THDropOnDeathItem(Vector3 point) override;
    void THCollectItem(int driver) override;
    void ThEndGame() override;

private:
    MultiplayerController();
    ~MultiplayerController() override;
    struct Connection;
    Vek::Enumerator ConnectionRoutine(); // spawns the cars, and tells the server that this client is ready
    void InitPlayers();
    void RegisterCar(CarScript& car, MultiplayerAgentCar::NetState netState, int netID);
    void OnStartRoundEvent(const Dromvex::Network::StartRoundEvent& event);
    void StartRound(std::int64_t timestamp);
    Vek::Enumerator ProcessStartRound(std::int64_t eventTime);
    bool OnLoadDisconnectedPlayersCheck(); // removes players who haven't loaded; returns false if no others are left
    void Clear();                          // like Reset(), but also unsubscribes from the network
    void WatchNetwork();
    static void HoldBall(bool isHeld);
    void SetNetworkProblemForPlayer(const NetPlayer& player, bool hasProblems, std::int64_t delta);
    static void HandleRoundTime(const Dromvex::Network::RoundTimerGetEvent& event);
    void HandleWorldUpdateEvent(const Dromvex::Network::WorldUpdateEvent& event);
    void HandleCarInfo(const Dromvex::Network::CarInfoParam& info);
    void HandleObjectInfo(const Dromvex::Network::ObjectInfoParam& info);
    void HandleActionInfo(const Dromvex::Network::ActionInfoParam& info);
    void HandleTeslaSplashAction(const Dromvex::Network::TeslaSplashParam& action);
    void HandleNonCarMessageAction(const Dromvex::Network::NonCarMessageParam& action);
    void HandleNonCarOwnerAction(const Dromvex::Network::NonCarOwnerParam& action);
    MultiplayerNonCarInter* StaticNetItem(int index) const; // null if not registered or destroyed
    void LogUnknown(std::string_view what, int id);
    void PlayerDisconnect(int netId);

    std::map<int, Ref<MultiplayerNonCarInter>> staticNetItems;
    std::set<std::pair<std::string_view, int>> _unknown; // unknown ids that were already logged
    SharedObjectsController& _sharedObjects;
    std::unique_ptr<Connection> _connection;
    std::int64_t _startRoundTimestamp = 0;
    bool _internetProblem = false;
    int _internetProblemDelta = 0;
    double _lastServerRecievedTime = 0; // seconds of real time
};
