// Walls deflect cars. They neither trap them nor stop cars that drive along them.
#include "combat/DamagerRootNode.h"
#include "engine/core/Templates.h"
#include "engine/input/Input.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/storage/Preferences.h"
#include "profile/Library.h"
#include "TestRound.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputKeyboard.h"
#include "vehicle/PlayerInputReciver.h"

struct WallTest : CarTest
{
    static constexpr float Face = 9; // x of the wall, which runs along the z axis

    void SetUp() override
    {
        CarTest::SetUp();
        Input::Reset();
        Preferences::SetInt("prefKeyControllType", 1); // arrows with automatic throttle, the default for new players
        Preferences::SetInt("autoMoving", 1);
        Object& wall = NewObject("wall");
        wall.SetLayer(22);
        wall.Add<Body>().SetKinematic(true);
        constexpr float length = 11;
        for (int i = -25; i < 25; ++i)
            wall.Add<BoxCollider>().SetBox({Face + 1, 2, float(i) * length}, {2, 8, length});
    }
    void TearDown() override
    {
        Input::Reset();
        Preferences::Remove("prefKeyControllType");
        Preferences::Remove("autoMoving");
        CarTest::TearDown();
    }
    CarScript& AddCarWithGear(int model, int frontGear, Vector3 at, float yaw)
    {
        const ShopCar& entry = Library::instance().GetCar(model);
        CarScript& car = Copy(Template<CarScript>(entry.ModelName()), at, Turn(yaw, Up));
        CarCustomization worn;
        worn.usedFrontGear = frontGear;
        car.Owner().Get<CarCustomizer>()->SetCustomization(&entry, worn, 0, false);
        car.GetRootNode()->SetMaxHP(1e6f);
        round->myCar = car;
        Run(0.3f);
        return car;
    }
};

TEST_F(WallTest, SteeringAwayFreesTheCar)
{
    Object& controls = NewObject("controls");
    PlayerInputReciver& hub = controls.Add<PlayerInputReciver>();
    controls.Add<PlayerInputKeyboard>().reciver = hub;
    constexpr int tinker = 0, minivan = 4, bulwark = 6, bullbar = 0, plough = 2, drill = 5;
    constexpr float reaction = 0.3f, patience = 2; // seconds
    for (const int model : {tinker, minivan, bulwark})
        for (const int gear : {bullbar, plough, drill})
            for (const float angle : {50.f, 70.f, 80.f, 90.f})
            {
                Input::Reset();
                const Vector3 from = Vector3(Face - 2.5f, 0, 0) - Turn(angle, Up) * Vector3(0, 0, 22);
                CarScript& car = AddCarWithGear(model, gear, from, angle);
                for (int frame = 0; frame < 240 && car.Owner().Position().x < Face - 3; ++frame)
                    Run(1 / 60.f);
                Run(reaction);
                Input::SetKey(Key::Left, true);
                float time = 0;
                const auto isFree = [&car]
                { return car.Owner().Forward().x < 0.75f && Length(car.cachedRigidBody()->Velocity()) > 8; };
                for (; time < 10 && !isFree(); time += 1 / 60.f)
                    Run(1 / 60.f);
                EXPECT_LT(time, patience)
                    << "car " << model << " with front gear " << gear << ", " << angle << " degrees";
                car.Owner().Destroy();
                Run(0.1f);
            }
}

// A car that doesn't steer at all may lose much time at a wall, but a slight correction must be enough to continue.
TEST_F(WallTest, SlightSteeringSlidesAlongTheWall)
{
    PlayerInputReciver& hub = NewObject("controls").Add<PlayerInputReciver>();
    for (const int model : {0, 4, 6})
        for (const bool hasGear : {true, false})
            for (const float angle : {30.f, 45.f, 60.f})
            {
                CarScript& car = AddCarWithGear(model, 0, {Face - 4, 0, -40}, angle);
                car.frontCollider->SetOn(hasGear); // as after an impact that tore it off
                car.cachedRigidBody()->SetVelocity(car.Owner().Forward() * 15.f);
                hub.SetAcceleration(1, PlayerInputReciver::INPUT_PRIORITY_KEYBOARD);
                const auto steer = [&](int frames)
                {
                    for (; frames > 0; --frames, Run(1 / 60.f))
                        hub.SetTargetAngle(car.currentRotation() - 5, PlayerInputReciver::INPUT_PRIORITY_KEYBOARD);
                };
                steer(50);
                const float before = car.Owner().Position().z;
                steer(90);
                EXPECT_GT(car.Owner().Position().z - before, 15)
                    << "car " << model << (hasGear ? "" : " without its front gear") << ", " << angle << " degrees";
                car.Owner().Destroy();
                Run(0.1f);
            }
}

TEST_F(WallTest, WallsDoNotTurnCarsAgainstTheirSteering)
{
    Object& controls = NewObject("controls");
    controls.Add<PlayerInputKeyboard>().reciver = controls.Add<PlayerInputReciver>();
    for (const float angle : {95.f, 110.f, 120.f, 130.f}) // at these angles the wall deflects to the right
    {
        Input::Reset();
        CarScript& car = AddCarWithGear(0, 0, {Face - 4, 0, 0}, angle);
        Input::SetKey(Key::Left, true);
        Run(1.25f);
        EXPECT_LT(DeltaAngle(angle, car.currentRotation()), -60) << angle << " degrees";
        car.Owner().Destroy();
        Run(0.1f);
    }
}

TEST_F(WallTest, CarsCanTurnRoundNextToAWall)
{
    PlayerInputReciver& hub = NewObject("controls").Add<PlayerInputReciver>();
    for (const float heading : {135.f, 160.f, 180.f, -160.f, -135.f}) // the wall is on the right
    {
        CarScript& car = AddCarWithGear(0, 0, {Face - 1.5f, 0, 0}, 0);
        const auto isThere = [&] { return std::abs(DeltaAngle(car.currentRotation(), heading)) < 15; };
        float time = 0;
        for (; time < 10 && !isThere(); time += 1 / 60.f)
        {
            hub.SetAcceleration(1, PlayerInputReciver::INPUT_PRIORITY_TOUCH);
            hub.SetTargetAngle(heading, PlayerInputReciver::INPUT_PRIORITY_TOUCH);
            Run(1 / 60.f);
        }
        EXPECT_LT(time, 3) << heading << " degrees";
        car.Owner().Destroy();
        Run(0.1f);
    }
}

TEST_F(WallTest, WallJointsDoNotStopCars)
{
    constexpr float steepest = 27, most = 8; // degrees; m/s that the car may lose in one frame
    for (int i = 0; i < 120; ++i)
    {
        CarScript& car = AddCarWithGear(i % 9, i % 6, {Face - 5, 0, -150 + Dice::Float(0, 11)}, 0);
        Drive(car, 0, 1.7f);
        const float angle = Dice::Float(5, steepest);
        car.SetTargetAngle(angle);
        float last = Length(car.cachedRigidBody()->Velocity()), lost = 0;
        for (int frame = 0; frame < 300; ++frame)
        {
            Run(1 / 60.f);
            const float now = Length(car.cachedRigidBody()->Velocity());
            lost = std::max(lost, last - now);
            last = now;
        }
        EXPECT_LT(lost, most) << "car " << i % 9 << " at " << angle << " degrees";
        car.Owner().Destroy();
        Run(0.1f);
    }
}
