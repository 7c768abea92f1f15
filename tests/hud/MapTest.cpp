#include "../vehicle/TestRound.h"
#include "app/Constants.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "combat/HP_bar.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Marks.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "hud/FootBallToken.h"
#include "hud/FreeView.h"
#include "hud/GUIinGame2.h"
#include "hud/MapZoom.h"
#include "hud/MinimapTokenScript.h"
#include "hud/OtherPlayersIndicator.h"
#include "hud/UsefulItem.h"
#include "vehicle/CarScript.h"

// A square road with sides of 100 m, and the HUD of a round.
struct MapTest : CarTest
{
    void SetUp() override
    {
        CarTest::SetUp();
        std::string scene = "/Hud =GameGUI_edit\n/Camera position=0,14,-11 rotation=45,0,0 Camera\n"
                            "/Map MapInfo checkPoints=[Line]\n  /Line position=-50,0,0 RaceCheckpoint\n"
                            "/Roads Graph points=[Way0 Way1 Way2 Way3]\n";
        for (int i = 0; i < 4; ++i)
            scene += Join("  /Way", i, " position=", i < 2 ? -50 : 50, ",0,", i % 3 ? 50 : -50,
                          " WayPoint outWays=[{bIndex=", (i + 1) % 4, "}]\n");
        OverrideData("scenes/Square.txt", scene);
        OverrideData("templates/Marks.txt", "/Pointer UsefullItemDistance renderer=Arrow distanceSprite=Marker\n"
                                            "  /Arrow GroundMark\n  /Marker GroundMark\n"
                                            "/Ball\n  /Ring FootBallToken renderer=. GroundMark\n");
        World::Load("Square", true);
        Run(0.1f);
    }
    void TearDown() override
    {
        OverrideData("scenes/Square.txt", std::nullopt);
        OverrideData("templates/Marks.txt", std::nullopt);
        CarTest::TearDown();
    }
};

TEST_F(MapTest, MinimapShowsCarsUntilTheyAreRemoved)
{
    CarScript &mine = AddCar({50, 0, 0}, 90), &other = AddCar({-50, 0, 50}, 180);
    MinimapTokenScript::Add(mine, true);
    MinimapTokenScript::Add(other, false);
    Run(0.1f);
    const MapZoom& map = *MapZoom::current;
    const auto place = [](const CarScript& car) { return Rectangle::Of(car.myMinimap->Owner()).AnchorMin(); };
    EXPECT_NEAR(place(mine).y, 0.5f, 0.01f);
    EXPECT_GT(place(mine).x, 0.8f);
    EXPECT_GT(place(other).y, 0.9f) << "north is up";
    const Vector3 right = mine.myMinimap->token->Owner().LocalRotation() * Up;
    EXPECT_NEAR(right.x, 1, 0.01f) << "it points east";
    EXPECT_EQ(mine.myMinimap->Owner().Parent(), map.front.Get()) << "the player's token is on top";

    const Ref<MinimapTokenScript> token = other.myMinimap;
    other.Owner().Destroy();
    Run(0.1f);
    EXPECT_FALSE(token);
}

TEST_F(MapTest, ArrowsPointToNearbyRivalsOffScreen)
{
    CarScript &rival = AddCar({0, 0, 6}), &mine = AddCar();
    round->myCar = mine;
    OtherPlayersIndicator& arrows = *OtherPlayersIndicator::current;
    arrows.AddTarget(rival);
    const Object& arrow = arrows.Owner().Child(0);
    const std::vector<std::tuple<Vector3, bool, Vector2>> places = {{{0, 0, 6}, false, {}},
                                                                    {{0, 0, -20}, true, {0, -1}}, // below the screen
                                                                    {{-25, 0, 2}, true, {-1, 0}},
                                                                    {{0, 0, -60}, false, {}}};
    for (const auto& [place, isShown, way] : places)
    {
        rival.Owner().SetPose(place, NoTurn);
        Run(0.05f);
        EXPECT_EQ(arrow.IsActive(), isShown) << place.x << ' ' << place.z;
        EXPECT_TRUE(!isShown || Dot(arrow.LocalRotation() * Up, {way, 0}) > 0.9f) << place.x << ' ' << place.z;
    }
    rival.Owner().SetPose({0, 0, -20}, NoTurn);
    rival.SetTitle("Rival");
    rival.Owner().SetLayer(Constants::LayerNitro);
    Run(0.05f);
    EXPECT_FALSE(arrow.IsActive() || rival.myTitle->GetBelow<Text>()->IsOn()) << "stealth hides arrow and name";
    rival.Owner().Destroy();
    Run(0.05f);
    EXPECT_EQ(arrows.Owner().ChildCount(), 0);
}

TEST_F(MapTest, ArrowsDoNotCoverTheHud)
{
    CarScript &rival = AddCar({0, 0, 6}), &mine = AddCar();
    round->myCar = mine;
    GUIinGame2::instance->ShowGUI(true);
    Run(2);
    const FreeView& view = *FreeView::current;
    EXPECT_FALSE(view.Contains(Rectangle::Of(*GUIinGame2::instance->canvasMap).Pixels()));
    OtherPlayersIndicator& arrows = *OtherPlayersIndicator::current;
    arrows.AddTarget(rival);
    Object& arrow = arrows.Owner().Child(0);
    int shown = 0;
    for (float around = 0; around < 360; around += 5)
    {
        mine.Owner().SetPose({0, 0, 0}, NoTurn);
        rival.Owner().SetPose(FromEuler(0, around, 0) * Forward * 30.f, NoTurn);
        Run(0.04f);
        shown += arrow.IsActive();
        EXPECT_TRUE(!arrow.IsActive() || view.Contains(Rectangle::Of(arrow).Pixels())) << around;
    }
    EXPECT_GT(shown, 40);
}

TEST_F(MapTest, OtherNamesFadeOutBehindThePlayersName)
{
    CarScript &rival = AddCar({0, 0, 1}), &mine = AddCar();
    round->myCar = mine;
    rival.SetTitle("Rival");
    mine.SetTitle("Me");
    const auto alphaBeside = [&](float distance)
    {
        for (int i = 0; i < 20; ++i) // keeps overlapping cars from pushing each other apart
        {
            mine.Owner().SetPose({0, 0, 0}, NoTurn);
            rival.Owner().SetPose({distance, 0, 1}, NoTurn);
            Run(1 / 60.f);
        }
        EXPECT_EQ(mine.myTitle->Get<Fade>()->alpha, 1);
        return rival.myTitle->Get<Fade>()->alpha;
    };
    EXPECT_EQ(alphaBeside(0), 0);
    EXPECT_EQ(alphaBeside(5), 1);
}

TEST_F(MapTest, MarkersShowTheDistance)
{
    CarScript& car = AddCar();
    round->myCar = car;
    UsefullItemDistance& pointer = *Copy(Template("Pointer")).Get<UsefullItemDistance>();
    const Object& marker = *pointer.distanceSprite;
    const std::vector<std::array<float, 3>> expected = {{25, 0.8f, 2.25f}, {50, 0.6f, 5}, {90, 0.6f, 5}};
    for (const auto& [distance, scale, ahead] : expected)
    {
        pointer.SetInterestPoint(car.Owner().Position() + Right * distance);
        Run(0.05f);
        EXPECT_NEAR(marker.LocalScale().x, scale, 0.01f);
        EXPECT_NEAR(marker.Position().x - car.Owner().Position().x, ahead, 0.05f);
    }
    car.InstantSelfKill(DamageType::car, false);
    Run(0.1f);
    EXPECT_FALSE(pointer.renderer->IsOn() || marker.IsActive());
}

TEST_F(MapTest, RingBelowTheBallGrowsWithItsHeight)
{
    Object& ball = Copy(Template("Ball"));
    const Ref<FootBallToken> ring = ball.GetBelow<FootBallToken>();
    for (const auto& [height, scale] : std::vector<std::pair<float, float>>{{10, 0.65f}, {-3, 0.2f}, {40, 1.1f}})
    {
        ball.SetPosition({7, height, 8});
        Run(0.05f);
        EXPECT_NEAR(ring->Owner().LocalScale().x, scale, 0.001f);
        EXPECT_NEAR(Distance(ring->Owner().Position(), {7, 0.1f, 8}), 0, 0.001f);
    }
    ball.SetActive(false);
    Run(0.05f);
    EXPECT_FALSE(ring->renderer->IsOn());
}

TEST_F(MapTest, NamesAndHealthBarsFollowTheirCar)
{
    CarScript& car = AddCar();
    car.SetTitle("<b>Bob</b>");
    Run(0.1f);
    ASSERT_TRUE(car.myTitle);
    const Ref<Object> title = car.myTitle;
    EXPECT_FALSE(title->GetBelow<Text>()->tags) << "names may contain any text";
    DamagerRootNode& health = *car.GetRootNode();
    Damage hit(health.maxHP() * 0.8f, DamageType::rocket, -1);
    health.ReciveDamage(hit, false);
    const HP_bar& bar = *health.hpBar;
    Run(0.05f);
    EXPECT_EQ(std::ranges::count_if(bar.hpPoints, [](const auto& point) { return point->IsOn(); }), 2);
    Run(0.9f);
    EXPECT_TRUE(bar.backRend->IsActive());
    Run(0.2f);
    EXPECT_FALSE(bar.backRend->IsActive()) << "it is shown for a second after each change";
    for (const auto& [share, points] : {std::pair(0.f, 0), {0.05f, 1}, {0.99f, 9}, {1.f, 10}})
        EXPECT_EQ(HP_bar::GetVisiblePointsCount(share), points) << share;
    car.Owner().Destroy();
    Run(0.1f);
    EXPECT_FALSE(title);
}

TEST_F(MapTest, HealthBarsAppearBrieflyAfterAHit)
{
    round->names = false;
    CarScript& car = AddCar({0, 0, -6}); // the car accelerates automatically, the camera doesn't move
    car.SetTitle("Bob");
    EXPECT_FALSE(car.myTitle);
    DamagerRootNode& health = *car.GetRootNode();
    const Object& title = *health.hpBar->Owner().Parent();
    const auto alphaAfter = [&](float seconds) { return Run(seconds), title.Get<Fade>()->alpha; };
    EXPECT_EQ(alphaAfter(0.5f), 0);
    Damage hit(health.maxHP() / 2, DamageType::rocket, -1);
    health.ReciveDamage(hit, false);
    EXPECT_EQ(alphaAfter(0.5f), 1);
    EXPECT_EQ(alphaAfter(1), 0);
}
