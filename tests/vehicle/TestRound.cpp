#include "TestRound.h"

#include "combat/DamagerRootNode.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "vehicle/CarScript.h"

void TestRound::RespawnCar(CarScript& car)
{
    ++respawns;
    car.CarReborn(false);
    car.NetRespawnSync({0, 0, 0}, NoTurn);
}
DESCRIBE(TestRound, Component);

void CarTest::SetUp()
{
    World::Reset();
    Physics::NewWorld();
    errors = LoggedErrors();
    Object& ground = NewObject("ground");
    ground.SetLayer(9);
    constexpr float wide = 3000;
    ground.Add<MeshCollider>().SetTriangles({{-wide, 0, -wide}, {-wide, 0, wide}, {wide, 0, wide}, {wide, 0, -wide}},
                                            {0, 1, 2, 0, 2, 3});
    round = NewObject("round").Add<TestRound>();
    RoundView::Begin(*round, *round);
}

void CarTest::TearDown()
{
    World::Reset();
    EXPECT_EQ(LoggedErrors(), errors);
}

void CarTest::Run(float seconds, float frame)
{
    for (int left = int(std::lround(seconds / frame)); left > 0; --left)
        World::RunFrame(frame);
}

void CarTest::Drive(CarScript& car, float heading, float seconds, bool gas, bool brake)
{
    car.SetTargetAngle(heading);
    car.SetAcceleration(gas, brake);
    Run(seconds);
}

CarScript& CarTest::AddCar(Vector3 at, float yaw)
{
    CarScript& car = Copy(Template<CarScript>("car_tinker"), at, Turn(yaw, Up));
    car.DirectCarParamSet(29, 8, 0.7f);
    car.GetRootNode()->SetMaxHP(100); // instead of the sum of its gears and wheels
    round->myCar = car;
    Run(0.5f);
    return car;
}
