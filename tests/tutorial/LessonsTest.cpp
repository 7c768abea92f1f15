// The first hour of a new player, from an empty folder on.
#include "app/LaunchOptions.h"
#include "combat/Damage.h"
#include "engine/app/Window.h"
#include "engine/core/World.h"
#include "engine/drawing/Drawing.h"
#include "engine/interface/Interface.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_Loader.h"
#include "profile/PlayerScript.h"
#include "Pupil.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialRoad.h"
#include "vehicle/CarScript.h"
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>

using Tutorials = PlayerScriptCariera::Tutorials;

struct Lessons : testing::Test
{
    void SetUp() override
    {
        Files::SetPrivateFolder("");
        Preferences::Load();
        Start();
        errorsBefore = LoggedErrors();
        if (const char* folder = std::getenv("LESSON_PICTURES"))
        {
            pictures = folder;
            std::filesystem::create_directories(pictures);
            window = Window::Open({.width = 1280, .height = 720, .shown = false});
            Drawing::Start();
            pupil.onLook = [this](const char* station) { Look(station); };
        }
    }
    void Film(const char* name, float every, float seconds) // what passes meanwhile
    {
        for (int i = 0; window && float(i) * every < seconds; ++i)
        {
            for (float t = 0; t < every; t += 0.1f)
                pupil.Act();
            Look(Join(name, i));
        }
    }
    void TearDown() override
    {
        if (HasFailure())
            Look("failed");
        pupil.LetGo();
        EXPECT_EQ(LoggedErrors(), errorsBefore);
        End();
        if (window)
            Drawing::Stop();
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
    void Look(std::string_view station)
    {
        if (!window)
            return;
        for (int frames = 0; frames < 3; ++frames)
            World::RunFrame(1 / 60.f, true);
        Drawing::TakePicture().Save(Join(pictures, "/", station, ".png"));
    }
    static bool IsDone(Tutorials lesson) { return PlayerScript::playerScript().cariera.CheckTutorial(lesson); }

    Pupil pupil;
    int errorsBefore = 0, language = Texts::Language();
    std::string pictures;
    std::unique_ptr<Window> window;
};

TEST_F(Lessons, LeadFromTheFirstStartThroughTheFirstDrive)
{
    World::Load("scene_Logo");
    pupil.WaitUntil("the first drive begins", 20, [] { return bool(TutorialController::instance); });
    Film("drive", 1.5f, 54);
    pupil.WaitUntil("the first drive is over", 150, [] { return IsDone(Tutorials::Intro); });
    Film("lap", 2.5f, 100);
    pupil.WaitUntil("the first lap is over", 200, [] { return IsDone(Tutorials::EmptyRace); });
    Film("school", 2, 120);
    pupil.WaitUntil("the weapon school is over", 200, [] { return IsDone(Tutorials::PowerUps); });
    pupil.WaitUntil("the garage is there", 60, [] { return Interface::FindShown("BotMenuWindow/Play"); });
}

struct DISABLED_Lessons : Lessons
{
};

TEST_F(DISABLED_Lessons, WorkWithAllHandsAndWaysToSteer)
{
    struct Way
    {
        Pupil::Hands hands;
        int card;
        bool isClumsy;
    };
    for (const Way& way :
         {Way{Pupil::Hands::Fingers, 1, false}, Way{Pupil::Hands::Fingers, 2, false},
          Way{Pupil::Hands::Fingers, 3, false}, Way{Pupil::Hands::Fingers, 4, true}, Way{Pupil::Hands::Keys, 0, false},
          Way{Pupil::Hands::Keys, 0, true}, Way{Pupil::Hands::Gamepad, 0, false}, Way{Pupil::Hands::Gamepad, 0, true}})
    {
        SCOPED_TRACE(Join("hands ", int(way.hands), ", card ", way.card, ", clumsy ", way.isClumsy));
        pupil.hands = way.hands;
        pupil.controlCard = way.card;
        pupil.isClumsy = way.isClumsy;
        PlayerScript::playerScript().ClearSavesAndAlly();
        TutorialRoad::GoOn();
        if (!pupil.WaitUntil("the first drive is over", 200, [] { return IsDone(Tutorials::Intro); }))
            return;
        pupil.WaitUntil("the first lap is over", 300, [] { return IsDone(Tutorials::EmptyRace); });
        pupil.WaitUntil("the weapon school is over", 300, [] { return IsDone(Tutorials::PowerUps); });
        ASSERT_FALSE(HasFailure());
    }
}

TEST_F(Lessons, GoOnWhereverTheCarEnds)
{
    World::Load("scene_Tutorial_Intro");
    const auto reads = [](const char* key)
    { return [key] { return Person::Shown().find(Texts::Get(key, "tutor")) != std::string::npos; }; };
    for (const char* lesson : {"ID_turn_left", "ID_intro_tutor_Brake", "ID_tutor_checkpoints"})
    {
        pupil.WaitUntil(lesson, 90, reads(lesson));
        CarScript& car = TutorialController::instance->playerCar();
        car.InstantSelfKill(DamageType::deepDeath, false);
        pupil.WaitUntil("he is back", 60, [&] { return !car.isDestroyed; });
        car.Owner().SetPose(car.Owner().Position() + Up * 2.f, Turn(180, Forward)); // and on its roof
    }
    pupil.WaitUntil("the first drive is over", 150, [] { return IsDone(Tutorials::Intro); });
}
