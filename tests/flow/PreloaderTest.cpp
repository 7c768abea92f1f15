#include "flow/Preloader.h"
#include "../modes/Rounds.h"
#include "engine/core/DataFolder.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Interface.h"
#include "modes/PreloaderMapSet.h"
#include "profile/TaskItem.h"

struct PreloaderTest : WithRound
{
    static PreloaderMapSet Map() { return PreloaderMapSet(Template<GameMissionController>("Desert_Race_03")); }
    static Preloader& Screen() { return Preloader::preloader(); }
    static int Rounds() { return int(World::FindAll<GameMissionController>().size()); }
    static GameMissionController* Round() { return GameMissionController::Instance(); }
};

TEST_F(PreloaderTest, PressingPlayRepeatedlyStartsOneRound)
{
    Preloader::LobbyForMap(Map(), true);
    Run(0.3f);
    for (int press = 0; press < 4; ++press)
    {
        Screen().ButtonPlay();
        Run(0.25f);
        Screen().ButtonBack();
        EXPECT_TRUE(Preloader::isVisibleNow()) << "going back is no longer possible";
    }
    RunUntil([] { return Round(); }, 8);
    Run(1);
    EXPECT_EQ(Rounds(), 1);
}

TEST_F(PreloaderTest, LeavingTheLobbyDiscardsItsCallbacks)
{
    int prepared = 0;
    Preloader::onStartGame.AddFree([&](GameMissionController&) { ++prepared; });
    Preloader::LobbyForMap(Map(), true);
    Run(0.05f);
    EXPECT_TRUE(Interface::IsBlocked()) << "the lobby is still sliding in";
    Screen().ButtonBack();
    EXPECT_FALSE(Preloader::isVisibleNow());
    EXPECT_FALSE(Interface::IsBlocked());

    Screen().PlaySoloRace(Map());
    RunUntil([] { return Round(); }, 1);
    EXPECT_EQ(prepared, 0);
}

TEST_F(PreloaderTest, OnlyTheLastOfSeveralLoadsIsCompleted)
{
    Screen().PlaySoloRace(Map());
    RunUntil([] { return Round(); }, 1);
    Preloader::LoadScene("Desert_Race_04");
    Preloader::LoadScene(Preloader::kEmptyScene);
    Run(0.5f);
    EXPECT_TRUE(World::IsLoaded(Preloader::kEmptyScene));
    EXPECT_FALSE(World::IsLoaded("Desert_Race_03"));
    EXPECT_FALSE(World::IsLoaded("Desert_Race_04"));
}

TEST_F(PreloaderTest, ShowsTracksWithoutCheckpoints) // recipes may omit them, and the build adds them
{
    OverrideData("levels/desert-1.json",
                 R"({"points": [[0, 0, 16, 0], [0, 60, 16, 0], [60, 60, 16, 0], [60, 0, 16, 0]]})");
    Preloader::LobbyForMap(Map(), false);
    OverrideData("levels/desert-1.json", {});
    const auto& line = Screen().Owner().Find("Panel/Content/Map/Finish")->Get<PathLine>()->points;
    ASSERT_EQ(line.size(), 2u);
    EXPECT_NEAR(line[0].y, line[1].y, 0.001f) << "the finish line crosses the road, which leads north";
}

TEST_F(PreloaderTest, EachStarIsSavedSeparately)
{
    Player().SetContractMapComplete(0, 2, 0, /*place*/ 0);
    SubContractCondition stars;
    stars.AddTask("KillCars", 1, 0);
    stars.AddTask("UseBuff", 2, 1);
    stars.AddTask("Goal", 3, 2);
    PreloaderMapSet map(*Map().gmc, stars, {true, false, false});
    map.SetCampain(0, 0, 2);
    Preloader::LobbyForMap(map, false);
    Screen().PlayContract();
    RunUntil([] { return Round(); }, 1);

    const std::vector<TaskItemSubMission*> tasks = Round()->Owner().GetAll<TaskItemSubMission>();
    ASSERT_EQ(tasks.size(), 3u);
    EXPECT_TRUE(tasks[0]->IsCompleted());
    EXPECT_FALSE(tasks[1]->IsCompleted());
    EXPECT_EQ(tasks[1]->primaryGoal(), 2);
    tasks[1]->onCompleteAction();
    const auto isDone = [](int star) { return Player().cariera.IsSubContractTaskComplete(0, 0, 2, star); };
    EXPECT_FALSE(isDone(0));
    EXPECT_TRUE(isDone(1));
    EXPECT_FALSE(isDone(2));
    EXPECT_GT(Round()->rewardMoney, 0);
}
