#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "engine/physics/Joint.h"
#include "TestRound.h"
#include "vehicle/CarScript.h"

struct TrailerTest : CarTest
{
};

TEST_F(TrailerTest, FollowsTheTruckThroughBends)
{
    CarScript& truck = Copy(Template<CarScript>("truck_0"));
    truck.DirectCarParamSet(20, 8, 0.9f);
    Object& trailer = *truck.Owner().Find("trailer");
    Run(1);
    const auto gap = [&] { return Distance(trailer.ToWorld({0, 0.8f, 0}), truck.Owner().ToWorld({0, 0.8f, -1.4f})); };
    float widest = 0, swing = 0, tilt = 1;
    for (int second = 0; second < 30; ++second)
    {
        const float heading = second < 8 ? 0 : second < 20 ? float(second - 8) * 45 : 200;
        Drive(truck, heading, 1);
        widest = std::max(widest, gap());
        swing = std::max(swing, std::abs(DeltaAngle(truck.currentRotation(), trailer.Yaw())));
        tilt = std::min(tilt, trailer.Up().y);
    }
    EXPECT_LT(widest, 0.1f) << "gap at the joint, in metres";
    EXPECT_GT(tilt, 0.9f) << "it stays upright";
    EXPECT_LT(swing, 85);
    EXPECT_LT(std::abs(DeltaAngle(truck.currentRotation(), trailer.Yaw())), 10) << "it straightens behind the truck";
    EXPECT_GT(Length(truck.cachedRigidBody()->Velocity()), 12);
}

// Players who reverse for the first time can't steer a trailer.
TEST_F(TrailerTest, DoesNotJackknifeInReverse)
{
    CarScript& truck = Copy(Template<CarScript>("truck_0"));
    truck.DirectCarParamSet(26, 8, 0.3f);
    const Object& trailer = *truck.Owner().Find("trailer");
    Drive(truck, 0, 2);
    float fold = 0;
    for (int step = 0; step < 16; ++step)
    {
        Drive(truck, 0, 0.25f, true, true);
        fold = std::max(fold, std::abs(DeltaAngle(truck.currentRotation(), trailer.Yaw())));
    }
    EXPECT_LT(Dot(truck.cachedRigidBody()->Velocity(), truck.Owner().Forward()), -1) << "it does reverse";
    EXPECT_LT(fold, 40);
}
