#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/storage/Preferences.h"
#include "spare/JoystickSetting.h"
#include "TestRound.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputJoystick.h"
#include "vehicle/PlayerInputKeyboard.h"
#include "vehicle/PlayerInputReciver.h"

struct ControlsTest : CarTest
{
    void SetUp() override
    {
        CarTest::SetUp();
        Input::Reset();
        Preferences::SetInt("prefKeyControllType", 0); // the wheel, which allows manual throttle
        Preferences::SetInt("autoMoving", 0);
        car = AddCar();
        Object& controls = NewObject("controls");
        hub = controls.Add<PlayerInputReciver>();
        controls.Add<PlayerInputKeyboard>().reciver = hub;
        Run(0.1f);
    }
    void TearDown() override
    {
        Input::Reset();
        Preferences::Remove("prefKeyControllType");
        Preferences::Remove("autoMoving");
        CarTest::TearDown();
    }
    Ref<CarScript> car;
    Ref<PlayerInputReciver> hub;
};

TEST_F(ControlsTest, KeysDriveTheCar)
{
    Input::SetKey(Key::Up, true);
    Run(1);
    EXPECT_TRUE(car->isAccPressed());
    EXPECT_NEAR(car->currentRotation(), 0, 1);
    Input::SetKey(Key::Right, true);
    Run(1);
    const float turned = car->currentRotation();
    EXPECT_GT(turned, 20);
    EXPECT_LT(turned, 170);
    Input::SetKey(Key::Right, false);
    Run(1.5f);
    const float straight = car->currentRotation();
    Run(0.5f);
    EXPECT_NEAR(car->currentRotation(), straight, 2) << "it keeps its heading without input";
    Input::SetKey(Key::Up, false);
    Input::SetKey(Key::Space, true);
    Run(0.2f);
    EXPECT_TRUE(car->isBackPressed());
}

TEST_F(ControlsTest, LetterKeysWorkLikeArrowKeys)
{
    const auto does = [this](Key key)
    {
        Input::SetKey(key, true);
        Run(0.2f);
        const float way = DeltaAngle(car->currentRotation(), car->targetAngle());
        const std::tuple seen(way > 5, way < -5, car->isAccPressed(), car->isBackPressed());
        Input::SetKey(key, false);
        Run(0.5f);
        return seen;
    };
    for (const EitherKey& keys : {LeftKey, RightKey, UpKey, DownKey})
        EXPECT_EQ(does(keys.one), does(keys.other)) << int(keys.one);
    EXPECT_NE(does(Key::A), does(Key::D));
    EXPECT_NE(does(Key::W), does(Key::S));
}

TEST_F(ControlsTest, NewerOfTwoOppositeKeysSteers)
{
    for (const auto& [older, newer, side] : {std::tuple(Key::Left, Key::Right, 1.f), {Key::Right, Key::Left, -1.f}})
    {
        const auto wayToNewer = [&]
        {
            Run(0.1f);
            return side * DeltaAngle(car->currentRotation(), car->targetAngle());
        };
        Input::SetKey(older, true);
        EXPECT_LT(wayToNewer(), -5);
        Input::SetKey(newer, true);
        EXPECT_GT(wayToNewer(), 5) << "players often press it before they release the other one";
        Input::SetKey(newer, false);
        EXPECT_LT(wayToNewer(), -5) << "the older key is still held";
        Input::SetKey(older, false);
        Run(0.5f);
    }
}

TEST_F(ControlsTest, HigherPriorityInputWinsWithinAFrame)
{
    const auto both = [&](bool touchFirst)
    {
        if (touchFirst)
            hub->SetTargetAngle(90, PlayerInputReciver::INPUT_PRIORITY_TOUCH);
        hub->SetTargetAngle(200, PlayerInputReciver::INPUT_PRIORITY_KEYBOARD);
        if (!touchFirst)
            hub->SetTargetAngle(90, PlayerInputReciver::INPUT_PRIORITY_TOUCH);
    };
    for (const bool touchFirst : {true, false})
    {
        Run(1 / 60.f);
        both(touchFirst);
        EXPECT_FLOAT_EQ(hub->SteeringTarget(), 90);
    }
}

TEST_F(ControlsTest, LowerPriorityInputCannotReleaseTheBrake)
{
    hub->StartTormoz(PlayerInputReciver::INPUT_PRIORITY_GAMEPAD);
    hub->StopTormoz(PlayerInputReciver::INPUT_PRIORITY_KEYBOARD);
    Run(0.1f);
    EXPECT_TRUE(car->isBackPressed());
    EXPECT_NEAR(car->accelerationValue(), -0.5f, 0.3f) << "without throttle it brakes at full power";
    hub->StopTormoz(PlayerInputReciver::INPUT_PRIORITY_GAMEPAD);
    Run(0.1f);
    EXPECT_FALSE(car->isBackPressed());
}

TEST_F(ControlsTest, AutomaticThrottleDrives)
{
    Preferences::SetInt("autoMoving", 1);
    hub->SetAcceleration(0, PlayerInputReciver::INPUT_PRIORITY_KEYBOARD);
    Run(0.5f);
    EXPECT_TRUE(car->isAccPressed());
}

TEST_F(ControlsTest, GamepadsDriveAndTheirButtonsCanBeBound)
{
    NewObject("pad").Add<PlayerInputJoystick>().reciver = hub;
    Input::SetAxis(Axis::Horizontal, 0.9f);
    Input::SetKey(Input::PadButton(5), true);
    Run(3);
    EXPECT_TRUE(car->isAccPressed());
    EXPECT_NEAR(car->currentRotation(), 90, 4);
    Input::SetKey(Input::PadButton(4), true);
    Run(0.1f);
    EXPECT_TRUE(car->isBackPressed());
    Input::SetKey(Input::PadButton(4), false);
    Input::SetKey(Input::PadButton(5), false);
    Run(0.1f);
    EXPECT_FALSE(car->isBackPressed());

    JoystickSetting& setting = NewObject("setting").Add<JoystickSetting>();
    setting.SetKeyCode("joustickPause");
    Input::SetKey(Input::PadButton(12), true);
    Input::SetKey(Input::PadButton(9), true);
    Run(0.1f);
    EXPECT_EQ(Preferences::GetText("joustickPause"), "joystick button 9") << "the lowest of several pressed buttons";
    Preferences::Remove("joustickPause");
}

TEST_F(ControlsTest, SteeringIsRelativeToTheCar)
{
    NewObject("pad").Add<PlayerInputJoystick>().reciver = hub;
    Preferences::SetInt("prefKeyControllType", 1);
    Input::SetKey(Key::Up, true);
    const auto turned = [this](float heading, float push)
    {
        car->CarReborn(true);
        car->NetRespawnSync({0, 0.1f, 0}, Turn(heading, Up));
        car->cachedRigidBody()->SetVelocity(Vector3(0));
        Input::SetAxis(Axis::Horizontal, 0);
        Run(0.5f);
        const float before = car->currentRotation();
        Input::SetAxis(Axis::Horizontal, push);
        Run(1);
        return DeltaAngle(before, car->currentRotation());
    };
    for (const float heading : {0.f, 90.f, 180.f, 270.f})
    {
        EXPECT_LT(turned(heading, -1), -15) << heading;
        EXPECT_GT(turned(heading, 1), 15) << heading;
    }
    Input::SetKey(PadLeft, true);
    EXPECT_LT(turned(0, 0), -15) << "the d-pad steers as well: some gamepads have no stick";
    Input::SetKey(PadLeft, false);
    EXPECT_LT(turned(0, 0.6f), turned(0, 1) * 0.6f) << "small deflections steer less";
    EXPECT_NEAR(turned(0, 0.15f), 0, 1) << "a worn stick that doesn't centre exactly";
}

TEST_F(ControlsTest, CarFollowsTheDirectionOfTheStick)
{
    NewObject("pad").Add<PlayerInputJoystick>().reciver = hub;
    for (const float heading : {0.f, 20.f, 45.f, 70.f, 160.f})
    {
        Input::SetAxis(Axis::Horizontal, std::sin(heading * ToRadians));
        Input::SetAxis(Axis::Vertical, std::cos(heading * ToRadians));
        Run(0.05f);
        EXPECT_NEAR(car->targetAngle(), heading, 0.1f);
    }
}

TEST_F(ControlsTest, GamepadsWorkWithEveryControlType)
{
    NewObject("pad").Add<PlayerInputJoystick>().reciver = hub;
    Preferences::SetInt("autoMoving", 1);
    for (int scheme = 0; scheme <= 4; ++scheme)
    {
        Preferences::SetInt("prefKeyControllType", scheme);
        Input::SetAxis(Axis::Horizontal, 0);
        Run(0.1f);
        car->CarReborn(true);
        car->NetRespawnSync({0, 0.1f, 0}, NoTurn);
        car->cachedRigidBody()->SetVelocity(Vector3(0));
        hub->SetAcceleration(0, PlayerInputReciver::INPUT_PRIORITY_KEYBOARD);
        Run(0.5f);
        Input::SetAxis(Axis::Horizontal, 0.9f);
        Run(3);
        const float heading = car->currentRotation();
        Run(0.3f);
        if (scheme == 1 || scheme == 4) // arrows
            EXPECT_GT(DeltaAngle(heading, car->currentRotation()), 4) << "it turns as long as the stick is held";
        else
            EXPECT_NEAR(car->currentRotation(), 90, 8) << "the stick sets the direction, scheme " << scheme;
        for (const bool brakes : {true, false})
        {
            Input::SetKey(Input::PadButton(4), brakes);
            Run(0.1f);
            EXPECT_EQ(car->isBackPressed(), brakes) << "scheme " << scheme;
        }
    }
}

TEST_F(ControlsTest, BrakeWorksWhileTheThrottleIsSlightlyPressed)
{
    NewObject("pad").Add<PlayerInputJoystick>().reciver = hub;
    Preferences::SetInt("prefKeyControllType", 1);
    const auto pull = [this](float gas, bool brakes)
    {
        Input::SetAxis(Axis::Gas, gas * 2 - 1);
        Input::SetKey(Input::PadButton(13), gas > 0.3f);
        Input::SetKey(Input::PadButton(14), brakes);
        Run(0.1f);
        return car->accelerationValue();
    };
    const float full = pull(1, false), half = pull(0.5f, false);
    EXPECT_GT(half, full * 0.1f);
    EXPECT_LT(half, full * 0.5f);
    pull(0.04f, true);
    EXPECT_TRUE(car->isBackPressed());
}
