#pragma once
// Manages all goals: the mission chain, the daily and weekly events, and the star tasks of the current round. The game
// reports events by name. Each one counts for the first goal that needs it, in the order: daily event, weekly event,
// mission. Star tasks always count it as well.
#include "profile/Mission.h"
#include "profile/MissionPresets.h"
#include "profile/TimeLimitedEvents.h"

class MissionManager : public Component
{
public:
    // --- goal definitions
    struct TaskPreset
    {
        std::string name; // star tasks: text key without its prefix; otherwise empty
        std::string key;  // a mission event, such as kKillCars or "WinRace"
        float goal = 0;
    };

    struct SubMissionPreset : TaskPreset
    {
        int skipCost = 0;   // gold
        int minimalCup = 0; // minimum cup: -1 counts every round, 0 excludes rounds outside the campaign
    };

    struct MissionPrest
    {
        std::vector<SubMissionPreset> submissions;
        int rewardXP = 0;
    };

    struct MissionReward
    {
        std::string rewardType; // "XP", "Coins", "Crystals"
        int count = 0;
    };

    struct TimeLimitedEventPreset : TaskPreset
    {
        int dayOrWeek = 0;
        std::vector<MissionReward> rewards;
    };

    static MissionManager& instance();
    static void Forget(); // destroys the instance; the next use reloads the goals from the profile

    // --- mission events
    static constexpr const char *kKillCars = "KillCars", *kKillRam = "KillRam", *kKillSmash = "KillSmash",
                                *kKillFireWeapon = "KillFireWeapon", *kKillRocket = "KillRocket",
                                *kKillTesla = "KillTesla", *kKillGatling = "KillGatling",
                                *kKillDropWeapon = "KillDropWeapon", *kKillMine = "KillMine", *kKillM15 = "KillM15",
                                *kKillEMP = "KillEMP", *kKillBarrel = "KillBarrel", *kKillFall = "KillFall",
                                *kKillMultikill = "KillMultikill", *kUseBuff = "UseBuff", *kUseNitro = "UseNitro",
                                *kUseShield = "UseShield", *kUseStealth = "UseStealth", *kCrashFences = "CrashFences",
                                *kCrashCactus = "CrashCactus", *kCrashSign = "CrashSign", *kNoDeath = "NoDeath",
                                *kCollectMeteorites = "CollectMeteorites", *kEarnCoins = "EarnCoins",
                                *kDelivered = "Delivered", *kFinalPlace = "FinalPlace", *kWinKickUp = "WinKickUp",
                                *kWinMadDog = "WinMadDog", *kWinSnake = "WinSnake", *kWinRogue = "WinRogue",
                                *kWinImpaler = "WinImpaler", *kWinRoadster = "WinRoadster", *kWinMinivan = "WinMinivan",
                                *kWinPhantom = "WinPhantom", *kGoal = "Goal", *kGoalOvertime = "GoalOvertime";
    void AddEventAction(std::string_view key, float amount);
    void SetEventAction(std::string_view key, float amount); // for goals that track the best value instead of a sum
    void CheckComplete();                                    // announces completed goals and grants their rewards
    static int currentCupIndex(); // -1 for rounds outside the campaign, 100 outside of rounds

    // --- the mission chain
    Mission* GetMission(); // the last mission stays after it was paid out
    void UpdateMissions();
    bool LoadMissions();
    void GenerateMission(int playerLevel);
    bool IsHaveNewMission() const;

    // --- star tasks of the current round
    void AddContractTask(TaskItemSubMission& task);
    int GetContracyTasksCount() const { return int(contractTasks.size()); }
    int GetCompleteContractTasks() const;
    void SaveContractMissions();
    void ClearContractSaves();
    void CheckAliveContractTasks();

    // --- daily and weekly event
    Ref<TimeLimitedEvents> timeEventDay, timeEventWeek;
    Routine UpdateTimeLimitedEvents();
    void LoadTimeLimitedEvents();
    bool IsTimeLimitedEventComplete() const;
    static int DaysFromStart(DateTime date);
    static const TimeLimitedEventPreset& GetDayMision(DateTime today);
    static const TimeLimitedEventPreset& GetWeekMision(DateTime today);

    // --- daily reward, which grows with each day in a row
    bool EveryDayRewardCheck(); // true if the reward was granted just now
    static std::vector<TaskReward>& EveryDayReward();

    void Save();       // writes the goals into the profile data
    void ClearSaves(); // deletes the mission and both events, and restarts the daily reward
    void UpdateAlertIconVisible();
    static std::string GetMissionIcon(std::string_view key);

    static const std::vector<MissionPrest>& MissionPrests();
    static std::vector<BuyResourcesPreset>& buyResourcePresets();
    static const std::vector<TimeLimitedEventPreset>& MissionsOfTheDay();
    static const std::vector<TimeLimitedEventPreset>& MissionsOfTheWeek();
    static std::vector<TimeLimitedEventPreset> GetListFrom(std::string_view name);
    static std::string rewardPresetToString(const std::vector<MissionReward>& rewards);

private:
    static constexpr char separator = '^';
    void CheckMission();
    void CountEvent(std::string_view key, float amount, bool isSet);
    void ReciveEveryDayReward(int day);
    Routine ChechTimeLimitedEventComplete();
    void MissionCompleteAlert(TimeLimitedEvents& event, bool isWeek);
    void Renew(Ref<TimeLimitedEvents>& event, const TimeLimitedEventPreset& preset, DateTime end);

    Ref<Mission> mission;
    std::vector<Ref<TaskItemSubMission>> contractTasks;
    RoutineHandle _checkTLEroutine;
    static inline Ref<MissionManager> inst;
};
