#pragma once
#include "modes/GameMissionController.h"

class AI_Football;
class FootballGate;

// Car football and hockey: two teams of up to three drivers, each defending a goal. A goal throws the nearby cars back
// into the field. Unless it ends the match, a new kick-off follows. A draw continues until the next goal.
class FootBallMissionController : public GameMissionController
{
public:
    static FootBallMissionController* Instance(); // null in other modes
    struct FootballTeam
    {
        static constexpr int MAX_DRIVERS_COUNT = 3;
        int index = 1;      // 1 is blue, 2 is red
        int colorIndex = 6; // index of the paint for its cars
        std::vector<Ref<Driver>> teamList;
        int score = 0;
        Ref<FootballGate> gate; // the goal that this team defends
        void AddDriver(Driver& driver);
        void DropDriver(const Driver& driver);
        bool isTeamFull() const { return int(teamList.size()) >= MAX_DRIVERS_COUNT; }

        // One bot per team at a time ignores the ball, and goes for an opponent or a power-up instead. Never the same
        // bot twice in a row.
        Ref<AI_Football> stupidBot, lastStupidBot;
        // When a bot last started to ignore the ball, in seconds since the kick-off. A goal sets it to the time of the
        // goal. After the next kick-off, no bot ignores the ball until that much time has passed again.
        float lastStupidTime = 0;
    };
    FootballTeam* TeamByIndex(int index); // null unless index is 1 or 2
    const FootballTeam* TeamByIndex(int index) const;
    const FootballTeam& AnotherTeam(int index) const { return index == 1 ? team2 : team1; }

    // Participant indices: three of team 1, three of team 2, -1 for free slots.
    using TeamLists = std::array<int, 2 * FootballTeam::MAX_DRIVERS_COUNT>;
    TeamLists GetTeamList() const;
    void SetTeamLists(const TeamLists& lists);

    // --- match
    bool isGoalAnimation() const { return _onGoalAnimation; }
    float roundTime = 0; // seconds since the last kick-off
    float matesPace = 1; // speed factor for bots in the player's team, so that the player has something to do
    void Goal(int loserTeam, int scorer, bool isFromNet);
    bool IsMyTemaWin() const;
    int WinnerTeam() const; // 1 or 2; a team wins if all its opponents have left
    static Quaternion GetRotationToBall(Vector3 from);
    static std::vector<Ref<Driver>> SortDrivers(std::vector<Ref<Driver>> drivers); // by goals, kills and fewest deaths
    std::vector<Ref<Driver>> Standing(const FootballTeam& team) const; // best first; after the match, from the results

    ::GameType GameType() const override { return ::GameType::trashball; }
    std::string GetModeName() const override;
    std::string GetModeDescription() const override;
    std::string GetModeIcon() const override { return IsHockey() ? "puck" : "ball"; }
    bool IsHockey() const { return levelName == "Football_01_Hockey"; }
    std::string GetRecordText(int) const override { return GetModeName(); } // matches have no record
    int StarColumn() const override;
    bool HasTrafficLight() const override { return false; }
    bool WeaponsWaitAtStart() const override { return false; }
    bool HasTeams() const override { return true; }
    bool IsEndOfGameCondition() const override;
    void EndGameLocaly() override;
    void TeamRegistration(Driver& driver) override;
    void DropFromTeam(Driver& driver) override;
    void UnregisterDriver(int index) override;
    void CompileLevel() override;
    void StartGame() override;
    void OnStartGame() override;
    void OnFrame() override;
    void OnRestartActions() override;
    const Object& GetRespawnForPlayer(int index) override;
    Quaternion respawnRotation(const Object& point) const override;
    bool DeadStayDead() const override;
    bool CarsLive() const override { return CarsDrive() || gameState == GameState::Briffing; }
    void CarActivateAnility(int slot, int participant) override;
    void PlayerReciveDamage(Ref<CarScript> from, float percent, bool isFromNet) override; // the rammer takes the ball
    Object* Ball() const override;                                                        // null after a goal
    std::string_view NameIcon(const CarScript& car) override;
    bool CarriesBall(const Driver& driver) const override;
    void DropBall(CarScript& car) override;
    void KickBall(Vector3 direction, Driver* kicker, float power) override;
    Driver& ApplyFinishGameValue(Driver& driver, float goals) override;
    void SortResults() override;
    int GetMyFinishPosition() const override;
    bool IsWon() const override { return IsMyTemaWin(); } // the whole team wins, whatever the player's own place
    bool IsCompleteContract() const override { return false; }
    void ShowEndWindow() override;
    std::string ResultWindow() const override { return "EndMatch"; }
    bool IsOver() const override;
    void ReciveRewards() override;
    int GetRewardGold() const override;
    int GetRewardGoldBonus() const override;
    int GetRewardXP() const override;
    std::string CustomReplayHeader() const override;
    std::map<std::string, std::string> GetReplayMetadata() const override;

private:
    bool HasOpponents() const override;
    Routine TakeBall(Ref<CarScript> from, bool isFromNet);
    Routine FreezChange();
    bool IsDecided() const;
    void ReportEnd();
    Routine GoalRoutine(int loserTeam, int scorer);
    void CountGoal(int loserTeam, int scorer);
    void KickOff();
    void PutBack(const Driver& driver);
    void CleanCachedObkects();
    void ShowClock();
    Routine OverTimeMessage();
    const FootballTeam& MyTeam() const;

    FootballTeam team1{1, 6}, team2{2, 7};
    bool _onGoalAnimation = false;
    static constexpr int Overtime = -1;
    int _lastShowedTime = 11;    // last second that ShowClock handled, or Overtime
    bool _endsAfterGoal = false; // online: the match ended during the goal animation
    double _nextEnd = 0;         // when to report the end to the server again, in seconds of Clock::Now
    RoutineHandle _overtimeMessage;
    RoutineHandle freez; // while it runs, ramming doesn't take the ball
};
