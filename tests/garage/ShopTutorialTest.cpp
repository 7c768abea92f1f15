// The building blocks of the garage tutorials.
#include "garage/lessons/ShopTutorial.h"
#include "../profile/KilledGame.h"
#include "../tutorial/Pupil.h"
#include "engine/core/DataFolder.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Widgets.h"
#include "flow/Preloader.h"
#include "flow/TutorialFlow.h"
#include "Garage.h"
#include "garage/lessons/ShadowButtonHolder.h"
#include "garage/lessons/ShopTutorialSteps.h"
#include <filesystem>
#include <unistd.h>

using Tutorials = PlayerScriptCariera::Tutorials;

struct ShopTutorialTest : GarageTest
{
    void TearDown() override
    {
        OverrideData("scenes/Test.txt", std::nullopt);
        OverrideData("scenes/scene_UI_template.txt", std::nullopt);
        GarageTest::TearDown();
    }
    void Show(const char* scene)
    {
        OverrideData("scenes/Test.txt", scene);
        World::Load("Test");
        person.Wait(0.1f);
    }
    static ShopTutorial& Lesson() { return *World::Find("Lessons")->GetBelow<ShopTutorial>(/*inactiveToo*/ true); }
    static bool IsDone(Tutorials lesson) { return Player().cariera.CheckTutorial(lesson); }
    static void Forget() { Player().cariera.tutorials.clear(); }
};

TEST_F(ShopTutorialTest, TutorialsCanStartAtAnyStep)
{
    Show("/Lessons\n"
         "  /Lesson =GarageLesson active=false ShopTutorial steps=[One Two Three]\n"
         "    /One ShopTutorialStep\n"
         "    /Two ShopTutorialStep prePause=0\n"
         "    /Three ShopTutorialStep prePause=2\n");
    const auto shown = []
    {
        std::string names;
        for (const ShopTutorialStep* step : World::FindAll<ShopTutorialStep>())
            names += step->Owner().Name();
        return names;
    };
    const auto end = [] { World::FindOne<ShopTutorialStep>()->NextStep(); };
    Forget();
    Lesson().RunTutorial(Tutorials::Recolor);
    person.Wait(1);
    EXPECT_EQ(shown(), "");
    person.Wait(0.2f);
    EXPECT_EQ(shown(), "One");
    end();
    EXPECT_EQ(shown(), "Two");
    end();
    person.Wait(2);
    EXPECT_EQ(shown(), "");
    person.Wait(0.2f);
    EXPECT_EQ(shown(), "Three");
    EXPECT_FALSE(IsDone(Tutorials::Recolor));
    end();
    EXPECT_TRUE(IsDone(Tutorials::Recolor));
    EXPECT_FALSE(ShopTutorial::IsRunning());

    Lesson().RunTutorial(Tutorials::Lootbox, 1);
    EXPECT_EQ(shown(), "Two");
    Lesson().RunTutorial(Tutorials::Lootbox, 3);
    EXPECT_TRUE(IsDone(Tutorials::Lootbox)) << "there is no fourth step";
}

TEST_F(ShopTutorialTest, ShadowButtonsReplaceTheirOriginal)
{
    Show("/Screen Canvas\n"
         "  /Row at=300,200 size=600,90 Row\n"
         "    /Between size=70,90\n"
         "    /Go =ButtonIcon scale=0.8 Button tap=Door:SetActive(false) +ShadowButtonHolder shadowBtnKey=go\n"
         "    /Other =ButtonIcon +ShadowButtonHolder shadowBtnKey=go\n"
         "  /Door Text text=closed\n"
         "/Lessons\n"
         "  /Lesson =GarageLesson active=false ShopTutorial steps=[Press]\n"
         "    /Press =LessonStep +ShopTutorialStepShadowButton shadowBtnName=go prePause=0.3\n");
    Forget();
    Object& original = *World::Find("Go");
    Lesson().RunTutorial(Tutorials::Recolor);
    person.WaitFor("Press/Hint/Plate");
    EXPECT_TRUE(person.Sees("Press/Hint/Hand")) << "the hint appears before its hand";
    person.WaitFor("Press/Go");
    person.Wait(0.5f);
    EXPECT_TRUE(ShopTutorial::IsPointing());
    const Rect from = original.Get<Rectangle>()->Pixels(),
               to = World::Find("Press")->Find("Go")->Get<Rectangle>()->Pixels();
    EXPECT_NEAR(from.x, to.x, 1.5f);
    EXPECT_NEAR(from.y, to.y, 1.5f);
    EXPECT_NEAR(from.width, to.width, 1.5f);
    EXPECT_TRUE(World::Find("Door"));
    person.Tap("Press/Go");
    EXPECT_FALSE(World::Find("Door"));
    EXPECT_TRUE(IsDone(Tutorials::Recolor));

    EXPECT_EQ(ShadowButtonHolder::GetOriginal("go"), &original) << "the first button keeps the key";
    original.Destroy();
    EXPECT_FALSE(ShadowButtonHolder::GetOriginal("go"));
    World::Find("Other")->Get<ShadowButtonHolder>()->SetNewKey("go");
    EXPECT_EQ(ShadowButtonHolder::GetOriginal("go"), World::Find("Other"));
}

TEST_F(ShopTutorialTest, MissingButtonsDoNotBlockTheTutorial)
{
    Show("/Lessons\n"
         "  /Lesson =GarageLesson active=false ShopTutorial steps=[Press]\n"
         "    /Press =LessonStep +ShopTutorialStepShadowButton shadowBtnName=nowhere\n"
         "/Any ShadowButtonHolder shadowBtnKey=any\n");
    Forget();
    Lesson().RunTutorial(Tutorials::Recolor);
    person.Wait(18);
    EXPECT_TRUE(IsDone(Tutorials::Recolor));
    EXPECT_EQ(LoggedErrors(), ++errorsBefore) << "the missing button is logged";
}

// ---------------------------------------------------------------------------------------------- gifts of the tutorials
TEST_F(ShopTutorialTest, TutorialsGiveWhatTheirStepsCost)
{
    Show("/Car ShopTutorialStepInitRepaint\n"
         "/Paint ShopTutorialStepInitRepaintTut3\n"
         "/Box ShopTutorialStepInitLootBox told=Words gift=ID_tutor_box_gift\n"
         "/Words Text\n");
    const auto goldAfter = [](const char* step, int gold)
    {
        Player().SetGold(gold);
        ShopTutorialStep& one = *World::Find(step)->Get<ShopTutorialStep>();
        one.PreWaitAction();
        if (step[0] == 'B')
            one.Launch({}), one.Owner().SetActive(true);
        return Player().GetGold();
    };
    ShopCar& car = Catalogue().shop_Cars.front();
    for (const auto& [gold, parts, goldThen, partsThen] :
         {std::array{3, 1, 112, 2}, {112, 0, 112, 2}, {500, 5, 500, 5}})
    {
        car.GetSaveItem()->cardsCount = parts;
        EXPECT_EQ(goldAfter("Car", gold), goldThen);
        EXPECT_EQ(car.GetPartsCount(), partsThen);
    }
    EXPECT_EQ(goldAfter("Paint", 99), 199);
    EXPECT_EQ(goldAfter("Paint", 100), 100);

    Items().unopenedLootBoxes.clear();
    EXPECT_EQ(goldAfter("Box", 20), 95);
    EXPECT_EQ(Items().boxesCount(), 1) << "the player hasn't won a box";
    Items().unopenedLootBoxes.clear();
    for (const int kind : {2, 0, 1, 1})
        Items().AddLootBox(kind);
    EXPECT_EQ(goldAfter("Box", 300), 300);
    std::multiset<int> kinds;
    for (const auto& box : Items().unopenedLootBoxes)
        kinds.insert(box->boxIndx());
    EXPECT_EQ(kinds, (std::multiset{0, 1, 1, 2}));
}

// ------------------------------------------------------------------------------- steps, most of which no tutorial uses
TEST_F(ShopTutorialTest, UnusedStepsLeadThroughTheGarageIntoARound)
{
    OverrideData(
        "scenes/scene_UI_template.txt",
        *ReadData("scenes/scene_UI_template.txt") +
            "\n/Lessons\n"
            "  /Lesson =GarageLesson active=false ShopTutorial steps=[Cars Tile Back Play Quick Mode Map Start]\n"
            "    /Cars =LessonStep +ShopTutorialStepShadowButtonAddImg shadowBtnName=cars secondShadow=gears\n"
            "    /Tile =LessonStep +ShopTutorialStepSelectItem indexToSelect=0 itemPanel=Collection/Panel/List\n"
            "    /Back =LessonStep +ShopTutorialStepToBoxhold\n"
            "    /Play =LessonStep +ShopTutorialStepPlay\n"
            "    /Quick =LessonStep +ShopTutorialStepShadowButton shadowBtnName=challenges\n"
            "    /Mode =LessonStep +ShopTutorialStepRaceMode\n"
            "    /Map =LessonStep +ShopTutorialStepLevel\n"
            "    /Start ShopTutorialStepPreloaderPlay\n");
    Enter();
    Forget();
    Lesson().RunTutorial(Tutorials::Recolor);
    for (const char* step :
         {"Cars/Cars", "Tile", "Back/Boxhold", "Play/Play", "Quick/ChallengesTab", "Mode/CampaignTab", "Map"})
    {
        SCOPED_TRACE(step);
        person.WaitUntil("the hand points at it", ShopTutorial::IsPointing);
        person.Wait(0.5f);
        Look(std::string(step).substr(0, 4).c_str());
        person.Tap(std::string(step).find('/') == std::string::npos ? World::Find(step)->Child(0).Path() : step);
    }
    person.Wait(2);
    person.Tap("Content/PlayAlone");
    EXPECT_TRUE(IsDone(Tutorials::Recolor));
}

// ---------------------------------------------------------------------------------------------------- killing the game
struct LessonKillTest : GarageTest
{
    void SetUp() override
    {
        if (!KilledGame::Folder())
            GarageTest::SetUp();
    }
    void TearDown() override
    {
        if (!KilledGame::Folder())
            GarageTest::TearDown();
    }
    // Completes a tutorial in the process that will be killed.
    static void Learn(Tutorials lesson)
    {
        if (!KilledGame::Folder())
            GTEST_SKIP() << "only started by another test";
        Files::SetPrivateFolder(KilledGame::Folder());
        Preferences::Load();
        Restart();
        UI_Loader::ResetUIs();
        World::waitsForLoads = true;
        Player().SetGold(40);
        for (int done = 0; done < int(lesson); ++done)
            Player().cariera.CompleateTutorial(Tutorials(done));
        Frame();
        KilledGame::Tell(1);
        Pupil pupil;
        TutorialFlow::Continue();
        pupil.WaitUntil("the tutorial is completed", 120, [=] { return Player().cariera.CheckTutorial(lesson); });
        Frame();
        KilledGame::Tell(2);
        pause();
    }
    static std::array<int, 5> Owned()
    {
        int parts = 0, levels = 0;
        const auto add = [&](const auto& items)
        {
            for (const auto& item : items)
                parts += item.cardsCount, levels += item.level;
        };
        add(Items().inventotyItems), add(Items().cars);
        return {Player().GetGold(), parts, levels, Items().boxesCount(), Player().GetRate()};
    }
};

TEST_F(LessonKillTest, DISABLED_Car)
{
    Learn(Tutorials::UpgradeCar);
}
TEST_F(LessonKillTest, DISABLED_Box)
{
    Learn(Tutorials::Lootbox);
}

TEST_F(LessonKillTest, TutorialsAreSavedCompletelyOrNotAtAll)
{
    for (const auto& [test, lesson] : {std::pair{"Car", Tutorials::UpgradeCar}, {"Box", Tutorials::Lootbox}})
    {
        std::array<int, 5> before{}, after{};
        int whole = -1;
        const int kills = KilledGame::Kills(3);
        for (int i = 0; i <= kills && !HasFailure(); ++i)
        {
            const std::string folder = KilledGame::NewFolder();
            int moment = i == 0 ? -1 : i == 1 ? 0 : Dice::Int(0, whole);
            KilledGame::Run(Join("LessonKillTest.DISABLED_", test), folder, moment);
            whole = i == 0 ? moment : whole;
            Files::SetPrivateFolder(folder);
            Restart();
            const bool isDone = Player().cariera.CheckTutorial(lesson);
            SCOPED_TRACE(Join(test, ", killed after ", moment / 1000, " ms of ", whole / 1000));
            EXPECT_TRUE(isDone || i > 0);
            if (i < 2)
                (i == 0 ? after : before) = Owned();
            EXPECT_EQ(Owned(), isDone ? after : before);
            Files::SetPrivateFolder("");
            std::filesystem::remove_all(folder);
        }
        EXPECT_NE(before, after);
    }
}
