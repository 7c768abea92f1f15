// How the cars feel to drive, measured with simulated players.
#include "../trials/CarTrial.h"
#include "engine/physics/Body.h"
#include "profile/Library.h"
#include "TestRound.h"
#include "vehicle/CarScript.h"

TEST(Feel, NewcomersCompleteLapsAndPracticeHelps)
{
    constexpr int tinker = 0;
    const CarTrial newcomer = CarTrial::Drive(tinker, 0, CarTrial::Who::Newcomer, 2);
    ASSERT_EQ(newcomer.laps.size(), 2u);
    EXPECT_LE(newcomer.wallHits, 3);
    const CarTrial practised = CarTrial::Drive(tinker, 0, CarTrial::Who::PractisedOnNitro, 2);
    EXPECT_LT(practised.Best(), newcomer.Best() * 0.9f);
    EXPECT_EQ(practised.wallHits, 0);
}

TEST(Feel, EveryCarHasADistinctLapTime)
{
    std::vector<float> laps;
    for (std::size_t car = 0; car < Library::instance().shop_Cars.size(); ++car)
        laps.push_back(CarTrial::Drive(int(car), 0, CarTrial::Who::Practised, 1).Best());
    std::ranges::sort(laps);
    for (std::size_t i = 1; i < laps.size(); ++i)
        EXPECT_GT(laps[i] - laps[i - 1], 0.02f) << "two cars drive almost the same lap time, " << laps[i] << " s";
    EXPECT_LT(laps.back(), laps.front() * 1.12f) << "the slowest car still has a chance";
}

struct DriftTest : CarTest
{
};

TEST_F(DriftTest, IsVisibleAndCostsLittleTime)
{
    struct
    {
        float slide = 0, way = 0;
    } turns[2]; // without and with a drift
    for (const bool drift : {false, true})
    {
        CarScript& car = AddCar();
        Drive(car, 0, 5);
        const Vector3 from = car.Owner().Position();
        if (drift)
            Drive(car, 0, 0.08f, true, true);
        car.SetTargetAngle(90);
        car.SetAcceleration(true, false);
        for (int frame = 0; frame < 240; ++frame)
        {
            Run(1 / 60.f);
            turns[drift].slide =
                std::max(turns[drift].slide, AngleBetween(car.cachedRigidBody()->Velocity(), car.Owner().Forward()));
        }
        turns[drift].way = car.Owner().Position().x - from.x;
        car.Owner().Destroy();
        Run(0.1f);
    }
    EXPECT_GT(turns[1].slide, turns[0].slide + 7) << "degrees";
    EXPECT_GT(turns[1].way, turns[0].way * 0.97f) << "metres in 4 s";
}
