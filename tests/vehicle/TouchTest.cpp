#include "engine/core/Templates.h"
#include "engine/input/Input.h"
#include "engine/interface/Rectangle.h"
#include "engine/storage/Preferences.h"
#include "hud/GUIinGame2.h"
#include "TestRound.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include "vehicle/SteeringWheelGamma.h"

struct TouchTest : CarTest
{
    void Begin(CarServices::ControlType scheme, const char* shown)
    {
        Input::Reset();
        Preferences::SetInt("prefKeyControllType", int(scheme));
        Preferences::SetInt("autoMoving", 0);
        Preferences::SetInt("drivesByKeys", 0);
        car = AddCar();
        GUIinGame2& hud = *Copy(Template("GameGUI_edit")).Get<GUIinGame2>();
        hud.ShowGUI(true);
        control = *hud.LeftBotPanel->Find(shown);
        Run(1);
        ASSERT_TRUE(control->IsActive());
    }
    void TearDown() override
    {
        Input::Reset();
        Preferences::Remove("prefKeyControllType");
        Preferences::Remove("autoMoving");
        Preferences::Remove("drivesByKeys");
        CarTest::TearDown();
    }
    Vector2 On(Vector2 share) const // position relative to the control: (0, 0) is its centre, 1 its radius
    {
        const Rect& place = control->Get<Rectangle>()->Pixels();
        return place.Middle() + share * place.Radius();
    }
    Ref<CarScript> car;
    Ref<Object> control;
};

TEST_F(TouchTest, CarFollowsTheDirectionOfTheWheel)
{
    Begin(CarServices::ControlType::wheel, "Wheel");
    for (const auto& [share, heading] : {std::pair(Vector2(0.6f, 0), 90.f), {{0, -0.6f}, 180.f}, {{-0.6f, 0}, 270.f}})
    {
        Input::TouchDown(1, On(share));
        Run(3);
        EXPECT_NEAR(DeltaAngle(car->currentRotation(), heading), 0, 3) << "a finger at rest still steers";
        EXPECT_TRUE(car->isAccPressed());
        Input::TouchUp(1);
        Run(0.5f);
        EXPECT_FALSE(car->isAccPressed());
    }
    Input::TouchDown(MouseFinger, On({0, 0.5f}));
    Run(0.1f);
    Input::TouchMove(MouseFinger, On({3, 0}));
    Run(3);
    EXPECT_NEAR(car->currentRotation(), 90, 3) << "also when the mouse leaves the wheel";
}

TEST_F(TouchTest, WheelKeepsTheHeadingAfterARespawn)
{
    Begin(CarServices::ControlType::wheel, "Wheel");
    control->Get<SteeringWheelGamma>()->TargetCarReborn();
    Input::TouchDown(1, On({0.6f, 0}));
    Run(0.4f);
    EXPECT_NEAR(DeltaAngle(car->currentRotation(), 0), 0, 3);
}

TEST_F(TouchTest, StickAlsoControlsTheThrottle)
{
    Begin(CarServices::ControlType::stick, "Stick");
    Input::TouchDown(1, On({0, 0.2f}));
    Run(0.5f);
    EXPECT_NEAR(car->accelerationValue(), 0.5f, 0.05f);
    Input::TouchMove(1, On({0, 0.5f}));
    Run(0.5f);
    EXPECT_NEAR(car->accelerationValue(), 1, 0.05f);
}

TEST_F(TouchTest, ArrowsTurnWhileTheyAreHeld)
{
    Begin(CarServices::ControlType::arrows, "Arrows");
    EXPECT_TRUE(car->isAccPressed()) << "the throttle is automatic";
    const Rect& left = control->Find("Left")->Get<Rectangle>()->Pixels();
    Input::TouchDown(1, left.Middle());
    Run(1);
    EXPECT_LT(DeltaAngle(0, car->currentRotation()), -20);
    Input::TouchUp(1);
    Run(1);
    const float heading = car->currentRotation();
    Run(0.5f);
    EXPECT_NEAR(DeltaAngle(car->currentRotation(), heading), 0, 2);

    const Rect& brake = control->Parent()->Find("Brakes/Brake")->Get<Rectangle>()->Pixels();
    Input::TouchDown(2, brake.Middle());
    Run(0.1f);
    EXPECT_TRUE(car->isBackPressed());
    Input::TouchUp(2);
    Run(0.1f);
    EXPECT_FALSE(car->isBackPressed());
}

TEST_F(TouchTest, TouchesCanSlideFromArrowToArrow)
{
    Begin(CarServices::ControlType::arrows, "Arrows");
    const auto arrow = [&](const char* side) { return control->Find(side)->Get<Rectangle>()->Middle(); };
    Input::TouchDown(1, arrow("Left"));
    Run(0.5f);
    const float left = car->currentRotation();
    EXPECT_LT(DeltaAngle(0, left), -5);
    Input::TouchMove(1, arrow("Right"));
    Run(1);
    EXPECT_GT(DeltaAngle(left, car->currentRotation()), 20);
    Input::TouchUp(1);
    Run(1);
    const float straight = car->currentRotation();
    Run(0.5f);
    EXPECT_NEAR(DeltaAngle(car->currentRotation(), straight), 0, 2);
}
