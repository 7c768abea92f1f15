#pragma once
// An online round without a server. Records everything that this device would send. Its ID is 7.
#include "combat/Damage.h"
#include "combat/ObjectCacheItem.h"
#include "engine/core/Object.h"
#include "framework/core/TimeInfo.h"
#include "modes/GameMissionController.h"
#include "round/Driver.h"
#include "round/MultiplayerAgentCar.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

struct NotedRound : OnlineRound
{
    NotedRound()
    {
        if (GameMissionController* const round =
                GameMissionController::Instance()) // the round's time continues unchanged
            round->SetServerStartTime(Vek::TimeInfo::GlobalTimestamp() - std::int64_t(round->gamePlayeTime() * 1000));
        Begin(*this);
    }
    // Cars of other players are simulated on their own devices.
    static void TakePart(CarScript& car, bool isMine)
    {
        using NetState = MultiplayerAgentCar::NetState;
        car.Owner().Add<MultiplayerAgentCar>().InitNetwork(isMine ? 7 : 8, isMine ? NetState::Master : NetState::Slave);
    }

    std::vector<std::string> sent;
    bool isSlave = false; // another device is master of the ball and the treasure

    int myNetID() const override { return 7; }
    bool HeroSlave() const override { return isSlave; }
    void AfterLevelLoad() override { Note("level"); }
    void CloseConnection() override { End(); }
    void DriverFinishedGame(int driver, float value) override { Note("finish", driver, value); }
    void ServerFinishedGame(int driver, float value) override { Note("server finish", driver, value); }

    void AddNetProblemIndicator(CarScript&) override {}
    std::int64_t DriverEnterCheckpoint(const Driver& driver, int checkpoint) override
    {
        Note("checkpoint", driver.index, checkpoint);
        return Vek::TimeInfo::GlobalTimestamp();
    }
    void SendRespawn(const Driver& driver, Vector3, const Quaternion&) override { Note("respawn", driver.index); }
    void SendDamage(const Damage& hit, const Driver& victim) override { Note("hit", victim.index, hit.damage()); }
    void SendReciveDamage(const DamagerRootNode&, const Damage& hit) override { Note("taken", hit.damage()); }
    void SendDeath(const Driver& driver) override { Note("death", driver.index); }
    void SendPowerUpUse(const CarScript&, int slot, const std::vector<std::string>& uses) override
    {
        Note("use", slot, uses.size());
    }
    void SendDropObjectEnterCar(const CarScript&, const ObjectCacheNetItem&) override { Note("mine"); }
    void SendTeslaSplashDamage(const Object&, const Object&, int owner, float damage) override
    {
        Note("jump", owner, damage);
    }

    void SetNetworkSyncIndex(Object&, int index) override { Note("thing", index); }
    void SendNonCarMessageIfCan(const Object&, std::string_view message) override { Note(message); }

    void FBGoal(int concedingTeam, int driver) override { Note("goal", concedingTeam, driver); }
    void FBKick(Vector3, Vector3) override { Note("kick"); }
    void FBKickExplosion(Vector3, Vector3, float power) override { Note("push", power); }
    void FBCatch(int driver) override { Note("ball", driver); }

    void THSpawnAt(Vector3, int respawnPoint) override { Note("treasure at", respawnPoint); }
    void THCarCatchedTreasure(int driver, int dropPlace) override { Note("treasure caught", driver, dropPlace); }
    void THChangeOwnerItem(int driver) override { Note("treasure to", driver); }
    void THDropOnDeathItem(Vector3) override { Note("treasure dropped"); }
    void THCollectItem(int driver) override { Note("treasure home", driver); }
    void ThEndGame() override { Note("end"); }

private:
    void Note(std::string_view what, const auto&... values)
    {
        std::string line(what);
        (line.append(Join(" ", values)), ...);
        sent.push_back(line);
    }
};
