#include "Road.h"
#include "combat/BoosterManager.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/interface/Rectangle.h"
#include "engine/maths/Dice.h"
#include "engine/sound/Mixer.h"
#include "engine/storage/Texts.h"
#include "garage/DontDestroy.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/DemoAutopilot.h"
#include "hud/EndGameWindow.h"
#include "hud/GUIinGame2.h"
#include "hud/PauseWindow.h"
#include "hud/UI_InGameUIs.h"
#include "modes/PreloaderMapSet.h"
#include "multiplayer/MultiplayerApplication.h"
#include "profile/MissionManager.h"
#include "vehicle/SteeringWheelGamma.h"
#include <chrono>
#include <ctime>
#include <malloc.h>
#include <thread>

TEST_F(Road, LeadsFromLaunchIntoARoundAndBack)
{
    Start();
    IntoARound();
    Drive();
    Leave();
    IntoARound();
    Drive();
    DriveToTheEnd();
    Look("14-back");
}

TEST_F(Road, ResultsLeadToTheNextRoundOrTheGarage)
{
    Start();
    IntoARound();
    const auto toTheMenu = [this]
    {
        Drive();
        GameMissionController& round = *GameMissionController::Instance();
        round.DriverFinishedGame(round.me, 60, false);
        person.WaitFor("EndRace/Next");
        World::Find("EndRace")->Get<EndGameWindow>()->GoToMenu(true);
        person.WaitFor("Menu/SingleMaps");
        person.Wait(1);
        Look("12-menu");
    };
    toTheMenu();
    person.Tap("Desert_Race_04");
    person.Tap("Lobby/Play");
    person.WaitUntil("the next round has loaded", [] { return !Preloader::isVisibleNow() && IsBriefing(); });
    EXPECT_EQ(GameMissionController::Instance()->levelName, "Desert_Race_04");
    toTheMenu();
    person.Press(Key::Escape);
    BackInGarage();
}

TEST_F(Road, StartsSilentlyWhenSoundIsOff)
{
    Preferences::SetInt("iSsou", 0);
    World::RunFrame(0.02f); // before the sound of the logo
    EXPECT_EQ(Mixer::Snapshot(), "musicOnly");
}

TEST_F(Road, ChallengesUseTheOpponentsShownInTheLobby)
{
    Start();
    ClosePopUps();
    person.Tap("BotMenuWindow/Play");
    person.Tap("Modes/ChallengesTab");
    person.Tap("Cards/Card1");
    person.Tap("Challenges/Play");
    person.WaitFor("Plate6/Here");
    std::vector<std::string> shown, racing;
    for (int plate = 2; plate <= 6; ++plate)
        shown.push_back(person.Read(Join("Plate", plate, "/Here/Name")));
    person.WaitUntil("the round has loaded", IsBriefing);
    for (const auto& driver : GameMissionController::Instance()->players)
        if (driver->isAI)
            racing.push_back(driver->name);
    EXPECT_EQ(shown, racing);
}

TEST_F(Road, SettingsApplyAtOnceAndProgressCanBeReset)
{
    Start();
    PlayerScript& player = PlayerScript::playerScript();
    player.AddGold(500, false);
    person.Tap("SettingsButton/Settings");
    person.WaitFor("SettingsWindow");
    person.Wait(1);
    const int language = Texts::Language();
    person.Tap("Language/Right");
    EXPECT_NE(Texts::Language(), language);
    person.Tap("Language/Left");
    person.Tap("Scheme/Left");
    EXPECT_EQ(UI_SettingsPanel::controlType(), UI_SettingsPanel::ControlType::wheel);
    person.Tap("AutoGas/Switch");
    EXPECT_FALSE(UI_SettingsPanel::isControlAutomove());
    for (const auto& [tap, quality] :
         {std::pair("Quality/Left", Quality::Low), {"Quality/Left", Quality::High}, {"Quality/Left", Quality::Medium}})
    {
        person.Tap(tap);
        EXPECT_EQ(Drawing::quality, quality);
    }
    Drawing::hasCard = false;
    UI_SettingsPanel::ApplyQuality();
    EXPECT_EQ(Drawing::quality, Quality::Medium) << "chosen by the player";
    Preferences::Remove("qualitySettings");
    UI_SettingsPanel::ApplyQuality();
    EXPECT_EQ(Drawing::quality, Quality::Low);
    Drawing::hasCard = true;
    UI_SettingsPanel::ApplyQuality();
    person.Tap("BackRoot/Back");
    person.WaitUntilGone("SettingsWindow");

    person.Wait(1);
    person.Tap("SettingsButton/Settings");
    person.Wait(1);
    Look("15-settings");
    person.Tap("SettingsWindow/Halves/Others/Reset");
    person.Wait(0.3f);
    Look("16-reset");
    person.Tap("Confirm/Panel/Answers/Yes");
    person.WaitUntilGone("SettingsWindow");
    person.WaitFor("BotMenuWindow/Play");
    person.Tap("Daily/OK"); // daily reward of a new player
    EXPECT_EQ(player.GetGold(), MissionManager::EveryDayReward()[0].ToCoins());
}

TEST_F(Road, ControlsCanBeChangedDuringARace)
{
    Start();
    IntoARound();
    Drive();
    person.Tap("Screen/Pause");
    person.Tap("Menu/Settings");
    person.Tap("Scheme/Left"); // from arrows to wheel
    person.Tap("Flip/Switch");
    EXPECT_FALSE(person.Sees("Colors/Switch")) << "this weather has no colour effects";
    person.Press(Key::Escape);
    ColorGrading& colors = *World::FindOne<ColorGrading>();
    colors.blend = 1; // as in rain
    person.Tap("Menu/Settings");
    EXPECT_TRUE(colors.IsOn());
    person.Tap("Colors/Switch");
    EXPECT_FALSE(colors.IsOn());
    Look("14-controls");
    person.Press(Key::Escape);
    person.Tap("Menu/Resume");
    person.WaitFor("LeftBotPanel/Wheel");
    person.Wait(0.5f);
    Look("15-mirrored");
    EXPECT_GT(GUIinGame2::instance->steeringWheel->Owner().Get<Rectangle>()->Middle().x, 640);
    Leave();
}

TEST_F(Road, DisconnectingWithOpenSettingsLeadsToTheGarage)
{
    Start();
    IntoARound();
    Drive();
    person.Tap("Screen/Pause");
    person.Tap("Menu/Settings");
    person.WaitFor("Scheme/Left");
    Dromvex::Client::MultiplayerApplication::Initialize(); // as in an online round
    GameMissionController::Instance()->OnDisconnectedFromServer();
    person.Tap("Message/Panel/Answers/Yes");
    BackInGarage();
    person.Tap("SettingsButton/Settings");
    person.WaitFor("SettingsWindow");
    person.Wait(1);
    person.Tap("BackRoot/Back");
    person.WaitUntilGone("SettingsWindow");
    person.WaitFor("BotMenuWindow/Play");
}

TEST_F(Road, IncompleteLevelsLeadBackToTheGarage)
{
    Start();
    person.Tap("BotMenuWindow/Play");
    person.Tap("QuickRace");
    person.Tap("Desert_Race_03");
    OverrideData("scenes/Desert_Race_03.txt", "/Level Level recipe=desert-1\n");
    person.Tap("Lobby/Play");
    person.Wait(3);
    OverrideData("scenes/Desert_Race_03.txt", std::nullopt);
    BackInGarage();
    EXPECT_EQ(LoggedErrors(), ++errorsBefore) << "the missing part is logged";
}

TEST_F(Road, RacesStartSoonAfterPressingPlay)
{
    Start();
    person.Tap("BotMenuWindow/Play");
    person.Tap("QuickRace");
    person.Tap("Desert_Race_03");
    person.Tap("Lobby/Play");
    Input::SetKey(Key::Up, true); // the player already holds the throttle
    float seconds = 0;
    for (; seconds < 20 && !(GameMissionController::Instance() && GameMissionController::Instance()->IsPlay());
         seconds += 1 / 60.f)
        World::RunFrame(1 / 60.f);
    Input::SetKey(Key::Up, false);
    EXPECT_LT(seconds, 8);
    EXPECT_FALSE(person.Sees("Cells/Cell2"));
}

TEST_F(Road, SelectedBoostersApplyToTheRound)
{
    Start();
    PlayerScript::playerScript().data.AddBooster(BoosterType::reload);
    IntoARound();
    // A gamepad focuses the first booster at once.
    for (const Key key : {Key::PadButton0, Key::Right, Key::Right, Key::Enter})
        person.Press(key);
    EXPECT_TRUE(person.Sees("Cells/Cell2/Selected"));
    Drive();
    EXPECT_TRUE(BoosterManager::IsBoosterEnabled(BoosterType::reload));
    EXPECT_FALSE(person.Sees("Briefing"));
    Leave();
    EXPECT_FALSE(BoosterManager::IsBoosterEnabled(BoosterType::reload));
}

TEST_F(Road, BriefingShowsHowToStart)
{
    Start();
    IntoARound();
    EXPECT_TRUE(person.Sees("Briefing/Signs/Go")) << "also without any boosters";
    EXPECT_FALSE(person.Sees("Cells/Cell2"));
    Drive();
    EXPECT_FALSE(person.Sees("Briefing"));
}

struct Briefing : Road
{
    void Into(const char* level)
    {
        ClosePopUps();
        Preloader::LobbyForQuickRace(level, /*isAnimated*/ true);
        person.Tap("Lobby/Play");
        person.WaitUntil("the round has loaded", [] { return Preloader::isVisibleNow() && IsBriefing(); });
    }
    static bool Waits() { return GameMissionController::Instance()->isWaitForTapBriffing; }
};

TEST_F(Briefing, ShowsTheStartButtonOnceItWorks)
{
    Start();
    Into("Desert_Hunt_00");
    person.Press(Key::Digit1);
    for (; Preloader::isVisibleNow(); person.Wait(1 / 60.f))
        ASSERT_FALSE(person.Sees("Signs/Go")) << "the loading screen is still fading out";
    for (int page = 0; page < 3; ++page)
    {
        EXPECT_FALSE(person.Sees("Signs/Go")) << "the rules cover the start button";
        person.Tap("Tutorial_Hunt/Next");
    }
    EXPECT_TRUE(person.Sees("Signs/Go"));
    EXPECT_TRUE(Waits());
    person.Press(Key::Digit1);
    EXPECT_FALSE(Waits());
}

TEST_F(Briefing, WaitsForADisconnectedGamepad)
{
    Start();
    Into("Desert_Race_03");
    Input::SetPad(true);
    person.Press(Input::PadButton(6));
    Input::SetPad(false);
    person.Wait(20);
    EXPECT_TRUE(Waits()) << "the round started without the player";
    person.Press(Input::PadButton(6));
    person.WaitUntil("the round begins", [] { return !Waits(); });
}

TEST_F(Briefing, WaitsWhileTheWindowHasNoFocus)
{
    const auto leave = [](bool isAway)
    {
        Screen::hasFocus = !isAway;
        World::NotifyFocus(!isAway);
    };
    const Object& pause = UI_InGameUIs::instance().pause->Owner();
    Start();
    PlayerScript::playerScript().cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::Delivery);
    for (const char* level : {"Desert_Race_03", "City_Delivery_00"})
    {
        leave(true);
        Into(level);
        person.Wait(20);
        EXPECT_TRUE(Waits()) << level << " started without the player";
        leave(false);
        person.WaitUntil("the round begins", [] { return !Waits(); });
        EXPECT_FALSE(pause.IsActive());
        leave(true); // the HUD is still sliding in
        person.Wait(3);
        EXPECT_TRUE(pause.IsActive()) << level << " continues without the player";
        leave(false);
        Preloader::LoadBoxhold();
        BackInGarage();
    }
}

TEST_F(Briefing, HidesRivalArrowsUntilTheStart)
{
    Start();
    Into("Football_00");
    for (; Waits(); person.Wait(1 / 60.f))
        ASSERT_FALSE(person.Sees("Rivals/EdgeArrow"));
    person.WaitFor("Rivals/EdgeArrow");
}

TEST_F(Briefing, WaitsBeforeADeliveryOnlyIfABoosterIsUseful)
{
    Start();
    PlayerScript::playerScript().cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::Delivery);
    for (const auto& [booster, waits] :
         {std::pair(BoosterType::respawn, false), {BoosterType::reload, true}}) // trucks can't use the first one
    {
        PlayerScript::playerScript().data.AddBooster(booster);
        Into("City_Delivery_00");
        person.WaitUntil("the level is visible", [] { return !Preloader::isVisibleNow(); });
        person.Wait(0.3f);
        EXPECT_EQ(Waits(), waits);
        EXPECT_EQ(person.Sees("Signs/BoosterPanel"), waits);
        Preloader::LoadBoxhold();
        BackInGarage();
    }
}

static int PlayOnAutopilot(Person& person, int rounds)
{
    int played = 0;
    person.patience = 500;
    DemoAutopilot::StartAutopilot();
    for (; played < rounds && !testing::Test::HasFailure(); ++played)
    {
        person.WaitUntil("a round begins", [] { return GameMissionController::Instance(); });
        const std::string level = GameMissionController::Instance()->levelName;
        person.WaitUntil(level + " is played", [] { return GameMissionController::Instance()->IsPlay(); });
        EXPECT_TRUE(GameMissionController::Instance()->MyCar()->myAi) << "nobody drives the player's car";
        person.WaitUntil(level + " is over", [] { return !GameMissionController::Instance(); });
        person.WaitUntil("the garage is shown", [] { return Preloader::isInBoxhold(); });
    }
    DemoAutopilot::Kill();
    return played;
}

TEST_F(Road, AutopilotPlaysARound)
{
    Start();
    PlayOnAutopilot(person, 1);
    person.Wait(10);
    EXPECT_TRUE(Preloader::isInBoxhold()) << "the autopilot has been stopped";
}

struct DISABLED_Road : Road
{
};

TEST_F(DISABLED_Road, AutopilotPlaysAllDay)
{
    Start();
    EXPECT_EQ(PlayOnAutopilot(person, 60), 60);
}

TEST_F(DISABLED_Road, AHundredRoundsLeakNothing)
{
    constexpr int laps = 100, settled = 20;
    std::size_t memory = 0;
    int objects = 0;
    Start();
    for (int lap = 1; lap <= laps; ++lap)
    {
        IntoARound();
        Drive();
        if (lap % 4)
            Leave();
        else
            DriveToTheEnd();
        ASSERT_FALSE(HasFailure()) << "in lap " << lap;
        const std::size_t now = mallinfo2().uordblks;
        if (lap == settled)
            memory = now, objects = World::ObjectCount();
        if (lap % 10 == 0)
            std::printf("lap %d: %zu KB, %d objects\n", lap, now / 1024, World::ObjectCount());
    }
    EXPECT_EQ(World::ObjectCount(), objects);
    EXPECT_NEAR(double(mallinfo2().uordblks), double(memory), 100'000.0) << "bytes";
}

// Taps anywhere at any time, and presses the back key: nothing may break, and the garage must stay reachable.
TEST_F(DISABLED_Road, RandomInputNeverBlocksTheWayToTheGarage)
{
    Start();
    Dice::Seed(7);
    for (int action = 0; action < 4000 && !HasFailure(); ++action)
    {
        const Vector2 place{Dice::Float(0, 1280), Dice::Float(0, 720)};
        if (Dice::Chance(0.1f))
            person.Press(Key::Escape);
        else if (Dice::Chance(0.1f))
            person.Drag(place, {Dice::Float(0, 1280), Dice::Float(0, 720)});
        else
            person.Drag(place, place, 0.05f);
        person.Wait(Dice::Float(0, Dice::Chance(0.1f) ? 4 : 0.3f));
        ASSERT_EQ(LoggedErrors(), errorsBefore) << "after action " << action;
    }
    const auto isInGarage = [this] { return person.Sees("BotMenuWindow/Play") && !person.Sees("BoxWindow/Screen"); };
    for (int tries = 0; tries < 20 && (!isInGarage() || ModalWindows::IsOpen()); ++tries)
    {
        if (person.Sees("Confirm/Panel/Answers/Yes") && !isInGarage()) // in the garage, this would quit the game
            person.Tap("Confirm/Panel/Answers/Yes");
        else if (person.Sees("Pause/Menu/Garage"))
            person.Tap("Pause/Menu/Garage");
        else
            person.Press(Key::Escape);
        person.Wait(2);
    }
    EXPECT_TRUE(person.Sees("BotMenuWindow/Play")) << Person::Shown();
    ClosePopUps();
    person.Tap("BotMenuWindow/Play");
    person.Tap("QuickRace");
    for (int i = 0; i < 6; ++i) // scrolls back to the top, because the list keeps its position
        person.Drag({640, 600}, {640, 100}), person.Wait(0.5f);
    person.Press(Key::Escape);
    IntoARound();
}

// Runs in real time. With ROAD_PICTURES, it is also rendered, as in a window.
struct DISABLED_RoadInTime : Road
{
    struct Passed
    {
        double seconds = 0, longestFrame = 0;
        double mostWork = 0; // CPU time of this thread in one frame (seconds), independent of other load
    };
    static double Work()
    {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    }
    static Passed Until(const std::function<bool()>& isThere)
    {
        using Time = std::chrono::steady_clock;
        const auto since = [](Time::time_point from)
        { return std::chrono::duration<double>(Time::now() - from).count(); };
        Passed passed;
        for (double frame = 1 / 60.; !isThere() && passed.seconds < 20;)
        {
            const Time::time_point start = Time::now();
            const double before = Work();
            World::RunFrame(float(frame), true);
            Drawing::TakePicture(); // waits until the frame has been drawn, as a display does
            passed.mostWork = std::max(passed.mostWork, Work() - before);
            passed.longestFrame = std::max(passed.longestFrame, since(start));
            std::this_thread::sleep_for(std::chrono::duration<double>(1 / 60. - since(start)));
            frame = since(start);
            passed.seconds += frame;
        }
        return passed;
    }
};

TEST_F(DISABLED_RoadInTime, LoadingTimesAreShort)
{
    if (pictures)
        Drawing::WarmUp();
    World::waitsForLoads = false;
    Preferences::SetInt("kGDPR", 1);
    const Passed toGarage = Until([] { return Preloader::isInBoxhold() && !Preloader::isVisibleNow(); });
    constexpr double logo = 1.45, splash = 1; // seconds that they are shown on purpose
    std::printf("start to garage: %.2f s, longest frame %.0f ms\n", toGarage.seconds - logo - splash,
                toGarage.longestFrame * 1000);
    EXPECT_LT(toGarage.seconds - logo - splash, 1.5);

    for (const char* level : {"Desert_Race_03", "City_Race_01"})
    {
        Until([wait = 60]() mutable { return wait-- == 0; });
        Preloader::LobbyForMap(PreloaderMapSet(Template<GameMissionController>(level)), true);
        Until([wait = 30]() mutable { return wait-- == 0; });
        Preloader::preloader().ButtonPlay();
        Until([] { return GameMissionController::Instance(); });
        const Passed toLevel = Until(IsBriefing);
        const Passed dissolve = Until([] { return !Preloader::isVisibleNow(); });
        std::printf(
            "%s: loaded in %.2f s, longest frame %.0f ms (CPU %.0f ms); while the loading screen fades out %.0f ms "
            "(CPU %.0f ms)\n",
            level, toLevel.seconds, toLevel.longestFrame * 1000, toLevel.mostWork * 1000, dissolve.longestFrame * 1000,
            dissolve.mostWork * 1000);
        EXPECT_LT(toLevel.seconds, 1);
        EXPECT_LT(std::max(toLevel.mostWork, dissolve.mostWork), 0.1);
        Preloader::LoadBoxhold();
        const Passed back = Until([] { return Preloader::isInBoxhold() && !Preloader::isVisibleNow(); });
        std::printf("back: %.2f s, longest frame %.0f ms\n", back.seconds, back.longestFrame * 1000);
    }
}
