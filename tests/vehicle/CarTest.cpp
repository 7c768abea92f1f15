#include "app/Constants.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "profile/StatSystem.h"
#include "spare/AirControll.h"
#include "spare/AntiRollBar.h"
#include "TestRound.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarEngine.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

static float Speed(const CarScript& car)
{
    return Length(car.cachedRigidBody()->Velocity());
}

TEST_F(CarTest, StandsStillOnItsFourWheels)
{
    CarScript& car = AddCar();
    Run(5);
    EXPECT_NEAR(Distance(car.Owner().Position(), {0, 0.036f, 0}), 0, 0.01f);
    EXPECT_TRUE(car.IsAllWheelGround());
    for (const Ref<WheelPower>& wheel : car.Wheels)
        EXPECT_NEAR(wheel->visualModel->Position().y, 0.36f, 0.02f) << "the visible wheel touches the ground";
}

TEST_F(CarTest, TurnsTheShorterWayUpToItsLimit)
{
    const struct
    {
        float to, from, most, turn;
    } cases[] = {{350, 10, 45, -20}, {10, 350, 45, 20}, {90, 0, 45, 45}, {0, 100, 45, -45}, {30, 30, 45, 0}};
    for (const auto& [to, from, most, turn] : cases)
        EXPECT_NEAR(CarScript::CalculateNeedRotation(to, from, most), turn, 0.001f) << from << " to " << to;
}

TEST_F(CarTest, AcceleratesTurnsAndBrakes)
{
    CarScript& car = AddCar();
    Drive(car, 0, 1);
    EXPECT_NEAR(Speed(car) / 29, 0.5f, 0.12f) << "after a second";
    Drive(car, 0, 5);
    EXPECT_NEAR(Speed(car) / 29, 0.92f, 0.06f);
    Drive(car, 90, 1.3f);
    EXPECT_NEAR(car.currentRotation(), 90, 12);
    Drive(car, 90, 1.2f, true, true);
    EXPECT_LT(Speed(car), 12) << "it brakes";
    Drive(car, 90, 3, true, true);
    EXPECT_TRUE(car.isBackRiding()) << "and then reverses";
    EXPECT_NEAR(car.MaxSpeed(), 29 * 0.9f, 0.01f);
    EXPECT_NEAR(car.Owner().Position().y, 0.036f, 0.05f);
}

TEST_F(CarTest, TappingTheBrakeStartsADrift)
{
    CarScript& car = AddCar();
    Drive(car, 0, 3);
    Drive(car, 0, 0.3f, true, true);
    Drive(car, 0, 0.1f);
    EXPECT_FALSE(car.isDrift()) << "a longer press only brakes";
    Drive(car, 60, 0.1f, true, true);
    Drive(car, 60, 0.2f);
    EXPECT_TRUE(car.isDrift());
    Drive(car, 60, 3);
    EXPECT_FALSE(car.isDrift()) << "driving straight ends the drift";
}

TEST_F(CarTest, OnlyRearWheelsSteerAndDriveWhileBraking)
{
    CarScript& car = AddCar();
    Drive(car, 0, 3);
    Drive(car, 30, 0.5f, true, true);
    ASSERT_FALSE(car.isBackRiding());
    EXPECT_NEAR(car.Wheels[0]->Owner().LocalRotation().y, 0, 1e-4f);
    EXPECT_GT(std::abs(car.Wheels[2]->Owner().LocalRotation().y), 0.01f);
}

TEST_F(CarTest, AntiRollBarsReduceLeaning)
{
    const auto lean = [this](bool hasBars) // returns the maximum angle in a sharp bend, in degrees
    {
        CarScript& car = AddCar({hasBars ? 100.f : 0, 0, 0});
        for (std::size_t axle = 0; hasBars && axle < 4; axle += 2)
        {
            AntiRollBar& bar = car.Owner().Add<AntiRollBar>();
            bar.left = car.Wheels[axle], bar.right = car.Wheels[axle + 1];
        }
        Drive(car, 0, 3);
        float most = 0;
        for (int i = 0; i < 30; ++i)
        {
            Drive(car, 90, 0.03f);
            most = std::max(most, std::abs(90 - AngleBetween(car.Owner().Right(), Up)));
        }
        return most;
    };
    const float free = lean(false), held = lean(true);
    EXPECT_GT(free, 1);
    EXPECT_LT(held, free * 0.8f);
}

TEST_F(CarTest, AirControlReducesSpinning)
{
    const auto spinAfterASecond = [this](bool isSteadied)
    {
        CarScript& car = AddCar({isSteadied ? 100.f : 0, 0, 0});
        AirControll& aid = car.Owner().Add<AirControll>();
        aid.airControllSystem = isSteadied;
        Input::SetKey(Key::J, true);
        Run(0.1f);
        Input::SetKey(Key::J, false);
        EXPECT_GT(car.cachedRigidBody()->Velocity().y, 4) << "thrown into the air";
        car.Owner().SetPosition({0, 60, 0});
        car.cachedRigidBody()->SetAngularVelocity({0, 3, 0});
        Run(1);
        return Length(car.cachedRigidBody()->AngularVelocity());
    };
    const float free = spinAfterASecond(false);
    EXPECT_LT(spinAfterASecond(true), free * 0.6f);
}

TEST_F(CarTest, AlternativeDriftFrictionDependsOnTheDirection)
{
    CarScript& car = AddCar();
    const WheelPower &front = *car.Wheels[0], &rear = *car.Wheels[2];
    const auto grip = [&](const WheelPower& wheel, Vector3 velocity)
    {
        car.cachedRigidBody()->SetVelocity(velocity);
        return Length(wheel.GetU4DriftFriction(Right));
    };
    EXPECT_NEAR(grip(front, Forward * 10.f), 500, 1);
    EXPECT_NEAR(grip(front, Right * 10.f), 0, 1) << "the car isn't drifting";
    car.SetDrift(true);
    EXPECT_NEAR(grip(front, Right * 14.5f), 450, 1) << "half of its top speed";
    EXPECT_NEAR(grip(rear, Right * 14.5f), 350, 1);
    car.Owner().SetPosition({0, 5, 0});
    Run(0.1f);
    EXPECT_EQ(grip(front, Forward * 10.f), 0) << "no grip in the air";
}

TEST_F(CarTest, CameraRisesInNarrowWindowsWithoutMoreFog)
{
    CameraCar& camera = NewObject("camera").Add<CameraCar>();
    const Camera& eye = camera.Owner().Add<Camera>();
    camera.target = AddCar();
    Run(2);
    const float height = camera.Owner().Position().y;
    const int width = std::exchange(Screen::width, Screen::height);
    Run(2);
    Screen::width = width;
    EXPECT_GT(camera.Owner().Position().y, height * 1.1f);
    EXPECT_NEAR(eye.fogScale, camera.Owner().Position().y / height, 0.02f);
}

TEST_F(CarTest, CameraRisesAndAveragesItsRecentPositions)
{
    CameraCar& camera = NewObject("camera").Add<CameraCar>();
    Run(0.1f);
    camera.StartAnimation();
    camera.StartAnimation(); // has no effect
    EXPECT_NEAR(camera.wMin, 13, 0.1f);
    Run(2.5f);
    EXPECT_EQ(camera.wMin, 10);

    camera.Owner().SetPosition({1, 2, 3});
    EXPECT_EQ(camera.GetPointFromHistory(), Vector3(1, 2, 3)) << "no points yet";
    for (int i = 0; i < 12; ++i)
        camera.PushPoint({float(i), 0, 0});
    EXPECT_EQ(camera.GetPointFromHistory(), Vector3(6.5f, 0, 0)) << "only the last ten points are kept";
}

TEST_F(CarTest, WaitsUntilTheRoundAllowsDriving)
{
    CarScript& car = AddCar();
    round->drive = false;
    Drive(car, 0, 1);
    EXPECT_LT(Speed(car), 0.1f);
    EXPECT_FALSE(car.isAccPressed());
}

TEST_F(CarTest, DestroyedCarsLoseTheirWheelsAndRespawn)
{
    CarScript& car = AddCar({30, 0, 0});
    int deaths = 0, returns = 0;
    car.onDeath.AddFree([&](CarScript&) { ++deaths; });
    car.onRespawn.AddFree([&](CarScript&) { ++returns; });
    Drive(car, 0, 2);
    car.SetAcceleration(false, false);
    car.DestroyCar(3, false);
    car.DestroyCar(3, false);
    Run(0.5f);
    EXPECT_TRUE(car.isDestroyed);
    EXPECT_EQ(deaths, 1);
    EXPECT_EQ(car.Wheels[0]->visualModel->Parent(), nullptr);
    EXPECT_GT(Distance(car.Wheels[0]->visualModel->Position(), car.Owner().Position()), 1);
    const auto way = []
    { return StatSystem::GetFloat(StatisticKeys::WayLength) + StatSystem::GetFloat(StatisticKeys::JumpDistance); };
    const float before = way();
    Run(3);
    EXPECT_LT(way(), before + 50) << "counts the slide after the crash, but not the move to the spawn point";
    EXPECT_FALSE(car.isDestroyed);
    EXPECT_EQ(returns, 1);
    EXPECT_EQ(round->respawns, 1);
    EXPECT_NEAR(Distance(car.Owner().Position(), {0, 0.036f, 0}), 0, 0.05f)
        << "it isn't thrown away from the spawn point";
    EXPECT_TRUE(car.IsAllWheelGround());
    EXPECT_NEAR(car.cachedRigidBody()->Mass(), 2000, 1e-3f);
    Drive(car, 0, 1);
    EXPECT_GT(Speed(car), 10);
}

TEST_F(CarTest, CarsCanBeDestroyedAgainAfterAnInstantRespawn)
{
    CarScript& car = AddCar();
    round->waitsAfterDeath = false;
    for (int death = 1; death <= 3; ++death)
    {
        car.DestroyCar(3, false);
        EXPECT_EQ(round->respawns, death);
        EXPECT_FALSE(car.isDestroyed);
        Run(0.1f);
    }
}

TEST_F(CarTest, EarlyRespawnsDoNotShortenTheNextWait)
{
    CarScript& car = AddCar();
    car.DestroyCar(3, false);
    Run(1);
    round->RespawnCar(car);
    Run(1);
    car.DestroyCar(3, false);
    Run(2);
    EXPECT_TRUE(car.isDestroyed) << "the timer of the first death would have ended a second ago";
    Run(1.1f);
    EXPECT_FALSE(car.isDestroyed);
}

TEST_F(CarTest, RespawnsAfterFallingFlippingOrSinking)
{
    CarScript& car = AddCar();
    car.Owner().SetPosition({0, -20, 0});
    Run(0.1f);
    EXPECT_TRUE(car.isDestroyed && car.isDeepDeath) << "below the level";
    Run(4);
    ASSERT_FALSE(car.isDestroyed);

    round->respawns = 0;
    car.Owner().SetPose({10, 1.5f, 0}, FromEuler(0, 0, 180));
    Run(1);
    EXPECT_EQ(round->respawns, 0) << "it may still roll back";
    Run(4);
    EXPECT_LT(Length(Flat(car.Owner().Position())), 12);
    EXPECT_TRUE(car.IsAllWheelGround()) << "cars don't stay on their roof";

    car.DestroyWaterCar(1.5f);
    Run(1);
    EXPECT_FALSE(car.isDestroyed);
    EXPECT_TRUE(car.isOnWaterDeathNow());
    Run(1);
    EXPECT_TRUE(car.isDestroyed);
    Run(3.5f);
    EXPECT_NEAR(car.cachedRigidBody()->drag, 0.1f, 1e-5f) << "out of the water";
}

TEST_F(CarTest, RespawnsWhenStuckOnItsSide)
{
    CarScript& car = AddCar();
    for (const float x : {18.75f, 21.25f})
    {
        Object& rock = NewObject("rock");
        rock.SetLayer(Constants::LayerWalls);
        rock.Add<BoxCollider>().SetBox({x, 1, 0}, {1, 2, 8});
    }
    car.Owner().SetPose({20.5f, 1.1f, 0}, FromEuler(0, 0, 80));
    Run(2);
    EXPECT_LT(car.Owner().Up().y, 0.4f);
    EXPECT_TRUE(car.isWheelHit());
    Run(2);
    EXPECT_EQ(round->respawns, 1);
}

TEST_F(CarTest, ExplosionsHaveALimitedSpeed)
{
    CarScript& car = AddCar();
    car.ExplosionPush({0, 50, 0}, {0, 1, 0});
    EXPECT_NEAR(Speed(car), 30, 1e-3f);
}

TEST_F(CarTest, SlidesAlongWallsWithoutSticking)
{
    Object& walls = NewObject("walls");
    walls.SetLayer(22);
    walls.Add<Body>().SetKinematic(true);
    for (int i = 0; i < 30; ++i)
        walls.Add<BoxCollider>().SetBox({5, 1, float(i) * 10}, {1, 3, 10});
    for (int i = 0; i < 8; ++i)
    {
        CarScript& car = AddCar({float(i) * 0.1f, 0, 0});
        Drive(car, 0, 2);
        float last = Speed(car), worst = 0;
        car.SetTargetAngle(10);
        for (int frame = 0; frame < 240; ++frame)
        {
            Run(1 / 60.f);
            worst = std::max(worst, last - Speed(car));
            last = Speed(car);
        }
        EXPECT_LT(worst, 6) << i;
        EXPECT_GT(last, 15) << i;
        car.Owner().Destroy();
    }
}
