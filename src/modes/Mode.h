#pragma once
// The rules of a game mode. A new mode derives from GameMissionController, overrides what differs from the defaults
// here, and has a template for each map. `class Parade : public GameMissionController {};` and its DESCRIBE line are
// enough for a round in which cars drive and fight for three minutes. When they are over, gameState becomes EndGame:
// call DriverFinishedGame for each driver, which pays the player. To show the results, override ShowEndWindow and call
// RoundHud::ShowFinishBanner.
//
// Don't check for a mode in cars or weapons: add a missing rule here, or in RoundView if cars, weapons or the HUD
// need it. GameMissionController implements the pure virtual functions; an override that only adds something calls
// that version.
#include "round/Driver.h"
#include "round/RoundView.h"
#include <limits>
#include <map>
#include <memory>
#include <string>
#include <vector>

class RaceCheckpoint;
class TreasureHuntDropPlace;

class Mode : public RoundView
{
public:
    // --- presentation; menus also use it on a map's template, without a round
    virtual std::string GetModeName() const { return "ERROR"; }
    virtual std::string GetModeDescription() const { return "ERROR"; }
    virtual std::string GetModeIcon() const { return "flag"; }
    virtual std::string GetRecordText(int record) const; // record: the player's best on this map, 0 if there is none
    virtual int StarColumn() const { return -1; } // StarSystemTasks::GameType of the star tasks that fit; -1: all
    virtual int GasCount() const = 0;             // fuel to start a round
    virtual int GetLaps() const = 0;
    virtual void SetDuration(int duration) = 0; // online rounds: a DurationsEnum

    // --- rules
    virtual bool TruckCar() const { return false; }
    virtual bool BriffingDrive() const { return false; }     // cars can drive during the briefing
    virtual bool HasTrafficLight() const { return true; }    // false: the HUD shows the countdown
    virtual bool WeaponsWaitAtStart() const { return true; } // for 5 seconds, while the cars are still crowded together
    // The player can steer as soon as the loading screen is gone.
    virtual bool GivesControlAtOnce() const { return true; }
    bool Reborned() const override { return true; }
    virtual bool IsEndOfGameCondition() const = 0;

    // --- participants
    virtual void AfterRegisterActions(Driver& driver) { TeamRegistration(driver); }
    virtual void TeamRegistration(Driver&) {}
    virtual void BotsPreregisterAction() {}
    virtual void DropFromTeam(Driver&) {}
    virtual void UnregisterDriver(int index) = 0;

    // --- life cycle, in calling order
    virtual void OnLevelWasLoadedAction() {}
    virtual void CompileLevel() = 0;         // all objects of the level have started: find those of the mode
    virtual void StartGame() = 0;            // the briefing begins
    virtual void InitTutorial() {}           // the loading screen is gone
    virtual void GetReadyForGameActions() {} // the briefing ends; online, called several times
    virtual void OnStartGame() = 0;          // green light
    virtual void InstantEndGame() = 0;       // online: all opponents have left
    virtual void ReturnToLobby() {}
    virtual void OnRestartActions() = 0;
    virtual void RestartLevel() = 0;

    // --- cars
    virtual const Object& GetRespawnForPlayer(int index) = 0;
    virtual Quaternion respawnRotation(const Object& point) const = 0;
    virtual void SpawnCar(int index, bool isFromNet) = 0;
    virtual void RebornExistedCar(int index, Vector3 position, Quaternion rotation, bool isFromNet) = 0;

    // --- events during play
    virtual void CarActivateAnility(int slot, int participant) = 0;       // called by the HUD's buttons and by bots
    virtual void CounterKills() {}                                        // the local player destroyed a car
    virtual void CarEnterCheckpoint(CarScript&, const RaceCheckpoint&) {} // only cars that this device simulates
    virtual void DriverAddCheckpoint(int /*participant*/, int /*checkpoint*/, float /*eventTime*/, bool /*isFromNet*/)
    {
    }
    virtual TreasureHuntDropPlace* CurrentDropPlace() const { return nullptr; }

    // --- ranking and results
    virtual void SortRacers() {}
    virtual const std::vector<Ref<Driver>>& GetRacers() = 0; // leader first; empty in modes without a ranking
    virtual Driver& ApplyFinishGameValue(Driver& driver, float /*value*/) { return driver; }
    virtual void EndRaceCheck() {}
    virtual void SortResults() {}
    virtual const std::vector<std::unique_ptr<Driver>>& GetRacersResult() const = 0;
    virtual int GetMyFinishPosition() const { return 0; } // 0 is first
    virtual bool IsWon() const { return GetMyFinishPosition() == 0; }
    virtual bool IsCompleteContract() const { return true; }
    static constexpr int NoRecord = std::numeric_limits<int>::min();
    // Higher is better, except in deliveries. NoRecord: the round doesn't count.
    virtual int GetMapRecord() const { return 0; }
    virtual void ShowEndWindow() = 0;
    virtual std::string ResultWindow() const { return "EndRace"; } // name of a window in the InGameUIs template

    // --- rewards
    virtual void ReciveRewards() = 0;
    virtual int GetRewardGold() const = 0;
    virtual int GetRewardGoldBonus() const = 0;
    virtual int GoldBonusSoFar() const { return GetRewardGoldBonus(); } // lost if the player leaves now
    virtual int GetRewardXP() const = 0;
    virtual int GetRewardXPBonus() const = 0;
    virtual int GetRewardXPPerkBonus() const = 0;
    virtual int GetRewardXPPerkCoins() const = 0;

    // --- replay
    virtual std::string CustomReplayHeader() const { return "drOMvex replay"; }
    virtual std::map<std::string, std::string> GetReplayMetadata() const = 0;
};
