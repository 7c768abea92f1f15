#pragma once
#include "modes/GameMissionController.h"

class RaceCheckpoint;
class WayPoint;

// The race mode: laps through the level's checkpoints, in order. Cars that have finished drive on by themselves. When
// only one driver is left and it is a human, they have 20 seconds to finish.
class RaceMissionController : public GameMissionController
{
public:
    void SetCustomLaps(int laps) { customLapsCount = laps; }

    // --- checkpoints
    void CarEnterCheckpoint(CarScript& car, const RaceCheckpoint& checkpoint) override;
    void DriverAddCheckpoint(int participant, int checkpointIndex, float eventTime, bool isFromNet) override;
    void DriverAddCheckpoint(Driver& driver, const RaceCheckpoint& checkpoint, float eventTime); // without checks
    int NeedCheckpointRaceIndex(const Driver& driver) const; // racePosition of the next checkpoint
    int checpointsCount() const;                             // per lap

    // --- ranking
    int GetDriverPos(const Driver& driver) const; // 1 is first; -1 if the driver isn't in this race
    void UpdateIndicator();                       // sorts the racers and shows the player's lap and place
    void SayDriverLap(const Driver&) { UpdateIndicator(); }
    void SayDriverCheckpoint(const Driver&) { UpdateIndicator(); }
    std::vector<Ref<Driver>> GetRacersSortedByPosition();      // by laps, then by the last checkpoint
    static bool SortBySpeed(const Driver& a, const Driver& b); // by top speed, then by engine power
    void SetCollectiveSpeed(); // sorts the racers by SortBySpeed, until the next checkpoint

    ::GameType GameType() const override { return ::GameType::race; }
    int StarColumn() const override;
    void InitTutorial() override;
    const std::vector<Ref<Driver>>& GetRacers() override;
    const CarScript* LeadingCar() override; // in the order that the player sees
    void AfterRegisterActions(Driver& driver) override;
    void ReturnToLobby() override;
    const Object& GetRespawnForPlayer(int index) override;
    void StartGame() override;
    void SortRacers() override;
    void ShowEndWindow() override;
    void OnFrame() override;
    void OnRestartActions() override;
    void RestartLevel() override;
    int GetMapRecord() const override; // milliseconds, negative so that a better time is higher
    int GetMyFinishPosition() const override { return MyPlaceInResults(); }
    bool IsCompleteContract() const override { return GetMyFinishPosition() < 3; }
    void ReciveRewards() override;
    void EndRaceCheck() override;
    Driver& ApplyFinishGameValue(Driver& driver, float time) override;
    void SortResults() override; // winner first; places and rewards depend on it
    int GetLaps() const override { return customLapsCount > 0 ? customLapsCount : mapLaps; }
    std::string CustomReplayHeader() const override;
    std::map<std::string, std::string> GetReplayMetadata() const override;
    void SetDuration(int duration) override;
    void InstantEndGame() override;
    std::string GetModeName() const override;
    std::string GetModeDescription() const override;

private:
    void OnCreated() override;
    void CrossFinishLine(Driver& driver, float time);
    void SayDriverEndRace(Driver& driver, float finishTime); // stores the time, and starts the car's AI_Autonom, if any
    void WarnOfWrongWay(const Driver& driver, const CarScript& car, const RaceCheckpoint& checkpoint) const;
    void InitCachedRespawns();
    const Object* GetRespawnForPlayer(const Driver& driver) const; // at the last checkpoint; null if there is no ground
    void ShowPlace();
    float Lead(const Driver& first, const Driver& second) const; // metres by which first is ahead of second
    bool IsRacing(const Driver& driver) const;                   // hasn't finished and is still connected
    void EndRaceForAI();
    Routine EndRaceCheckRout();
    Routine WaitLastPlayer(Ref<Driver> last);
    void PutBackLostBots();
    void LetPlayerCatchUp();
    bool IsPlayerFollowing();

    std::vector<Ref<Driver>> racers;              // leader first, as last sorted
    std::vector<Ref<Object>> cachedRespawnPoints; // by checkpoint; null where there is no ground
    std::vector<Ref<Driver>> displayedOrder;      // changes only when a lead is clear
    int shownPlace = 0;
    int mapLaps = 3;
    int customLapsCount = -1;          // set by a lesson or an online vote; -1: mapLaps
    bool driverAlredyFinished = false; // the remaining bots have received their finish times
    RoutineHandle LastPlayer, _endCheckRout;
    struct Heading
    {
        Ref<WayPoint> road; // closest way point to foundAt
        Vector3 foundAt{0};
        float room = 0;      // metres around `foundAt` within which `road` is the closest way point
        float backwards = 0; // seconds that the car has faced the wrong way
    };
    std::vector<Heading> headings; // for each participant
    float standstillTime = 0;      // seconds that the player has been standing still in last place
};

class MayhemMissionController : public RaceMissionController // not used in any scene
{
};
