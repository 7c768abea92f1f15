#include "engine/core/Templates.h"
#include "modes/GameMissionController.h"
#include "modes/StarSystemTasks.h"
#include "Player.h"
#include "profile/Campaign.h"
#include <gmock/gmock.h>

struct MissionsTest : WithPlayer
{
    static MissionManager& Missions() { return MissionManager::instance(); }
    static void Update()
    {
        Missions().StartRoutine(Missions().UpdateTimeLimitedEvents());
        Frame();
        Frame();
    }
};

TEST_F(MissionsTest, TasksCountUpToTheirGoal)
{
    TaskItem& task = NewObject("Round").Add<TaskItem>();
    task.InitWithValues("Kill", 2, 0);
    task.AddItem("Kill", 3, 0);
    EXPECT_TRUE(task.AddValue(5, "Kill")); // the first item takes all of it
    EXPECT_TRUE(task.AddValue(1, "Kill"));
    EXPECT_EQ(task.SaveString(), "2~Kill~2~2~Kill~3~1~True");
    EXPECT_FALSE(task.AddValue(1, "Goal"));
    EXPECT_FALSE(task.SetValue(1, "Kill")); // progress can't decrease
    EXPECT_TRUE(task.SetValue(9, "Kill"));
    EXPECT_TRUE(task.IsCompleted());

    TaskItemSubMission& read = NewObject("Round").Add<TaskItemSubMission>();
    read.LoadFromString("150~2~1~WinRace~3~0.5~False");
    EXPECT_EQ(read.SaveString(), "150~2~1~WinRace~3~0.5~False");
    EXPECT_FALSE(read.AddValue(1, "WinRace", 1)); // only counts from the third cup on
    EXPECT_TRUE(read.AddValue(1, "WinRace", 2));
    for (const char* wrong :
         {"", "x~2~1~a~1~1", "1~2", "1~2~1~a~1", "1~2~9~a~1~1~True", "1~2~1~a~x~1~True", "1~2~-1~a~1~1"})
        EXPECT_THROW(read.LoadFromString(wrong), std::invalid_argument) << wrong;

    EXPECT_EQ(GoalText("Delivered", 0.9f, true), "90%");
    EXPECT_EQ(GoalText("FinalPlace", 6, true), "1");
    EXPECT_EQ(GoalText("EarnCoins", 15000, true), "15 000");
}

TEST_F(MissionsTest, RewardsArePaidOnce)
{
    TaskReward reward;
    reward.FromString("0#XP#150#Coins#500");
    reward.ReciveRewards(false);
    reward.ReciveRewards(false);
    EXPECT_EQ(Player().GetRate(), 150);
    EXPECT_EQ(Player().GetGold(), 500);
    reward.ReciveRewards(true); // purchases can be repeated
    EXPECT_EQ(Player().GetGold(), 1000);
    EXPECT_EQ(reward.ToString(), "1#XP#150#Coins#500");
    reward.FromString("0#XP");
    EXPECT_EQ(reward.ToXP(), 150);
}

TEST_F(MissionsTest, EventsOnlyCountForTheFirstMatchingGoal)
{
    Update();
    Missions().UpdateMissions();
    TaskItemSubMission& star = NewObject("Round").Add<TaskItemSubMission>();
    const std::string key = Missions().timeEventDay->primaryTaskKey();
    star.InitWithValues(key, 100, 0);
    Missions().AddContractTask(star);
    TaskItemSubMission& same = *Missions().GetMission()->submissions()[0];
    same.listOfItems[0].key = key;

    Missions().AddEventAction(key, 1);
    EXPECT_EQ(Missions().timeEventDay->primaryValue(), 1);
    EXPECT_EQ(same.primaryValue(), 0);
    EXPECT_EQ(star.primaryValue(), 1); // stars always count

    star.Owner().Destroy(); // the round has ended
    Missions().AddEventAction(key, 1);
    EXPECT_EQ(Missions().GetContracyTasksCount(), 0);
}

TEST_F(MissionsTest, DailyEventsPayOnceAndEndAtMidnight)
{
    SetTime(DateTime::Of(2024, 5, 15, 23, 59));
    Update();
    Ref<TimeLimitedEvents> day = Missions().timeEventDay;
    EXPECT_EQ(day->elapsedTime().Text(), "2024-05-16 00:00:00");
    EXPECT_EQ(Missions().timeEventWeek->elapsedTime().Text(), "2024-05-19 00:00:00"); // Sunday
    const int coins = day->reward().ToCoins();
    const int crystals = day->reward().ToCrystals(); // crystals for the new level are paid when its window opens
    Missions().AddEventAction(day->primaryTaskKey(), day->primaryGoal());
    Frame();
    EXPECT_EQ(Player().GetGold(), coins);
    EXPECT_EQ(Player().GetCry(), crystals);
    Frame();

    Restart();
    Update();
    EXPECT_TRUE(Missions().timeEventDay->IsCompleted());
    EXPECT_EQ(Player().GetGold(), coins);
    EXPECT_EQ(Player().GetCry(), crystals);

    Pass(2 * OneMinute);
    Update();
    EXPECT_EQ(Missions().timeEventDay->primaryValue(), 0);
    EXPECT_EQ(Missions().timeEventDay->elapsedTime().Text(), "2024-05-17 00:00:00");
    SetTime(DateTime::Of(2024, 5, 19, 1)); // weeks begin on Sunday
    Update();
    EXPECT_EQ(Missions().timeEventWeek->elapsedTime().Text(), "2024-05-26 00:00:00");
}

TEST_F(MissionsTest, EventsAreChosenByTheCalendar)
{
    const auto week = [](int day) { return &MissionManager::GetWeekMision(DateTime::Of(2016, 1, 4) + day * OneDay); };
    EXPECT_EQ(week(0), week(5));
    EXPECT_NE(week(5), week(6));
    EXPECT_EQ(week(6), week(12));
    const auto& days = MissionManager::MissionsOfTheDay();
    EXPECT_EQ(&MissionManager::GetDayMision(DateTime::Of(2016, 1, 4) + int(days.size()) * OneDay), &days[0]);
}

TEST_F(MissionsTest, ConsecutiveDaysPayMore)
{
    std::vector<int> days;
    int coins = 0;
    for (const int day : {1, 2, 3, 4, 5, 6, 8, 8})
    {
        SetTime(DateTime::Of(2024, 3, day, 20));
        days.push_back(Missions().EveryDayRewardCheck() ? Player().data.keyEveryDayRewardCount : 0);
        coins += days.back() > 0 ? MissionManager::EveryDayReward()[std::size_t(days.back()) - 1].ToCoins() : 0;
    }
    EXPECT_EQ(days, (std::vector{1, 2, 3, 4, 5, 5, 1, 0}));
    EXPECT_EQ(Player().GetGold(), coins);
}

TEST_F(MissionsTest, ChangingTheTimeZoneRepeatsNoReward)
{
    const auto live = [](const char* zone) { setenv("TZ", zone, 1), tzset(); };
    const DateTime midMay = DateTime::Of(2024, 5, 15, 3), noMidnight = DateTime::Of(2024, 9, 8, 9);
    for (const auto& [from, to, at] : {std::tuple("Europe/Berlin", "Europe/London", midMay),
                                       {"Europe/Berlin", "Europe/Helsinki", midMay},
                                       {"Asia/Tokyo", "America/Los_Angeles", midMay},         // previous day
                                       {"America/Santiago", "America/Santiago", noMidnight}}) // DST begins
    {
        live(from);
        SetTime(at);
        Missions().ClearSaves();
        EXPECT_TRUE(Missions().EveryDayRewardCheck());
        Update();
        const TimeLimitedEvents& week = *Missions().timeEventWeek;
        const DateTime dayEnds = Missions().timeEventDay->elapsedTime();
        Missions().AddEventAction(week.primaryTaskKey(), week.primaryGoal());
        Update();
        Restart();
        live(to);
        EXPECT_FALSE(Missions().EveryDayRewardCheck()) << from << " to " << to;
        Update();
        EXPECT_TRUE(Missions().timeEventWeek->reward().recived()) << from << " to " << to;
        EXPECT_EQ(Missions().timeEventDay->elapsedTime(), dayEnds) << from << " to " << to;
    }
    unsetenv("TZ"), tzset();
}

TEST_F(MissionsTest, MissionsAdvanceUntilTheLastOne)
{
    Missions().UpdateMissions();
    for (int i = 0; i < 100 && Player().data.missionsCompleted < int(MissionManager::MissionPrests().size()); ++i)
    {
        for (TaskItemSubMission* task : Missions().GetMission()->submissions())
            task->ForceSkip();
        Missions().CheckComplete();
        Frame();
    }
    EXPECT_EQ(Player().data.missionsCompleted, int(MissionManager::MissionPrests().size()));
    EXPECT_TRUE(Missions().GetMission()->IsCompleted());
    const int xp = Player().GetRate();
    Missions().CheckComplete();
    EXPECT_EQ(Player().GetRate(), xp);

    const auto damage = []
    {
        Player().data.missionsSaveString = "0#XP#1*rubbish";
        MissionManager::Forget();
    };
    damage();
    EXPECT_FALSE(Missions().GetMission());
    Missions().CheckComplete();
    EXPECT_EQ(Player().GetRate(), xp) << "there was nothing left to complete";
    Player().data.missionsCompleted = 0;
    damage();
    EXPECT_EQ(Missions().GetMission()->submissions().size(), 3u); // starts from the beginning
}

TEST_F(MissionsTest, NewMissionsOfAnUpdateAreAvailableAtOnce)
{
    const KnownMissions known;
    for (int done = 0; done < 3; ++done)
    {
        for (TaskItemSubMission* task : Missions().GetMission()->submissions())
            task->ForceSkip();
        Missions().CheckComplete();
        Frame();
    }
    const auto begin = []
    {
        Missions().Save();
        MissionManager::Forget();
        return Missions().GetMission();
    };
    EXPECT_TRUE(begin()->IsCompleted());
    KnownMissions::All().push_back(known.before[0]);
    EXPECT_FALSE(begin()->IsCompleted());
}

TEST_F(MissionsTest, TasksOfOtherVersionsAreReplaced)
{
    Update();
    const std::string task = Missions().GetMission()->submissions()[0]->primaryTaskKey();
    const std::string day = Missions().timeEventDay->primaryTaskKey();
    Missions().Save();
    PlayerScriptData& data = Player().data;
    for (const auto& [saved, key] :
         {std::pair(&data.missionsSaveString, task), {&data.timeLimitedEventsSaveString, day}})
        saved->replace(saved->find(key), key.size(), "FlyToTheMoon");
    MissionManager::Forget();
    Update();
    EXPECT_EQ(Missions().GetMission()->submissions()[0]->primaryTaskKey(), task);
    EXPECT_EQ(Missions().timeEventDay->primaryTaskKey(), day);
}

TEST_F(MissionsTest, ContractRewardsDependOnTheirLevel)
{
    ContractData contract;
    EXPECT_EQ(contract.rewardXP(), 0);
    contract.contractLevel = 10;
    EXPECT_EQ(contract.rewardXPforSubContract(), 330);
    contract.fullRewardMoney = 1000;
    EXPECT_EQ(contract.rewardMoney(), 700);
    EXPECT_EQ(contract.rewardMoneyforSubContract(), 100);

    SubContractCondition stars;
    stars.InitSubContractCondition(true);
    ASSERT_EQ(stars.Count(), 3);
    EXPECT_NE(stars.GetListOfTexts()[0].find("90%"), std::string::npos);
    const SubContract& match = MapsHolderData::instance().cups[0].contracts[0].subContracts[1];
    EXPECT_EQ(match.completeCondition.GetListOfTexts()[0], "Win the match") << "there are two teams, not six places";
    EXPECT_EQ(stars[3], nullptr);
    stars.InitSubContractCondition(false);
    stars.NameTeamPlaces();
    EXPECT_THAT(stars.GetListOfTexts(),
                testing::ElementsAre("Be the best of the match", "Finish in the top 2", "Win the match"));
}

TEST_F(MissionsTest, StarTasksFitTheGameMode)
{
    LoadTemplates();
    const auto keys =
        StarSystemTasks::GetListForGameMissionController(&Template<GameMissionController>("Desert_Race_03"));
    const auto has = [&](const char* key) { return std::find(keys.begin(), keys.end(), key) != keys.end(); };
    EXPECT_TRUE(has("KillBarrel"));
    EXPECT_FALSE(has("Goal"));
    EXPECT_FALSE(has("KillSmash"));
    EXPECT_EQ(StarSystemTasks::GetListForGameMissionController(nullptr).size(), StarSystemTasks::allTasks().size());
}
