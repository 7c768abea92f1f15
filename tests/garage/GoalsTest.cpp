// Missions, events and daily rewards.
#include "Garage.h"
#include "garage/PopUpManager.h"
#include "garage/UI_ReciveItemWindow.h"
#include "garage/UI_TimeLimitedWindowMain.h"
#include "hud/UI_MissionCompleteMessage.h"
#include "profile/Campaign.h"
#include "profile/TaskReward.h"

using namespace BoxholdUI;

static std::string Line(int task, const char* what)
{
    return Join("Tasks/Task", task, "/", what);
}

TEST_F(GarageTest, MissionTasksAreSkippedAndRewarded)
{
    const KnownMissions known;
    Player().SetGold(60); // the first mission's tasks cost 50 each
    Player().SetCry(1);
    MissionManager::instance().UpdateMissions();
    MissionManager::instance().AddEventAction(MissionManager::kUseNitro, 1);
    Enter();
    Player().SetGold(60);
    EXPECT_TRUE(person.Sees("Missions/Fresh"));
    person.Tap("Menu/Missions");
    person.Wait(1);
    Look("g1-mission");
    EXPECT_EQ(person.Read("Now/Number"), "1");
    EXPECT_EQ(person.Read(Line(2, "Value")), "<b>1</b> <size=34>/ 3</size>");
    person.Tap(Line(1, "Skip"));
    EXPECT_EQ(Player().GetGold(), 10);
    EXPECT_FALSE(person.Sees(Line(1, "Skip")));
    EXPECT_TRUE(person.Sees(Line(1, "Done")));
    person.Wait(1);
    Look("g2-skipped");

    person.Tap(Line(2, "Skip")); // costs 40 gold more than the player has
    person.Wait(0.5f);
    Look("g3-too-few");
    person.Tap("Confirm/Panel/Answers/No");
    EXPECT_EQ(Player().GetGold(), 10);
    person.Tap(Line(2, "Skip"));
    person.Tap("Confirm/Panel/Answers/Yes");
    EXPECT_EQ(Player().GetGold(), 0);
    EXPECT_EQ(Player().GetCry(), 0);
    EXPECT_TRUE(person.Sees(Line(2, "Done")));
    person.Tap(Line(3, "Skip"));
    person.Tap("Confirm/Panel/Answers/Yes");
    EXPECT_FALSE(person.Sees(Line(3, "Done"))) << "the player had nothing left to pay with";
    EXPECT_EQ(BoxholdWindow::TopCommand(), BoxholdCommands::shop);
    person.Tap("BackWindow/Boxhold");
    person.WaitFor("MissionsWindow/Play");
    person.Tap("BackWindow/Boxhold");
    person.WaitFor("BotMenuWindow/Play");

    const int xp = Player().GetRate();
    Player().AddGold(1000, false);
    person.Tap("Menu/Missions");
    const int gold = Player().GetGold();
    person.DoubleTap(Line(3, "Skip"));
    EXPECT_EQ(Player().GetRate(), xp + 60);
    EXPECT_EQ(Player().GetGold(), gold - 50)
        << "the second tap must not skip the next mission's task in the same position";
    EXPECT_EQ(person.Read("Now/Number"), "2");
    person.Wait(1);
    Look("g4-next");

    Player().data.missionsCompleted = int(MissionManager::MissionPrests().size()) - 1;
    MissionManager::instance().GenerateMission(0);
    for (TaskItemSubMission* task : MissionManager::instance().GetMission()->submissions())
        task->ForceSkip();
    person.Press(Key::Escape);
    person.WaitFor("BotMenuWindow/Play");
    person.Tap("Menu/Missions");
    person.Wait(1);
    Look("g5-all-done");
    EXPECT_TRUE(person.Sees("Mission/AllDone"));
    EXPECT_FALSE(MissionManager::instance().GetMission()->submissions().front()->alertFlag())
        << "the alert in the garage would never disappear";
    for (; person.Sees("LevelUp/Panel/OK"); person.Wait(0.5f))
        person.Tap("LevelUp/Panel/OK");
    const int paid = Player().GetRate();
    person.Press(Key::Enter);
    person.Wait(1);
    EXPECT_EQ(Player().GetRate(), paid) << "the last mission pays only once";
    EXPECT_EQ(BoxholdWindow::TopCommand(), BoxholdCommands::selectGame) << "the next step is a round";
    person.Tap("QuickRace");
    person.Tap("Desert_Race_03");
    person.WaitFor("Lobby/Play");
    Look("g5-lobby");
    EXPECT_FALSE(person.Sees("Mission/Task1")) << "there is no further mission";
}

TEST_F(GarageTest, EventRewardsAreShownAfterOpenWindowsClose)
{
    const char* const toast = "MissionToast/Place/Toast";
    TaskReward reward;
    reward.FromString("0#Crystals#45");
    const auto showReward = [&reward]
    { UI_MissionCompleteMessage::MessageStack("Event", "", "", UI_MissionCompleteMessage::NoNumber, &reward); };
    Enter();
    showReward();
    person.WaitFor(toast);
    person.WaitUntilGone(toast);
    UI_ReciveItemWindow::InitAndShopInAppMonetPack();
    showReward();
    person.Wait(5);
    person.Tap("ReciveItemWindow/Screen/Claim");
    person.WaitFor(toast);
}

TEST_F(GarageTest, MissionsLeadToTheMapTheyNeed)
{
    const KnownMissions known;
    Player().data.missionsCompleted = 2; // the next mission requires a goal in a match
    Enter();
    person.Tap("Menu/Missions");
    person.Tap("MissionsWindow/Play");
    person.Wait(1);
    Look("m4-to-the-map");
    person.Press(Key::Enter);
    person.WaitFor("Lobby/Play");
    EXPECT_NE(Person::Shown().find(Texts::Get("ID_track_name_Hockey")), std::string::npos);
}

TEST_F(GarageTest, CompletedCupsPayOnceAndUnlockTheNextOne)
{
    const OfferedCups cups(2);
    const CupData& first = MapsHolderData::instance().cups.front();
    for (int contract = 0; contract < int(first.contracts.size()); ++contract)
    {
        for (int level = 0; level < 3; ++level)
        {
            Player().SetContractMapComplete(contract, level, /*cup*/ 0, /*place*/ 0);
            for (int star = 0; star < 5; ++star)
                Player().cariera.SetContractTaskComplete(0, contract, level, star);
        }
        Player().GetContractSave(contract, 0)->rewardRecived = true;
    }
    Items().IsStarCountReciveLootBox();
    Enter();
    const int crystals = Player().GetCry();
    EXPECT_EQ(person.ReadAmount("CupDone/Panel/Crystals"), first.rewardCry);
    person.Tap("CupDone/Panel/OK");
    PopUpManager::Arrive();
    EXPECT_EQ(person.Read("CupDone/Panel/Title"), Texts::Get("ID_ui_cup_open", "ui"));
    person.Tap("CupDone/Panel/OK");
    for (int visit = 0; visit < 3; ++visit)
    {
        PopUpManager::Arrive();
        person.Wait(1);
        EXPECT_FALSE(person.Sees("CupDone"));
    }
    EXPECT_EQ(Player().GetCry(), crystals);
}

TEST_F(GarageTest, LostStarBoxesAreReported)
{
    WinStarsWithoutAPlace();
    World::Load("scene_UI_template");
    EXPECT_EQ(person.Read("ModalWindows/Message/Panel/Title"), "Box for ten stars");
    Look("g6-box-lost");
}

TEST_F(GarageTest, ExpiredEventsAreReplaced)
{
    SetTime(DateTime::Of(2024, 5, 15, 21, 54, 48));
    Enter();
    EXPECT_TRUE(person.Sees("Events/Fresh"));
    person.Tap("Menu/Events");
    person.Wait(1);
    EXPECT_EQ(person.Read("Day/Time").substr(0, 6), "02:05:");
    EXPECT_EQ(person.Read("Week/Time").substr(0, 9), "3d 02:05:");
    EXPECT_FALSE(person.Sees("Day/Done"));
    Look("e1-events");
    MissionManager& missions = MissionManager::instance();
    const std::string key = missions.timeEventDay->primaryTaskKey();
    missions.AddEventAction(key, missions.timeEventDay->primaryGoal());
    missions.AddEventAction(missions.timeEventWeek->primaryTaskKey(), missions.timeEventWeek->primaryGoal() * 0.6f);
    person.Tap("LevelUp/Panel/OK"); // the event's XP lead to the next level
    person.Tap("Tabs/MissionsTab");
    person.Wait(1);
    person.Tap("Tabs/EventsTab");
    person.Wait(1);
    Look("e2-done");
    EXPECT_TRUE(person.Sees("Day/Done"));
    Pass(3 * OneHour);
    person.Tap("Daily/OK");
    person.Press(Key::Escape);
    person.WaitFor("BotMenuWindow/Play");
    person.Tap("Menu/Events");
    person.Wait(1);
    EXPECT_FALSE(person.Sees("Day/Done")) << "the next day's event has begun";
    EXPECT_NE(missions.timeEventDay->primaryTaskKey(), key);
}

TEST_F(GarageTest, EventsUpdateWhenFetchedAcrossMidnight)
{
    Enter();
    person.Tap("Menu/Events");
    person.Wait(1);
    const std::string today = person.Read("Day/Description");
    World::FindOne<UI_TimeLimitedWindowMain>()->VisualUpdate();
    Pass(OneDay);
    person.WaitUntil("the next event is shown",
                     [&] { return person.Sees("Day/Description") && person.Read("Day/Description") != today; });
}

TEST_F(GarageTest, DailyContentUpdatesWhileTheGarageIsOpen)
{
    SetTime(DateTime::Of(2024, 5, 15, 23, 59));
    Preferences::SetInt("Offer_pack_gears", int(DateTime::Now().Date().ticks / OneDay) * 100 + 1); // claimed today
    Enter();
    const std::string goal = MissionManager::instance().timeEventDay->GetDescription();
    person.Tap("Menu/Shop");
    person.Wait(1);
    EXPECT_EQ(person.Read("Nothing/Claim/Price"), Texts::Get("ID_sh2_tomorrow"));
    Pass(9 * OneHour);
    person.Tap("Daily/OK");
    EXPECT_EQ(Player().data.keyEveryDayRewardCount, 2);
    EXPECT_NE(MissionManager::instance().timeEventDay->GetDescription(), goal);
    EXPECT_EQ(person.Read("Nothing/Claim/Price"), Texts::Get("ID_ui_free", "ui"));
}

TEST_F(GarageTest, OpenDailyRewardWindowAlsoTicksTheNextDay)
{
    World::Load("scene_UI_template");
    person.WaitFor("Daily/OK");
    person.Wait(1);
    Pass(OneDay);
    person.Wait(2);
    person.Tap("Daily/OK");
    EXPECT_EQ(person.Read("Day3/Card/Name"), Texts::Get("ID_sh2_tomorrow"));
    person.Wait(1);
    EXPECT_TRUE(person.Sees("Day2/Card/Check"));
}

TEST_F(GarageTest, AtMostTwoPopUpsOpenPerVisit)
{
    Player().data.keyEveryDayRewardDate = Join((DateTime::Now() - OneDay).ToBinary());
    Player().data.racesBeforeSpecialInApp = 0;
    Player().AddRate(100); // a new level
    World::Load("scene_UI_template");
    person.Tap("Daily/OK");
    person.Tap("LevelUp/Panel/OK");
    person.Wait(1);
    const auto seesNews = [&] { return person.Sees("Offer/Show") || person.Sees("NewsWindow/Play"); };
    EXPECT_FALSE(seesNews()) << Person::Shown();
    PopUpManager::CheckWindows(); // as after a purchase
    person.Wait(0.5f);
    EXPECT_FALSE(seesNews());
    PopUpManager::Arrive();
    person.Tap("PopUps/Offer/Close");
    Player().AddRate(2000);
    Player().data.lastCheckedRate = Player().GetRate();
    for (int day = 0; day < 2; ++day)
    {
        PopUpManager::Arrive();
        person.Wait(0.5f);
        EXPECT_FALSE(seesNews()) << "once a day";
        Pass(OneDay);
        person.Tap("Daily/OK");
        PopUpManager::Arrive();
        person.Tap("NewsWindow/Close");
    }
    Pass(OneDay);
    person.Tap("Daily/OK");
    PopUpManager::Arrive();
    person.Wait(0.5f);
    EXPECT_FALSE(person.Sees("NewsWindow/Play")) << "both news have been read";
}

TEST_F(GarageTest, DailyRewardsGrowOnConsecutiveDays)
{
    Player().data.keyEveryDayRewardCount = 1;
    Player().data.keyEveryDayRewardDate = Join((DateTime::Now() - OneDay).ToBinary());
    Player().AddRate(100); // a new level, whose window has to wait
    World::Load("scene_UI_template");
    person.WaitFor("Daily/OK");
    person.Wait(0.3f);
    EXPECT_FALSE(person.Sees("Day2/Card/Check"));
    EXPECT_FALSE(person.Sees("LevelUp/Panel/OK"));
    person.Wait(0.7f);
    EXPECT_TRUE(person.Sees("Day2/Card/Check"));
    EXPECT_EQ(person.Read("Day3/Card/Name"), Texts::Get("ID_sh2_tomorrow"));
    Look("d1-second");
    person.Press(Input::PadButton(0));
    person.WaitUntilGone("Daily/OK");
    person.Tap("LevelUp/Panel/OK");

    for (const char* station : {"d2-third", "d3-fourth", "d4-fifth", "d5-sixth"})
    {
        Pass(OneDay);
        EXPECT_TRUE(MissionManager::instance().EveryDayRewardCheck());
        PopUpManager::CheckWindows();
        person.WaitFor("Daily/OK");
        const bool isFifth =
            MissionManager::EveryDayReward().size() == std::size_t(Player().data.keyEveryDayRewardCount);
        person.Wait(isFifth ? 5 : 1);
        Look(station);
        if (isFifth)
        {
            EXPECT_EQ(person.Read("Day5/Card/Name"), Texts::Get("ID_sh2_tomorrow")) << "the fifth reward repeats";
        }
        person.Press(Key::Escape);
        person.WaitUntilGone("Daily/OK");
    }
}
