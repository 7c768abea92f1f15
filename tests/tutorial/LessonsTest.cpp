// All lessons of a new player, starting with an empty folder. LESSON_PICTURES=FOLDER saves screenshots along the way:
// see Pictures.h.
#include "../hud/CarInView.h"
#include "../Pictures.h"
#include "app/LaunchOptions.h"
#include "app/Screens.h"
#include "combat/Damage.h"
#include "combat/PowerUpAbility.h"
#include "devtools/QuickStart.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Interface.h"
#include "engine/maths/Dice.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/TutorialFlow.h"
#include "flow/UI_Loader.h"
#include "garage/boxes/UI_OpenBoxConfirm.h"
#include "garage/lessons/ShopTutorial.h"
#include "garage/UI_ReciveItemWindow.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/PauseWindow.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "profile/PlayerScript.h"
#include "Pupil.h"
#include "tutorial/TutorialController.h"
#include "tutorial/WeaponHints.h"
#include "ui/TutorialHand.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"
#include <gmock/gmock.h>

using Tutorials = PlayerScriptCariera::Tutorials;

struct Lessons : testing::Test
{
    void SetUp() override
    {
        Screen::width = 1280, Screen::height = 720;
        Files::SetPrivateFolder("");
        Preferences::Load();
        Start();
        errorsBefore = LoggedErrors();
        pictures.Start("LESSON_PICTURES");
        if (pictures)
            pupil.onLook = [this](const char* station)
            {
                pupil.person.Wait(0.5f);
                Look(station);
            };
    }
    void TearDown() override
    {
        if (HasFailure())
            Look("failed");
        pupil.ReleaseControls();
        EXPECT_EQ(LoggedErrors(), errorsBefore);
        End();
        pictures.Stop();
        Texts::SetLanguage(language);
        launchOptions.tutorialsDone = false;
    }
    static void Start()
    {
        UI_Loader::ResetUIs();
        World::waitsForLoads = true;
        launchOptions.tutorialsDone = false;
    }
    static void End()
    {
        World::Reset();
        UI_Loader::ResetUIs();
        Input::Reset();
    }
    void Look(std::string_view station) { pictures.Take(station); }
    static void Restart() // as after a kill: unsaved changes are lost
    {
        End();
        ShopTutorial::BeginAnew();
        Preferences::Load();
        Start();
    }
    static std::string Name(Tutorials lesson)
    {
        return std::string(Describing::enumNames<Tutorials>[std::size_t(lesson)]);
    }
    static bool IsDone(Tutorials lesson) { return PlayerScript::playerScript().cariera.CheckTutorial(lesson); }

    Pupil pupil;
    int errorsBefore = 0, language = Texts::Language();
    Pictures pictures;
};

static constexpr std::array AllLessons{
    Tutorials::Intro,   Tutorials::EmptyRace, Tutorials::PowerUps, Tutorials::UpgradeCar, Tutorials::Race1,
    Tutorials::Lootbox, Tutorials::Race2,     Tutorials::Recolor,  Tutorials::Race3,      Tutorials::NewModes};

TEST_F(Lessons, LeadFromTheFirstLaunchToTheChallenges)
{
    constexpr int German = 0; // has the longest texts
    UI_SettingsPanel::SetLanguage(German);
    World::Load("scene_Logo");
    CarInView view;
    for (const Tutorials lesson : AllLessons)
    {
        int laps = 0;
        const auto isDone = [&]
        {
            view.Look(float(Clock::Now()));
            if (const GameMissionController* round = GameMissionController::Instance(); round && !round->isTutorial)
                laps = std::max(laps, round->GetLaps());
            return IsDone(lesson);
        };
        if (!pupil.WaitUntil(Name(lesson), 300, isDone))
            return;
        if (lesson == Tutorials::Race1 || lesson == Tutorials::Race2 || lesson == Tutorials::Race3)
        {
            EXPECT_EQ(laps, lesson == Tutorials::Race3 ? 2 : 1);
        }
    }
    pupil.person.Wait(2);
    Look("end");
    EXPECT_FALSE(ShopTutorial::IsRunning());
    EXPECT_GT(view.looks, 100);
    EXPECT_THAT(view.covered, testing::IsEmpty());
}

static auto IsTextShown(const char* key)
{
    return [key] { return Person::Shown().find(Texts::Get(key, "tutor")) != std::string::npos; };
}

TEST_F(Lessons, ArePausedAndAllowChangingSettings)
{
    constexpr int German = 0;
    TutorialFlow::Continue();
    ASSERT_TRUE(pupil.WaitUntil("the first arrow", 90, IsTextShown("ID_turn_left")));
    const CarScript& car = TutorialController::instance->playerCar();
    Person& person = pupil.person;
    for (const Key key : {Key::Escape, Input::PadButton(7)})
    {
        person.Press(key);
        person.WaitFor("Pause/Menu/Resume");
        const Vector3 place = car.Owner().Position();
        Input::SetKey(Key::Left, true); // controls the window, not the car
        person.Wait(1);
        Input::SetKey(Key::Left, false);
        EXPECT_EQ(car.Owner().Position(), place);
        const Object* const menu = Interface::FindShown("Pause/Menu");
        ASSERT_TRUE(menu);
        EXPECT_EQ(menu->LocalScale(), Vector3(1)) << "the window is fully open, though the tutorial is frozen";
        Look("pause");
        person.Press(key);
        person.Wait(0.5f);
        EXPECT_FALSE(person.Sees("Pause/Menu"));
    }
    person.Tap("Screen/Pause");
    person.Tap("Pause/Menu/Settings");
    while (Texts::Language() != German)
        person.Tap("Language/Right");
    person.Press(Key::Escape);
    person.WaitFor("Pause/Menu/Resume");
    person.Press(Key::Escape);
    person.Wait(0.5f);
    EXPECT_TRUE(IsTextShown("ID_turn_left")()) << Person::Shown();
    EXPECT_TRUE(pupil.WaitUntil("the second arrow", 90, IsTextShown("ID_turn_right")));
}

TEST_F(Lessons, CanBeCompletedWithAutomaticThrottleTurnedOff)
{
    UI_SettingsPanel::SetIsAutoMoving(false);
    pupil.hands = Pupil::Hands::Keys;
    World::Load("scene_Tutorial_Intro");
    pupil.WaitUntil("the empty track", 300, [] { return IsDone(Tutorials::EmptyRace); });
}

TEST_F(Lessons, ContinueWhereverTheCarEndsUp)
{
    World::Load("scene_Tutorial_Intro");
    for (const char* lesson : {"ID_turn_left", "ID_intro_tutor_Brake", "ID_tutor_checkpoints"})
    {
        pupil.WaitUntil(lesson, 90, IsTextShown(lesson));
        const TutorialController& level = *TutorialController::instance;
        CarScript& car = level.playerCar();
        const int reached = level.Me()->lastCheckpoint;
        // As if the player had driven back to the start.
        car.Owner().SetPose(level.checkpoints().front()->position() + Up, NoTurn);
        pupil.person.Wait(0.2f);
        car.InstantSelfKill(DamageType::deepDeath, false);
        pupil.WaitUntil("the car has respawned", 60, [&] { return !car.isDestroyed; });
        EXPECT_EQ(level.Me()->lastCheckpoint, reached);
        car.Owner().SetPose(car.Owner().Position() + Up * 2.f, Turn(180, Forward)); // and on its roof
    }
    pupil.WaitUntil("the first drive is over", 150, [] { return IsDone(Tutorials::Intro); });
}

TEST_F(Lessons, AcceptTurningTheLongWayRound)
{
    World::Load("scene_Tutorial_Intro");
    pupil.WaitUntil("the right button", 90, IsTextShown("ID_turn_right"));
    CarScript& car = TutorialController::instance->playerCar();
    // Turning left would be shorter, but that button is hidden.
    car.Owner().SetPose(car.Owner().Position(), Turn(180, Up));
    pupil.WaitUntil("the next lesson", 60, IsTextShown("ID_intro_tutor_Brake"));
}

TEST_F(Lessons, WaitForTheRequestedInput)
{
    World::Load("scene_Tutorial_Intro");
    pupil.WaitUntil("the right button", 90, IsTextShown("ID_turn_right"));
    pupil.person.Hold(Key::Left, 20);
    EXPECT_TRUE(IsTextShown("ID_turn_right")()) << "the left button must not complete it";
    pupil.WaitUntil("the way into the arena", 90, IsTextShown("ID_curve_training"));
    pupil.ReleaseControls();
    const Object& car = TutorialController::instance->playerCar().Owner();
    pupil.person.Wait(20);
    const Vector3 place = car.Position();
    pupil.person.Wait(20);
    EXPECT_LT(Distance(car.Position(), place), 1) << "nobody steers, so the car stops";
    pupil.WaitUntil("the second point", 90, IsTextShown("ID_tutor_checkpoints"));
    pupil.person.Wait(120);
    EXPECT_TRUE(IsTextShown("ID_tutor_checkpoints")()) << "it must not complete on its own";
}

TEST_F(Lessons, ArenaCanBeCompletedInOneGo)
{
    for (const Pupil::Hands hands : {Pupil::Hands::Fingers, Pupil::Hands::Keys, Pupil::Hands::Gamepad})
    {
        pupil.hands = hands;
        World::Load("scene_Tutorial_Intro");
        pupil.WaitUntil("the way into the arena", 180, IsTextShown("ID_curve_training"));
        const auto isThrough = [isTextShown = IsTextShown("ID_training_completed")]
        {
            const float height =
                Camera::First()->ToPart(TutorialController::instance->playerCar().Owner().Position()).y;
            EXPECT_NEAR(height, 0.5f, 0.18f) << "the camera must not be drawn away from the car by the road next to it";
            return isTextShown();
        };
        pupil.WaitUntil(Join("hands ", int(hands), " have completed the arena"), 20, isThrough);
    }
}

TEST_F(Lessons, CarsThatLeaveTheArenaAreBroughtBack)
{
    World::Load("scene_Tutorial_Intro");
    const auto stray = [&]
    {
        CarScript& car = TutorialController::instance->playerCar();
        car.Owner().SetPosition(TutorialController::Spot("spawn") + Up);
        pupil.person.Wait(0.3f);
        return car.Owner().Position();
    };
    pupil.WaitUntil("the way into the arena", 180, IsTextShown("ID_curve_training"));
    pupil.person.Wait(0.5f);
    pupil.person.Hold(Key::Left, 0.2f); // the player has taken over the steering
    pupil.person.Wait(0.1f);
    const Vector3 place = TutorialController::instance->playerCar().Owner().Position();
    EXPECT_LT(Distance(stray(), place), 45);
    pupil.WaitUntil("the second point", 180, IsTextShown("ID_tutor_checkpoints"));
    EXPECT_LT(Distance(stray(), TutorialController::Spot("arenaCheckpoint 1")), 45);
}

TEST_F(Lessons, GarageTutorialsAllowTheBackKey)
{
    PlayerScript::playerScript().ClearSavesAndAlly();
    for (const Tutorials lesson : AllLessons)
        if (lesson < Tutorials::UpgradeCar)
            PlayerScript::playerScript().cariera.CompleateTutorial(lesson);
    TutorialFlow::Continue();
    Person& person = pupil.person;
    const auto isTextShown = IsTextShown("ID_tutor_open_cars");
    for (int seconds = 0; seconds < 60 && !isTextShown(); ++seconds)
    {
        person.Wait(1);
        if (person.Sees("Rename/Panel"))
            person.Press(Key::Enter);
    }
    ASSERT_TRUE(isTextShown()) << Person::Shown();
    person.Wait(1);
    person.Press(Key::Escape);
    person.WaitFor("Confirm/Panel/Answers/No");
    Look("leave-the-game");
    person.Wait(0.5f);
    person.Press(Key::Enter);
    EXPECT_FALSE(person.Sees("Confirm/Panel"));
    person.Wait(1);
    EXPECT_TRUE(isTextShown());
}

TEST_F(Lessons, OrbsAreVisibleWhileTheyAreExplained)
{
    PlayerScript::playerScript().cariera.CompleateTutorial(Tutorials::Intro);
    PlayerScript::playerScript().cariera.CompleateTutorial(Tutorials::EmptyRace);
    TutorialFlow::Continue();
    for (const auto& [text, orb] : {std::pair("ID_intro_tutor_rocket_charge", PowerUpType::Fire),
                                    {"ID_intro_tutor_nitro_charge", PowerUpType::Buff}})
    {
        pupil.WaitUntil(text, 200, IsTextShown(text));
        pupil.person.Hold(Key::Up, 2);
        EXPECT_TRUE(IsTextShown(text)()) << "it stays readable while the throttle is held";
        Look(text);
        const auto orbs = World::FindAll<PowerUpAbility>();
        EXPECT_TRUE(std::ranges::any_of(orbs,
                                        [&](const PowerUpAbility* one)
                                        {
                                            const Vector3 at = TutorialController::instance->inGameCamera().ToPart(
                                                one->Owner().Position());
                                            return one->ability == orb && at.x > 0 && at.x < 1 && at.y > 0 && at.y < 1;
                                        }))
            << text;
    }
}

TEST_F(Lessons, FirstLapCannotBeDrivenBackwards)
{
    PlayerScript::playerScript().cariera.CompleateTutorial(Tutorials::Intro);
    TutorialFlow::Continue();
    pupil.WaitUntil("the checkpoints", 90, IsTextShown("ID_tutor_checkpoints"));
    GameMissionController& round = *GameMissionController::Instance();
    const auto& checkpoints = MapInfo::instance()->checkPoints;
    pupil.WaitUntil("the fourth", 90, [&] { return round.Me()->lastCheckpoint == 3; });
    pupil.ReleaseControls();
    const auto enter = [&](std::size_t checkpoint)
    {
        const Object& there = checkpoints[checkpoint]->Owner();
        round.MyCar()->Owner().SetPose(there.Position() + Up, there.Rotation() * Turn(180, Up));
        MapInfo::instance()->mainCamera->ResetPosiotion();
        pupil.person.Wait(0.3f);
    };
    enter(2);
    Look("wrong-way");
    EXPECT_TRUE(pupil.person.Sees("WrongWay"));
    EXPECT_LT(Distance(round.MyCar()->Owner().Position(), checkpoints[2]->position()), 8);
    enter(1);
    Look("brought-back");
    EXPECT_LT(Distance(round.MyCar()->Owner().Position(), checkpoints[3]->position()), 8);
    EXPECT_EQ(round.Me()->lastCheckpoint, 3);
    pupil.WaitUntil("the lap is over", 120, [] { return IsDone(Tutorials::EmptyRace); });
}

TEST_F(Lessons, CanBeSkippedWithoutLosingRewards)
{
    for (const auto& [open, coins] :
         {std::pair{Tutorials::Intro, 137}, {Tutorials::EmptyRace, 137}, {Tutorials::PowerUps, 37}})
    {
        SCOPED_TRACE(Name(open));
        PlayerScript& player = PlayerScript::playerScript();
        player.ClearSavesAndAlly();
        for (const Tutorials lesson : AllLessons)
            if (lesson < open)
                player.cariera.CompleateTutorial(lesson);
        TutorialFlow::Continue();
        pupil.person.patience = 20;
        if (open != Tutorials::Intro)
            pupil.person.WaitFor("TapToContinue"); // covers the whole screen; the pause button must still work
        pupil.person.Tap("Screen/Pause");
        pupil.person.Tap("Pause/Menu/Garage");
        pupil.person.Wait(0.5f);
        Look("skip");
        pupil.person.Tap("Confirm/Panel/Answers/Yes");
        EXPECT_EQ(player.GetGold(), coins);
        pupil.person.WaitFor("BotMenuWindow/Play");
        pupil.person.Wait(1);
        if (pupil.person.Sees("Daily/OK"))
            pupil.person.Tap("Daily/OK");
        EXPECT_TRUE(IsDone(Tutorials::ShowMVP));
        EXPECT_FALSE(ShopTutorial::IsRunning());
    }
}

TEST_F(Lessons, DoNotEndDuringAPause)
{
    TutorialFlow::Continue();
    pupil.WaitUntil("the first lesson is over", 300, IsTextShown("ID_training_completed"));
    pupil.person.Press(Key::Escape);
    pupil.person.Wait(10);
    EXPECT_FALSE(IsDone(Tutorials::Intro));
    pupil.person.Tap("Pause/Menu/Resume");
    pupil.WaitUntil("the next one", 10, [] { return IsDone(Tutorials::Intro); });
}

TEST_F(Lessons, ContinueAfterTheGameWasKilled)
{
    const auto done = [] { return std::ranges::count_if(AllLessons, IsDone); };
    long before = 0;
    for (int kill = 0; before < long(AllLessons.size()) && kill < 40; ++kill)
    {
        World::Load("scene_Logo");
        pupil.person.Wait(3);
        EXPECT_GE(done(), before) << "after kill " << kill;
        const double end = Clock::UnscaledNow() + Dice::Float(20, 160);
        while (Clock::UnscaledNow() < end && done() < long(AllLessons.size()))
            pupil.Act();
        pupil.ReleaseControls();
        pupil.person.Wait(0.1f); // saves are written at the end of a frame
        before = done();
        Restart();
    }
    EXPECT_EQ(before, long(AllLessons.size()));
}

TEST_F(Lessons, CanBeCompletedByAlwaysFinishingLast)
{
    PlayerScript& player = PlayerScript::playerScript();
    player.ClearSavesAndAlly();
    for (const Tutorials lesson : AllLessons)
        if (lesson < Tutorials::UpgradeCar)
            player.cariera.CompleateTutorial(lesson);
    TutorialFlow::Continue();
    int races = 0;
    bool isConsoled = false;
    pupil.onLook = [&](const char* station)
    {
        pupil.person.Wait(0.5f);
        Look(station);
        isConsoled |= IsTextShown("ID_tutor_box_gift")();
        EXPECT_FALSE(IsTextShown("ID_tutor_box_slot")()) << "the player hasn't won a box";
    };
    const auto isRacing = []
    {
        const GameMissionController* round = GameMissionController::Instance();
        return round && round->IsPlay() && !round->IsDriverFinished(round->me);
    };
    const auto sleepsInRaces = [&]
    {
        races += isRacing();
        pupil.ReleaseControls();
        Input::SetKey(Key::Down, isRacing()); // otherwise the car drives on its own and could finish third by chance
        while (isRacing())
            pupil.person.Wait(1);
        Input::SetKey(Key::Down, false);
        return IsDone(Tutorials::NewModes);
    };
    pupil.WaitUntil("the lessons are over", 900, sleepsInRaces);
    EXPECT_EQ(races, 4); // one of the three races is repeated
    EXPECT_TRUE(isConsoled);
}

TEST_F(Lessons, PlayersWhoLeaveARaceMayRepeatIt)
{
    pupil.hands = Pupil::Hands::Keys; // also tests the back key in the garage tutorial
    for (const bool wantsIt : {true, false})
    {
        PlayerScript::playerScript().ClearSavesAndAlly();
        for (const Tutorials lesson : AllLessons)
            if (lesson < Tutorials::UpgradeCar)
                PlayerScript::playerScript().cariera.CompleateTutorial(lesson);
        TutorialFlow::Continue();
        const auto isRacing = []
        {
            const GameMissionController* round = GameMissionController::Instance();
            return round && round->IsPlay();
        };
        pupil.WaitUntil("the race", 120, isRacing);
        pupil.person.Wait(2);
        pupil.person.Press(Key::Escape);
        pupil.person.Wait(0.5f);
        pupil.person.Tap("Pause/Menu/Garage");
        pupil.person.WaitFor("Confirm/Panel");
        pupil.person.Wait(1);
        Look("asked");
        EXPECT_FALSE(IsDone(Tutorials::Race1));
        pupil.person.Tap(wantsIt ? "Confirm/Panel/Answers/Yes" : "Confirm/Panel/Answers/No");
        if (wantsIt)
            pupil.WaitUntil("the race again", 60, isRacing);
        else
            pupil.WaitUntil("the next lesson", 60, ShopTutorial::IsPointing);
        EXPECT_EQ(IsDone(Tutorials::Race1), !wantsIt);
        EXPECT_FALSE(IsDone(Tutorials::Lootbox));
        if (wantsIt)
            End(), Start();
    }
}

TEST_F(Lessons, ContinueWhenTheBoxIsReadyEarly)
{
    double seconds[2];
    for (const bool rests : {false, true})
    {
        PlayerScript& player = PlayerScript::playerScript();
        player.ClearSavesAndAlly();
        for (const Tutorials lesson : AllLessons)
            if (lesson < Tutorials::Lootbox)
                player.cariera.CompleateTutorial(lesson);
        TutorialFlow::Continue();
        pupil.WaitUntil("the hand points at the box", 60, ShopTutorial::IsPointing);
        if (rests)
            Clock::SetCalendar(Clock::Calendar() + 11 * 60'000);
        const double began = Clock::UnscaledNow();
        pupil.WaitUntil("the lesson is over", 120, [] { return IsDone(Tutorials::Lootbox); });
        seconds[rests] = Clock::UnscaledNow() - began;
        EXPECT_FALSE(UI_OpenBoxConfirm::isFreeOpenTrigger);
        End(), Start();
    }
    EXPECT_LT(seconds[true], seconds[false] + 3);
    Clock::UseSystemCalendar();
}

TEST_F(Lessons, WaitWhileANewLevelIsShown)
{
    for (const Tutorials lesson : AllLessons)
        if (lesson < Tutorials::UpgradeCar)
            PlayerScript::playerScript().cariera.CompleateTutorial(lesson);
    TutorialFlow::Continue();
    pupil.WaitUntil("the new level is shown", 120, UI_ReciveItemWindow::IsOpen);
    pupil.person.Wait(20);
    EXPECT_FALSE(IsDone(Tutorials::UpgradeCar)) << "a race would start behind the window";
    pupil.WaitUntil("the lesson is over", 60, [] { return IsDone(Tutorials::UpgradeCar); });
    pupil.person.Wait(5);
    EXPECT_TRUE(Screens::IsGarageShown()) << "the completed tutorial is saved, but the next one waits for the player";
}

TEST_F(Lessons, GarageCanBeExploredBeforeTheNextRace)
{
    for (const Tutorials lesson : AllLessons)
        if (lesson < Tutorials::UpgradeCar)
            PlayerScript::playerScript().cariera.CompleateTutorial(lesson);
    TutorialFlow::Continue();
    const auto isOpen = [] { return ShopTutorial::IsPointing() && !ShopTutorial::LocksGarage(); };
    pupil.WaitUntil("the garage is unlocked", 120, isOpen);
    const auto seesShop = [&]
    {
        return pupil.person.Sees("Menu/Shop") || pupil.person.Sees("Coins/Plus") ||
               Person::Shown().find(Texts::Get("ID_ui_more_boxes", "ui")) != std::string::npos;
    };
    EXPECT_FALSE(seesShop()) << "the shop isn't available yet";
    pupil.person.Tap("Menu/Missions");
    pupil.person.Tap("Task1/Skip");
    pupil.person.Tap("Confirm/Panel/Answers/Yes");
    pupil.person.Tap("Message/Panel/Answers/Yes"); // no crystals, and no way to get any yet
    pupil.person.Press(Key::Escape);
    pupil.person.Tap("Menu/Weapons");
    pupil.person.Wait(20);
    EXPECT_TRUE(pupil.person.Sees("Collection/Panel"));
    EXPECT_FALSE(seesShop());
    pupil.person.Press(Key::Escape);
    pupil.person.WaitUntil("the hand is visible again", isOpen);
    pupil.person.Tap("Places/Box1"); // an empty slot leads to the rounds that fill it
    pupil.person.Wait(1);
    EXPECT_TRUE(Preloader::IsRoundOnItsWay() || !Screens::IsGarageShown());
}

TEST_F(Lessons, EndWithTheDailyRewardInTheGarage)
{
    for (const Tutorials lesson : AllLessons)
        if (lesson < Tutorials::NewModes)
            PlayerScript::playerScript().cariera.CompleateTutorial(lesson);
    TutorialFlow::Continue();
    pupil.WaitUntil("the last lesson is over", 60, [] { return IsDone(Tutorials::NewModes); });
    pupil.person.Wait(2);
    EXPECT_FALSE(pupil.person.Sees("Daily/OK")) << "not while the player looks at the challenges";
    Look("challenges");
    pupil.person.Press(Key::Escape);
    pupil.person.Tap("Daily/OK");
    pupil.person.WaitFor("Menu/Shop");
    EXPECT_TRUE(pupil.person.Sees("Coins/Plus"));
}

TEST_F(Lessons, PaintVideoIsOfferedTwice)
{
    const auto colour = [] { return PlayerScript::playerScript().data.GetCurrentCarCustomization().usedColor; };
    for (const int closed : {1, 2})
    {
        PlayerScript& player = PlayerScript::playerScript();
        player.ClearSavesAndAlly();
        for (const Tutorials lesson : AllLessons)
            if (lesson < Tutorials::Recolor)
                player.cariera.CompleateTutorial(lesson);
        const int before = colour();
        TutorialFlow::Continue();
        int videos = 0;
        bool isPlaying = false;
        const auto closesVideos = [&]
        {
            const bool wasPlaying = std::exchange(isPlaying, pupil.person.Sees("Video/Screen"));
            videos += isPlaying && !wasPlaying;
            if (isPlaying && videos <= closed)
                pupil.person.Tap("Video/Screen/Close"), isPlaying = false;
            return IsDone(Tutorials::Recolor);
        };
        pupil.WaitUntil("the lesson is over", 120, closesVideos);
        EXPECT_EQ(videos, 2);
        EXPECT_EQ(colour() != before, closed == 1);
        End(), Start();
    }
}

TEST_F(Lessons, CanBeCompletedDespiteWrongKeys)
{
    PlayerScript& player = PlayerScript::playerScript();
    for (const Tutorials lesson : AllLessons)
        if (lesson < Tutorials::UpgradeCar)
            player.cariera.CompleateTutorial(lesson);
    pupil.isClumsy = true;
    TutorialFlow::Continue();
    pupil.WaitUntil("the lesson is over", 60, [] { return IsDone(Tutorials::UpgradeCar); });
    EXPECT_EQ(player.GetCurrentCar()->level, 1);
}

TEST_F(Lessons, WeaponHintsAreShownInTheFirstRaceIfSkipped)
{
    launchOptions.tutorialsDone = launchOptions.drive = true;
    WeaponHints::Begin();
    QuickStart::Begin("Desert_Race_03");
    launchOptions.drive = false;
    pupil.person.patience = 60;
    pupil.person.WaitFor("Hints/Plate");
    PauseWindow::PauseInit().Pause();
    for (int seconds = 0; seconds < 20; ++seconds) // a bot drives meanwhile
    {
        pupil.person.Wait(1);
        EXPECT_FALSE(pupil.person.Sees("Hints/Plate"));
    }
    PauseWindow::PauseInit().Resume();
    pupil.person.WaitFor("Hints/Plate");
    Look("weapon-hint");
    const std::string hint = pupil.person.Read("Plate/White/Words");
    pupil.person.Tap(World::FindOne<TutorialHand>()->Target()->Path());
    pupil.person.Wait(0.1f);
    EXPECT_FALSE(pupil.person.Sees("Hints/Plate"));
    for (int seconds = 0; seconds < 30; ++seconds) // a hint isn't shown again once its weapon has been used
    {
        pupil.person.Wait(1);
        EXPECT_TRUE(!pupil.person.Sees("Hints/Plate") || pupil.person.Read("Plate/White/Words") != hint);
    }
}

// --- ./test lessons: a hundred players in groups that run in parallel
struct DISABLED_Lessons : Lessons, testing::WithParamInterface<int>
{
};

TEST_P(DISABLED_Lessons, CanBeCompletedByAllKindsOfPlayers)
{
    using Hands = Pupil::Hands;
    constexpr int pupils = 5, languages = 3, cards = 4;
    for (int i = GetParam() * pupils; i < (GetParam() + 1) * pupils; ++i)
    {
        Dice::Seed(std::uint64_t(i)); // makes failures reproducible
        Texts::SetLanguage(i % languages);
        pupil.hands = std::array{Hands::Fingers, Hands::Keys, Hands::Fingers, Hands::Gamepad}[std::size_t(i % 4)];
        pupil.controlCard = i / 2 % cards;
        pupil.isClumsy = i % 7 == 3;
        SCOPED_TRACE(Join("pupil ", i, ", hands ", int(pupil.hands), ", card ", pupil.controlCard, ", clumsy ",
                          pupil.isClumsy, ", language ", i % languages));
        Preferences::RemoveAll();
        PlayerScript::playerScript().ClearSavesAndAlly();
        const double start = Clock::UnscaledNow();
        std::string races; // place and time of each race
        Ref<GameMissionController> lastRace;
        TutorialFlow::Continue();
        for (const Tutorials lesson : AllLessons)
        {
            const auto isDone = [&]
            {
                GameMissionController* const round = GameMissionController::Instance();
                if (round && !round->isTutorial && round != lastRace.Get() && round->IsDriverFinished(round->me))
                {
                    lastRace = *round;
                    const auto isPlayer = [&](const auto& result) { return result->index == round->me; };
                    const auto place = std::ranges::find_if(round->resultPlayers, isPlayer);
                    races += Join(", ", round->levelName, " ", place - round->resultPlayers.begin() + 1, ". in ",
                                  int((*place)->endRaceTime), " s");
                }
                return IsDone(lesson);
            };
            ASSERT_TRUE(pupil.WaitUntil(Name(lesson), 500, isDone)) << races;
        }
        ASSERT_TRUE(pupil.WaitUntil("the garage is unlocked", 30, [] { return !ShopTutorial::IsRunning(); }));
        std::printf("| pupil %2d took %.1f minutes%s\n", i, (Clock::UnscaledNow() - start) / 60, races.c_str());
    }
}

INSTANTIATE_TEST_SUITE_P(Class, DISABLED_Lessons, testing::Range(0, 20));
