// Drives a lap on a real track with touch input only. Ten times per second, it steers towards the waypoint after the
// next.
#include "../modes/Rounds.h"
#include "ai/Graph.h"
#include "engine/input/Input.h"
#include "engine/interface/Rectangle.h"
#include "hud/GUIinGame2.h"
#include "modes/RaceMissionController.h"
#include "vehicle/CarScript.h"

struct OneThumbTest : WithRound
{
    void SetUp() override
    {
        WithRound::SetUp();
        Input::Reset();
    }
    void TearDown() override
    {
        Input::Reset();
        WithRound::TearDown();
    }
    static CarScript& Car() { return *GameMissionController::Instance()->MyCar(); }
    static float WayAhead() // degrees
    {
        const Graph& road = *World::FindOne<Graph>();
        const int ring = road.Count() - 1; // the last point is beside the ring
        const int ahead = road.FindClosestPoint(Car().Owner().Position()) + 2;
        const Vector3 way = road.Point(ahead % ring)->Owner().Position() - Car().Owner().Position();
        return std::atan2(way.x, way.z) / ToRadians;
    }
    static Vector2 On(const char* control)
    {
        return GUIinGame2::instance->LeftBotPanel->Find(control)->Get<Rectangle>()->Middle();
    }
    static void Point() // touches the wheel
    {
        const float angle = WayAhead() * ToRadians;
        const Vector2 place = On("Wheel") + Vector2(std::sin(angle), std::cos(angle)) * 60.f;
        Input::Touches().empty() ? Input::TouchDown(1, place) : Input::TouchMove(1, place);
    }
    static void Press() // touches the arrows
    {
        constexpr float straight = 8; // degrees
        const float off = DeltaAngle(Car().currentRotation(), WayAhead());
        Input::TouchUp(off > 0 ? 1 : 2);
        if (std::abs(off) > straight)
            Input::TouchDown(off > 0 ? 2 : 1, On(off > 0 ? "Arrows/Right" : "Arrows/Left"));
        else
            Input::TouchUp(off > 0 ? 2 : 1);
    }
    static void DriveALap(int controlType, void (*steer)())
    {
        Preferences::SetInt("prefKeyControllType", controlType);
        Preferences::SetInt("autoMoving", 1);
        RaceMissionController& race = Start<RaceMissionController>("Desert_Race_03");
        race.PreFirstTap();
        RunUntil([&] { return race.IsPlay(); }, 20);
        float time = 0;
        for (; race.Me()->laps < 1 && time < 90; time += 0.1f)
        {
            steer();
            Run(0.1f);
        }
        EXPECT_LT(time, 60);
    }
};

TEST_F(OneThumbTest, DrivesALapWithTheWheel)
{
    DriveALap(0, Point);
}

TEST_F(OneThumbTest, DrivesALapWithTheArrows)
{
    DriveALap(1, Press);
}
