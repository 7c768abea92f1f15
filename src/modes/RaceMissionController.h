#pragma once
#include "modes/GameMissionController.h"

class RaceCheckpoint;
class WayPoint;

// The race: laps through the level's checkpoints, in order. Who has finished drives on by itself; when all but one
// are through, the last one has 20 seconds left.
class RaceMissionController : public GameMissionController
{
public:
    void SetCustomLaps(int laps) { customLapsCount = laps; }

    // --- checkpoints
    void CarEnterCheckpoint(CarScript& car, const RaceCheckpoint& checkpoint) override;
    void DriverAddCheckpoint(int participant, int checkpointIndex, float eventTime, bool isFromNet) override;
    void DriverAddCheckpoint(Driver& driver, const RaceCheckpoint& checkpoint, float eventTime); // whatever came before
    int NeedCheckpointRaceIndex(const Driver& driver) const; // the race position that counts next
    int checpointsCount() const;                             // race positions of a lap; alternatives share one

    // --- the order
    int GetDriverPos(const Driver& driver) const; // from 1; -1 for strangers
    void UpdateIndicator();                       // sorts them, and shows the player's lap and place
    void SayDriverLap(const Driver&) { UpdateIndicator(); }
    void SayDriverCheckpoint(const Driver&) { UpdateIndicator(); }
    std::vector<Ref<Driver>> GetRacersSortedByPosition();      // by laps, then by the last checkpoint
    static bool SortBySpeed(const Driver& a, const Driver& b); // a has the faster car, or else the stronger motor
    void SetCollectiveSpeed();                                 // sorts them by that, until the next checkpoint

    ::GameType GameType() const override { return ::GameType::race; }
    int StarColumn() const override { return 0; }
    void InitTutorial() override;
    const std::vector<Ref<Driver>>& GetRacers() override;
    const CarScript* LeadingCar() override; // as players see it
    void AfterRegisterActions(Driver& driver) override;
    void ReturnToLobby() override;
    const Object& GetRespawnForPlayer(int index) override;
    void StartGame() override;
    void SortRacers() override;
    void ShowEndWindow() override;
    void OnFrame() override;
    void OnRestartActions() override;
    void RestartLevel() override;
    int GetMapRecord() const override; // thousandths of a second, negative: a better time is higher
    int GetMyFinishPosition() const override { return MyPlaceInResults(); }
    bool IsCompleteContract() const override { return GetMyFinishPosition() < 3; }
    void ReciveRewards() override;
    void EndRaceCheck() override;
    Driver& ApplyFinishGameValue(Driver& driver, float time) override;
    void SortResults() override; // the winner first: places and rewards follow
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
    void SayDriverEndRace(Driver& driver, float finishTime); // a car that carries an autopilot drives on by itself
    void WarnOfWrongWay(const Driver& driver, const CarScript& car, const RaceCheckpoint& checkpoint) const;
    void InitCachedRespawns();
    const Object* GetRespawnForPlayer(const Driver& driver) const; // at his last checkpoint; none without ground
    void ShowPlace();
    float Lead(const Driver& first, const Driver& second) const; // metres
    bool IsRacing(const Driver& driver) const;                   // still on the way, and not lost from the network
    void EndRaceForAI();
    Routine EndRaceCheckRout();
    Routine WaitLastPlayer(Ref<Driver> last);
    void PutBackLostBots();
    void LetPlayerCatchUp();
    bool IsPlayerFollowing();

    std::vector<Ref<Driver>> racers;              // first the leader, as sorted last
    std::vector<Ref<Object>> cachedRespawnPoints; // by checkpoint; none where there is no ground
    std::vector<Ref<Driver>> seen;                // the order that players see: ShowPlace waits until a lead is clear
    int shownPlace = 0;
    int mapLaps = 3;                   // as the lobby shows them
    int customLapsCount = -1;          // a lesson's, or those voted for online
    bool driverAlredyFinished = false; // the remaining bots have got their times
    RoutineHandle LastPlayer, _endCheckRout;
    struct Heading
    {
        Ref<WayPoint> road; // the closest way point, looked up at foundAt
        Vector3 foundAt{0};
        float room = 0;      // metres around foundAt within which it stays the closest
        float backwards = 0; // seconds that the car has faced the wrong way
    };
    std::vector<Heading> headings; // of each participant
    float standing = 0;            // seconds that the player has stood still, while he was last
};

class MayhemMissionController : public RaceMissionController // placed by nobody
{
};
