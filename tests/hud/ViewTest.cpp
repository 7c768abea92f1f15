// Plays a whole round of each mode: nothing may cover the player's car, wherever it is on the screen.
#include "../modes/Rounds.h"
#include "CarInView.h"
#include "combat/Damage.h"
#include "devtools/DeliveryTrial.h"
#include "engine/app/Screen.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Model.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/maths/Dice.h"
#include "engine/storage/Texts.h"
#include "hud/FreeView.h"
#include "hud/GUIinGame2.h"
#include "hud/MaterialPanel.h"
#include "hud/MultiplayerWaitingInfoWidget.h"
#include "hud/TitleScript.h"
#include "hud/UI_MissionCompleteMessage.h"
#include "hud/UsefulItem.h"
#include "modes/FootBallMissionController.h"
#include "modes/MapInfo.h"
#include "modes/RaceMissionController.h"
#include "modes/RoundHud.h"
#include "modes/TuckTrailer.h"
#include "tutorial/WeaponHints.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include <gmock/gmock.h>
#include <set>

struct ViewTest : WithRound, testing::WithParamInterface<std::tuple<const char*, int>>
{
    void SetUp() override
    {
        WithRound::SetUp();
        Preferences::SetInt("prefKeyControllType", int(CarServices::ControlType::arrows));
        Preferences::SetInt("autoMoving", 1);
        for (const Booster& booster : Catalogue().boosters)
            Player().data.AddBooster(booster.boosterType);
        WeaponHints::Begin(); // as after skipping the tutorials
        Texts::SetLanguage(German);
    }
    void TearDown() override
    {
        Texts::SetLanguage(English);
        Screen::width = 1280, Screen::height = 720;
        WithRound::TearDown();
    }
    static constexpr int German = 0, English = 1, Russian = 2;

    static void Drive(GameMissionController& round)
    {
        if (round.TruckCar())
            DeliveryTrial::TakeWheel(DeliveryTrial::Who::Practised);
        else
            RaceMissionController::PlayerReciveAI();
    }
    FootBallMissionController& StartWithAGoal()
    {
        auto& match = Start<FootBallMissionController>("Football_00");
        RunUntil([&] { return match.IsPlay(); }, 12);
        match.Goal(/*loserTeam*/ 2, 0, /*isFromNet*/ false);
        Run(0.5f);
        return match;
    }
    // Causes a goal, then a draw that leads to overtime.
    static void ComeToOvertime(FootBallMissionController& match, int second)
    {
        if (second == 30)
            match.Goal(/*loserTeam*/ 2, /*scorer*/ 0, /*isFromNet*/ false);
        if (second == 45)
        {
            match.TeamByIndex(1)->score = match.TeamByIndex(2)->score;
            match.gameTime.SetValue(0.5f);
        }
    }
};

// Each seed plays another round, with another combination of screen size and control type.
TEST_P(ViewTest, NothingCoversThePlayersCar)
{
    const auto& [name, seed] = GetParam();
    constexpr std::pair<int, int> sizes[] = {{1280, 720}, {1024, 768}, {2520, 1080}};
    std::tie(Screen::width, Screen::height) = sizes[seed % 3];
    // Seed 3 combines the large arrows with the smallest screen height.
    Preferences::SetInt("prefKeyControllType", (seed + 1) % 5);
    Preferences::SetInt("flipControll", seed % 2);
    Dice::Seed(std::uint64_t(seed));
    GameMissionController& round = Start<GameMissionController>(name);
    CarInView view;
    bool drives = false;
    for (int quarter = 0; quarter < 4 * 240 && round.gameState != GameMissionController::GameState::EndGame; ++quarter)
    {
        Run(0.25f);
        view.Look(float(quarter) / 4);
        if (!drives && round.IsPlay())
            Drive(round), drives = true;
        if (quarter == 4 * 20)
            round.MyCar()->InstantSelfKill(DamageType::car, false);
        if (auto* match = dynamic_cast<FootBallMissionController*>(&round); match && quarter % 4 == 0)
            ComeToOvertime(*match, quarter / 4);
    }
    EXPECT_GT(view.looks, 4 * 40);
    EXPECT_THAT(view.covered, testing::IsEmpty());
}
INSTANTIATE_TEST_SUITE_P(Modes, ViewTest,
                         testing::Combine(testing::Values("Desert_Race_03", "Football_00", "Football_01_Hockey",
                                                          "Desert_Hunt_00", "City_Delivery_00"),
                                          testing::Range(1, 7)));

TEST_F(ViewTest, CarStaysAboveTheButtonsAtTheLowerEdge)
{
    GameMissionController& match = Start<GameMissionController>("Football_00");
    RunUntil([&] { return match.IsPlay(); }, 12);
    for (float x = -28; x <= 28; x += 14)
    {
        CarInView view;
        match.MyCar()->NetRespawnSync({x, 0.7f, -20}, Turn(90, Up));
        CameraCar::current->ResetPosiotion();
        for (int look = 0; look < 3; ++look)
            Run(0.3f), view.Look(x);
        EXPECT_EQ(view.looks, 3);
        EXPECT_THAT(view.covered, testing::IsEmpty());
    }
}

TEST_F(ViewTest, CarStaysBelowTheScoresAtTheUpperEdge)
{
    GameMissionController& match = Start<GameMissionController>("Football_00");
    RunUntil([&] { return match.IsPlay(); }, 12);
    match.MyCar()->NetRespawnSync({0, 0.7f, 20}, Turn(90, Up));
    CameraCar::current->ResetPosiotion();
    Run(0.3f);
    const float height = Camera::First()->ToScreen(match.MyCar()->Owner().Position()).y / float(Screen::height);
    EXPECT_GT(height, 0.5f);
    EXPECT_LT(height, 0.78f);
}

TEST_F(ViewTest, BallIsVisibleAtKickOffFromEverySpawnPoint)
{
    for (const char* pitch : {"Football_00", "Football_01_Hockey"})
    {
        auto& match = Start<FootBallMissionController>(pitch);
        RunUntil([&] { return match.IsPlay(); }, 12);
        for (const Ref<Object>& place : MapInfo::instance()->respawns)
        {
            match.MyCar()->NetRespawnSync(place->Position() + Up * 0.7f, place->Rotation());
            CameraCar::current->ResetPosiotion();
            Run(0.1f);
            const Vector3 ball = Camera::First()->ToScreen({0, 1, 0});
            EXPECT_TRUE(Rect(0, 0, 1280, 720).Contains(Vector2(ball))) << pitch << ", from " << place->Position().x;
        }
        Restart();
    }
}

// Online, players wait at their spawn points, between bars at the upper and lower edge.
TEST_F(ViewTest, WaitingScreenShowsItsSignFromEverySpawnPoint)
{
    auto& match = Start<FootBallMissionController>("Football_00");
    RunUntil([&] { return match.IsPlay(); }, 12);
    Run(5); // until the traffic light has gone
    GUIinGame2::instance->waitPlayersPanel->Get<MultiplayerWaitingInfoWidget>()->SetOn(false); // needs a connection
    GUIinGame2::instance->ShowWaitPlayersPanel(true);
    RoundHud::ShowBars();
    for (const Ref<Object>& place : MapInfo::instance()->respawns)
    {
        match.MyCar()->NetRespawnSync(place->Position() + Up * 0.7f, place->Rotation());
        CameraCar::current->ResetPosiotion();
        Run(0.1f);
        const Rect& bar = Interface::FindShown("BlackLines/Above")->Get<Rectangle>()->Pixels();
        const Rect& sign = Interface::FindShown("WaitPlayers/Signs/Plate")->Get<Rectangle>()->Pixels();
        EXPECT_LE(sign.Top(), bar.y) << "from " << place->Position().x << ", " << place->Position().z;
        EXPECT_FALSE(sign.Overlaps(FreeView::current->MyCar()));
    }
}

// If the name only counted at times, signs beside it would flicker.
TEST_F(ViewTest, SignsAlwaysAvoidTheNameAboveTheCar)
{
    Dice::Seed(1);
    GameMissionController& hunt = Start<GameMissionController>("Desert_Hunt_00");
    RunUntil([&] { return hunt.IsPlay(); }, 30);
    GameMissionController::PlayerReciveAI();
    Run(2);
    int changes = 0;
    bool was = true;
    for (int frame = 0; frame < 30 * 60; ++frame)
    {
        World::RunFrame(1 / 60.f);
        const bool counts = FreeView::current->MyCar().Overlaps(FreeView::current->myName);
        changes += std::exchange(was, counts) != counts;
    }
    EXPECT_LE(changes, 4) << "only after a respawn";
}

TEST_F(ViewTest, NameAboveTheCarLeavesTheArrowFree)
{
    GameMissionController& race = Start<GameMissionController>("Desert_Race_03"); // begins up the screen
    RunUntil([&] { return race.IsPlay(); }, 30);
    GameMissionController::PlayerReciveAI();
    const Model& arrow = *World::FindOne<UsefulItem>()->renderer->Owner().Get<Model>();
    const Rectangle& name = Rectangle::Of(race.MyCar()->myTitle->Get<TitleScript>()->text->Owner());
    Run(1);
    int covered = 0;
    for (int frame = 0; frame < 3 * 60; ++frame)
    {
        World::RunFrame(1 / 60.f);
        const Vector3 middle = Camera::First()->ToScreen(arrow.WorldBounds().Middle());
        covered += name.Pixels().Contains(Vector2(middle));
    }
    EXPECT_EQ(covered, 0);
}

TEST_F(ViewTest, BoostersStayInPlaceDuringTheIntroFlight)
{
    Start<GameMissionController>("Desert_Race_03");
    Run(0.8f); // until the panel has appeared
    const Rectangle* const cell = Interface::FindShown("Cells/Cell2")->Get<Rectangle>();
    const float height = cell->Middle().y;
    for (int tenth = 0; tenth < 40; ++tenth)
    {
        Run(0.1f);
        EXPECT_NEAR(cell->Middle().y, height, 1) << tenth;
    }
}

TEST_F(ViewTest, TrailerIsNotCovered)
{
    Start<GameMissionController>("City_Delivery_00");
    Run(1);
    const Object* const sign = Interface::FindShown("Briefing/Signs/Go");
    ASSERT_TRUE(sign);
    const Rect area = sign->Get<Rectangle>()->Pixels();
    for (float behind = 0; behind <= 5; ++behind) // metres
    {
        const Vector2 part = Camera::First()->ToScreen(World::FindOne<TuckTrailer>()->Owner().ToWorld({0, 1, -behind}));
        EXPECT_FALSE(area.Contains(part)) << behind;
    }
    const Rect& boosters = Interface::FindShown("Briefing/Signs/BoosterPanel")->Get<Rectangle>()->Pixels();
    EXPECT_GE(boosters.y, Interface::FindShown("BlackLines/Below")->Get<Rectangle>()->Pixels().Top());
}

TEST_F(ViewTest, FireWarningsAndRulesAreShownOneAfterAnother)
{
    Texts::SetLanguage(Russian); // most of these texts are longest in Russian
    GameMissionController& round = Start<GameMissionController>("City_Delivery_00");
    RunUntil([&] { return round.IsPlay(); }, 30);
    DeliveryTrial::TakeWheel(DeliveryTrial::Who::Practised);
    const Rectangle& way = Rectangle::Of(*GUIinGame2::instance->topPanelLeft->Find("Plates/Way"));
    std::set<std::string> rules;
    int warned = 0, both = 0; // tenths of a second
    for (int tenth = 0; tenth < 200; ++tenth)
    {
        Run(0.1f);
        const MaterialPanel& news = *GUIinGame2::instance->news;
        const bool isWarned = Interface::FindShown("Hint/Plate");
        warned += isWarned, both += isWarned && !news.isFree;
        if (!isWarned && !news.isFree)
            rules.insert(news.messageUI->GetText());
        EXPECT_TRUE(news.isFree || Rectangle::Of(news.Owner()).Pixels().Right() < way.Pixels().x);
    }
    EXPECT_EQ(rules.size(), 2);
    EXPECT_GT(warned, 0);
    EXPECT_LE(both, std::min(warned - 1, 6)) << "they may only overlap while the rule disappears";
}

TEST_F(ViewTest, GoalsAreShownWithOtherNotices)
{
    auto& match = Start<FootBallMissionController>("Football_00");
    RunUntil([&] { return match.IsPlay(); }, 12);
    Run(1);
    UI_MissionCompleteMessage::MessageStack("Task done", "Score goals: 1", "", UI_MissionCompleteMessage::NoNumber,
                                            nullptr);
    Run(0.5f);
    for (const int loser : {1, 2}) // the banner enters from the right, then from the left
    {
        match.Goal(loser, 0, /*isFromNet*/ false);
        Run(0.4f);
        const Rect words = Interface::FindShown("Goal/Place/Band/Tilted/Header")->Get<Rectangle>()->Pixels();
        EXPECT_GE(words.x, 0);
        EXPECT_LE(words.Right(), float(Screen::width));
        const Object* const task = Interface::FindShown("MissionToast/Place/Toast");
        EXPECT_EQ(bool(task), loser == 1);
        EXPECT_FALSE(task && task->Get<Rectangle>()->Pixels().Overlaps(words));
        Run(6);
    }
}

TEST_F(ViewTest, GoalBannerMovesAwaySmoothly)
{
    const auto& match = StartWithAGoal();
    const Rectangle& band = Rectangle::Of(*Interface::FindShown("Goal/Place/Band"));
    const float home = band.Pixels().y;
    float last = home, furthest = 0;
    for (int frame = 0; frame < 60; ++frame) // the banner would cover the car here
    {
        match.MyCar()->Owner().SetPose({0, 0.7f, -20}, NoTurn);
        Run(1 / 60.f);
        const float now = band.Pixels().y;
        furthest = std::max(furthest, std::abs(now - home));
        EXPECT_LT(std::abs(now - last), float(Screen::height) / 10) << frame;
        last = now;
    }
    EXPECT_GT(furthest, float(Screen::height) / 10);
}

TEST_F(ViewTest, GoalBannerDoesNotJumpBackAndForth)
{
    const auto& match = StartWithAGoal();
    const Rectangle& band = Rectangle::Of(*Interface::FindShown("Goal/Place/Band"));
    const auto isAbove = [&] { return band.Pixels().Middle().y > float(Screen::height) / 2; };
    const auto drive = [&](float ahead)
    {
        const Vector3 eye = Camera::First()->Owner().Position();
        match.MyCar()->Owner().SetPose({eye.x, 0.7f, eye.z + ahead}, NoTurn);
        Run(1 / 60.f);
    };
    constexpr float middle = 15; // metres in front of the camera: here the banner just fits above or below the car
    for (int frame = 0; frame < 30; ++frame)
        drive(middle);
    int leaps = 0;
    for (int frame = 0; frame < 100; ++frame)
    {
        const bool wasAbove = isAbove();
        drive(middle + 0.4f * std::sin(float(frame) / 6));
        leaps += isAbove() != wasAbove;
    }
    EXPECT_LE(leaps, 1);
}

TEST_F(ViewTest, ArrowPointsAlongTheRoadRightAfterARespawn)
{
    GameMissionController& race = Start<GameMissionController>("Desert_Race_03");
    RunUntil([&] { return race.IsPlay(); }, 30);
    GameMissionController::PlayerReciveAI();
    const UsefulItem& arrow = *World::FindOne<UsefulItem>();
    const CarScript& car = *race.MyCar();
    for (int crash = 0; crash < 4; ++crash)
    {
        Run(5);
        race.MyCar()->InstantSelfKill(DamageType::car, false);
        Run(0.1f);
        RunUntil([&] { return !car.isDestroyed; }, 10);
        World::RunFrame(0.02f);
        EXPECT_LT(AngleBetween(Flat(arrow.Owner().Forward()), Flat(car.Owner().Forward())), 60) << crash;
    }
}
