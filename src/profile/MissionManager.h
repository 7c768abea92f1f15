#pragma once
// All goals outside the items: the mission chain, the events of the day and the week, and the star tasks of the running
// round. Whatever happens in the game is told here by name, and the first taker of these counts it; star tasks always
// do.
#include "profile/Mission.h"
#include "profile/MissionPresets.h"
#include "profile/TimeLimitedEvents.h"

class MissionManager : public Component
{
public:
    // --- what goals are made from
    struct TaskPreset
    {
        std::string name; // for people
        std::string key;  // a mission event
        float goal = 0;
    };

    struct SubMissionPreset : TaskPreset
    {
        int skipCost = 0;   // gold
        int minimalCup = 0; // -1 counts in every round, 0 leaves quick races out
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

    static MissionManager& instance(); // made on first use
    static void Forget();              // its goals go; the next use begins from what the profile holds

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
    void SetEventAction(std::string_view key, float amount); // "the best so far"
    void CheckComplete();                                    // announces and pays what is done
    static int currentCupIndex(); // -1 in a round outside the campaign, 100 outside of rounds

    // --- the mission chain
    Mission* GetMission(); // the last one stays when it is paid
    void UpdateMissions();
    bool LoadMissions();
    void GenerateMission(int playerLevel);
    bool IsHaveNewMission() const;

    // --- star tasks of the running round
    void AddContractTask(TaskItemSubMission& task);
    int GetContracyTasksCount() const { return int(contractTasks.size()); }
    int GetCompleteContractTasks() const;
    void SaveContractMissions();
    void ClearContractSaves();
    void CheckAliveContractTasks();

    // --- the events of the day and the week
    Ref<TimeLimitedEvents> timeEventDay, timeEventWeek;
    Routine UpdateTimeLimitedEvents();
    void LoadTimeLimitedEvents();
    bool IsTimeLimitedEventComplete() const;
    static int DaysFromStart(DateTime date);
    static const TimeLimitedEventPreset& GetDayMision(DateTime today);
    static const TimeLimitedEventPreset& GetWeekMision(DateTime today);

    // --- a present for each day in a row
    bool EveryDayRewardCheck(); // true when it was given just now
    static std::vector<TaskReward>& EveryDayReward();

    void Save();       // into the profile record
    void ClearSaves(); // forgets all goals
    void UpdateAlertIconVisible();
    static std::string GetMissionIcon(std::string_view key);

    static const std::vector<MissionPrest>& MissionPrests();
    static std::vector<BuyResourcesPreset>& buyResourcePresets();
    static const std::vector<TimeLimitedEventPreset>& MissionsOfTheDay();
    static const std::vector<TimeLimitedEventPreset>& MissionsOfTheWeek();
    static std::vector<TimeLimitedEventPreset> GetListFrom(std::string_view name); // reads the table of that name
    static std::string rewardPresetToString(const std::vector<MissionReward>& rewards);

private:
    static constexpr char separator = '^';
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
