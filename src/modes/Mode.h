#pragma once
// What a mode of play decides. Its author derives from GameMissionController, replaces what differs from the defaults
// here, and gives each map a template with the new class: `class Parade : public GameMissionController {};` with its
// DESCRIBE line already drives, fights and ends after three minutes; DriverFinishedGame for each driver then brings the
// results. Nobody outside of modes/ asks which mode is running: a rule that is missing is added here, or in RoundView
// when cars, weapons or the HUD ask for it.
//
// Operations without a default have theirs in GameMissionController: a mode that adds to one calls it.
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
    // --- how it presents itself, also where only its template exists
    virtual std::string GetModeName() const { return "ERROR"; }
    virtual std::string GetModeDescription() const { return "ERROR"; }
    virtual std::string GetModeIcon() const { return "flag"; }
    virtual std::string GetRecordText(int record) const; // of the player on this map; 0: none yet
    virtual int StarColumn() const { return -1; }        // which tasks fit, a StarSystemTasks::GameType; -1: all
    virtual int GasCount() const = 0;                    // fuel for a start
    virtual int GetLaps() const = 0;
    virtual void SetDuration(int duration) = 0; // of an online round, a DurationsEnum

    // --- rules that the round itself asks for
    virtual bool TruckCar() const { return false; }          // the player drives a truck
    virtual bool BriffingDrive() const { return false; }     // cars drive during the briefing
    virtual bool HasTrafficLight() const { return true; }    // else the HUD counts down
    virtual bool WeaponsWaitAtStart() const { return true; } // nobody fires in the crowd behind the start line
    virtual bool GivesControlAtOnce() const { return true; } // when the loading screen has gone
    bool Reborned() const override { return true; }
    virtual bool IsEndOfGameCondition() const = 0;

    // --- participants, in this order as a level begins
    virtual void AfterRegisterActions(Driver& driver) { TeamRegistration(driver); }
    virtual void TeamRegistration(Driver&) {}
    virtual void BotsPreregisterAction() {}
    virtual void DropFromTeam(Driver&) {}
    virtual void UnregisterDriver(int index) = 0;

    // --- its course, in this order
    virtual void CompileLevel() = 0; // the level has loaded: its objects for this mode
    virtual void OnLevelWasLoadedAction() {}
    virtual void StartGame() = 0;  // the briefing begins
    virtual void InitTutorial() {} // the loading screen is gone
    virtual void GetReadyForGameActions() {}
    virtual void OnStartGame() = 0; // green
    virtual void InstantEndGame() = 0;
    virtual void ReturnToLobby() {}
    virtual void OnRestartActions() = 0;
    virtual void RestartLevel() = 0;

    // --- cars
    virtual const Object& GetRespawnForPlayer(int index) = 0;
    virtual Quaternion respawnRotation(const Object& point) const = 0;
    virtual void SpawnCar(int index, bool isFromNet) = 0;
    virtual void RebornExistedCar(int index, Vector3 position, Quaternion rotation, bool isFromNet) = 0;

    // --- what happens on the way
    virtual void CarActivateAnility(int slot, int participant) = 0; // the HUD's buttons and the bots fire here
    virtual void CounterKills() {}                                  // the player at this device knocked somebody out
    virtual void CarEnterCheckpoint(CarScript&, const RaceCheckpoint&) {} // the player's
    virtual void DriverAddCheckpoint(int /*participant*/, int /*checkpoint*/, float /*eventTime*/, bool /*isFromNet*/)
    {
    }
    virtual TreasureHuntDropPlace* CurrentDropPlace() const { return nullptr; }

    // --- the order, and the results
    virtual void SortRacers() {}
    virtual const std::vector<Ref<Driver>>& GetRacers() = 0; // in the mode's order; empty where it has none
    virtual Driver& ApplyFinishGameValue(Driver& driver, float /*value*/) { return driver; }
    virtual void EndRaceCheck() {}
    virtual void SortResults() {}
    virtual const std::vector<std::unique_ptr<Driver>>& GetRacersResult() const = 0;
    virtual int GetMyFinishPosition() const { return 0; } // from 0
    virtual bool IsWon() const { return GetMyFinishPosition() == 0; }
    virtual bool IsCompleteContract() const { return true; }
    static constexpr int NoRecord = std::numeric_limits<int>::min();
    virtual int GetMapRecord() const { return 0; } // of this round, if it was as long as the map's; higher is better
    virtual void ShowEndWindow() = 0;
    virtual std::string ResultWindow() const { return "EndRace"; } // of InGameUIs

    // --- the rewards
    virtual void ReciveRewards() = 0;
    virtual int GetRewardGold() const = 0;
    virtual int GetRewardGoldBonus() const = 0;
    virtual int GoldBonusSoFar() const { return GetRewardGoldBonus(); } // what he loses of it by leaving now
    virtual int GetRewardXP() const = 0;
    virtual int GetRewardXPBonus() const = 0;
    virtual int GetRewardXPPerkBonus() const = 0;
    virtual int GetRewardXPPerkCoins() const = 0;

    // --- the recorded round
    virtual std::string CustomReplayHeader() const { return "drOMvex replay"; }
    virtual std::map<std::string, std::string> GetReplayMetadata() const = 0;
};
