// Touch controls in front of an orthographic camera.
#include "engine/app/Screen.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "older/SpriteButton.h"
#include "older/SteeringWheelBeta.h"
#include "vehicle/CarScript.h"
#include <gtest/gtest.h>

struct Noted : TouchRecivers2d
{
    std::string heard;
    void Click() override { heard += "click "; }
    void DoubleClick() override { heard += "double "; }
    void UpClick() override { heard += "up "; }
};
DESCRIBE(Noted, TouchRecivers2d);

struct TouchManagerTest : testing::Test
{
    void SetUp() override
    {
        World::Reset();
        Input::Reset();
        Screen::width = 1000, Screen::height = 500;
        OverrideData("scenes/Buttons.txt",
                     "/CameraGUI Camera flat=true size=5\n"
                     "/Manager TouchManager2D\n"
                     "/Below position=-5,0,3 BoxCollider size=4,4,1 Noted DoubleTapAvailable=true\n"
                     "/Above position=-4,0,1 BoxCollider size=2,4,1 Noted\n"
                     "/Right position=5,0,1 BoxCollider size=4,4,1 Noted\n");
        World::Load("Buttons");
        while (!World::Find("Right"))
            Frame();
        Frame();
    }
    void TearDown() override
    {
        World::Reset();
        Input::Reset();
        Screen::width = 1280, Screen::height = 720;
    }
    static void Frame(float seconds = 0.01f) { World::RunFrame(seconds); }
    static void Tap(Vector2 pixel)
    {
        Input::TouchDown(1, pixel);
        Frame();
        Input::TouchUp(1);
        Frame();
    }
    static Noted& Control(const char* name) { return *World::Find(name)->Get<Noted>(); }
    static constexpr Vector2 left{200, 250}, overlap{300, 250}, right{750, 250}; // pixels; 50 pixels per unit
};

TEST_F(TouchManagerTest, FrontControlKeepsATouchUntilItIsReleased)
{
    Input::TouchDown(1, overlap);
    Frame();
    EXPECT_EQ(Control("Above").touchID, 1);
    Input::TouchDown(2, overlap);
    Frame();
    EXPECT_EQ(Control("Below").touchID, -1) << "a rejected touch isn't passed on to other controls";
    Input::TouchMove(1, right);
    Frame();
    EXPECT_EQ(Control("Above").currentPoint, Vector2(5, 0));
    Input::TouchUp(1);
    Frame();
    EXPECT_EQ(Control("Above").touchID, -1);
    EXPECT_EQ(Control("Above").heard, "click ") << "released outside the control";
    EXPECT_EQ(Control("Right").heard, "");
}

TEST_F(TouchManagerTest, QuickTapsAreCountedInPairs)
{
    for (int i = 0; i < 3; ++i)
    {
        Tap(left);
        Frame(0.13f);
    }
    EXPECT_EQ(Control("Below").heard, "click up double up click up ");
}

TEST_F(TouchManagerTest, OnlyReleasesCountOutsideTheClipCamera)
{
    TouchManager2D& manager = *TouchManager2D::Instance();
    manager.checkClipCamera = World::Find("CameraGUI")->Get<Camera>();
    manager.checkClipCamera->part.z = 0.5f;
    Tap(right);
    EXPECT_EQ(Control("Right").heard, "");
    Input::TouchDown(1, left);
    Frame();
    Input::TouchMove(1, right);
    Frame();
    EXPECT_EQ(Control("Below").currentPoint, Vector2(-6, 0));
    Input::TouchUp(1);
    Frame();
    EXPECT_EQ(Control("Below").touchID, -1);
}

struct Counter : ButtonClickReciver
{
    int clicks = 0, ups = 0;
    void ReciveClick(Component&) override { ++clicks; }
    void ReciveUpClick(Component&) override { ++ups; }
};
DESCRIBE(Counter, ButtonClickReciver);

TEST_F(TouchManagerTest, HeldButtonsClickInEveryFrame)
{
    Object& object = *World::Find("Right");
    Control("Right").SetOn(false);
    object.Destroy(Control("Right"));
    SpriteButtonHold& button = object.Add<SpriteButtonHold>();
    Counter& counter = NewObject("Counter").Add<Counter>();
    button.reciver = counter;
    Input::TouchDown(1, right);
    for (int i = 0; i < 5; ++i)
        Frame();
    EXPECT_EQ(counter.clicks, 5);
    EXPECT_FLOAT_EQ(object.LocalScale().x, 0.9f);
    Input::TouchUp(1);
    Frame();
    EXPECT_EQ(counter.ups, 1);
    EXPECT_EQ(object.LocalScale().x, 1);
}

TEST_F(TouchManagerTest, WheelsWithoutAKnobKeepTheirAngle)
{
    Object& object = *World::Find("Right");
    Control("Right").SetOn(false);
    object.Destroy(Control("Right"));
    CarScript& car = Copy(Template<CarScript>("car_tinker"));
    object.Add<SteeringWheel>().car = car;
    Frame();
    Input::TouchDown(1, right);
    Frame();
    Input::TouchMove(1, right + Vector2(50, 0));
    Frame();
    Input::TouchUp(1);
    Input::SetKey(Key::Up, true);
    Frame();
    EXPECT_FLOAT_EQ(car.targetAngle(), 90);
    EXPECT_NEAR(AngleBetween(object.Up(), Right), 0, 0.1f);
    EXPECT_TRUE(car.isAccPressed());
}
