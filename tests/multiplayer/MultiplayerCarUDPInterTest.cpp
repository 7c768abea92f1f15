// Tests how the copy of a remote car follows the states from its client, without a network.
#include "multiplayer/MultiplayerCarUDPInter.h"
#include "../combat/Fight.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "framework/core/TimeInfo.h"
#include "framework/EngineLoop.h"

struct MultiplayerCarUDPInterTest : Fight
{
    void SetUp() override
    {
        Vek::TimeInfo::SetRealClock([] { return std::int64_t(Clock::UnscaledNow() * 1e6) + stood; });
        Fight::SetUp();
        copy = Car(1).Owner().Add<MultiplayerCarUDPInter>();
        copy->InitNetwork(8, MultiplayerAgentCar::NetState::Slave);
    }
    void TearDown() override
    {
        Fight::TearDown();
        Vek::TimeInfo::SetRealClock(nullptr);
    }
    static double Now() { return Vek::SharedTime(); } // ms
    static inline std::int64_t stood = 0;             // µs during which the game was frozen
    Ref<MultiplayerCarUDPInter> copy;
};

// On a lossy connection each state arrives 0.2 s late, and some are lost.
TEST_F(MultiplayerCarUDPInterTest, CopiesMatchTheRemoteCarWithoutJitter)
{
    constexpr float speed = 15; // m/s
    constexpr double late = 200, between = 1000 / 30.;
    struct Case
    {
        const char* what;
        float turning; // rad/s
        float off;     // largest distance, in metres
        float jerk;    // m/s in a step
    };
    for (const Case& one : {Case{"straight", 0, 0.6f, 1}, Case{"in a bend", 0.8f, 0.8f, 1.5f}})
    {
        const double began = Now();
        const Vector3 start = Car(1).Owner().Position();
        const auto way = [&](double time)
        {
            const float t = float(time - began) / 1000, yaw = one.turning * t;
            FrameData state{.Time = time, .pos = start + Forward * (speed * t), .velo = Forward * speed};
            if (one.turning != 0)
                state.pos = start + Vector3(1 - std::cos(yaw), 0, std::sin(yaw)) * (speed / one.turning);
            state.rot = Turn(yaw * ToDegrees, Up);
            state.velo = state.rot * state.velo;
            state.avelo = Up * one.turning;
            state.TargetSteeringAngle = yaw * ToDegrees;
            return state;
        };
        int number = 0;
        float worst = 0, jerk = 0;
        Vector3 had(0);
        while (Now() < began + 2500)
        {
            for (; began + number * between + late <= Now(); ++number)
                if (number % 20 != 7)
                    copy->SetNetworkSyncData(way(began + number * between));
            World::RunFrame(0.02f);
            const Vector3 velocity = Car(1).cachedRigidBody()->Velocity();
            if (Now() > began + 1000)
            {
                worst = std::max(worst, Distance(Flat(way(Now()).pos), Flat(Car(1).Owner().Position())));
                jerk = std::max(jerk, Distance(Flat(velocity), Flat(had)));
            }
            had = velocity;
        }
        EXPECT_LT(worst, one.off) << one.what;
        EXPECT_LT(jerk, one.jerk) << one.what;
    }
}

// Both clients see the obstacle that stops the car. Older states must not push the copy through it.
TEST_F(MultiplayerCarUDPInterTest, CollisionsAreNotUndoneByOlderStates)
{
    constexpr double late = 200, between = 1000 / 30., knock = 1500;
    constexpr float speed = 15, back = 4; // m/s
    const double began = Now();
    const Vector3 start = Car(1).Owner().Position();
    const auto way = [&](double time)
    {
        const bool isBefore = time < began + knock;
        const float t = float(time - began - knock) / 1000, velocity = isBefore ? speed : -back;
        return FrameData{.Time = time,
                         .pos = start + Forward * (speed * float(knock) / 1000 + velocity * t),
                         .velo = Forward * velocity};
    };
    bool isKnocked = false;
    float fastest = -back, worst = 0;
    for (int number = 0; Now() < began + knock + 500;)
    {
        for (; began + number * between + late <= Now(); ++number)
            copy->SetNetworkSyncData(way(began + number * between));
        if (!isKnocked && Now() >= began + knock)
        {
            Car(1).cachedRigidBody()->SetVelocity(Forward * -back);
            isKnocked = true;
        }
        World::RunFrame(0.02f);
        if (!isKnocked)
            continue;
        fastest = std::max(fastest, Car(1).cachedRigidBody()->Velocity().z);
        worst = std::max(worst, Distance(Flat(way(Now()).pos), Flat(Car(1).Owner().Position())));
    }
    EXPECT_LT(fastest, 1);
    EXPECT_LT(worst, 1);
}

// After the game has been frozen for some seconds, the next state is far ahead of the copy.
TEST_F(MultiplayerCarUDPInterTest, CopiesCatchUpAfterAFreeze)
{
    constexpr float speed = 15; // m/s
    const double began = Now();
    const Vector3 start = Car(1).Owner().Position();
    const auto tell = [&](double time)
    {
        const Vector3 place = start + Forward * (speed * float(time - began) / 1000);
        copy->SetNetworkSyncData({.Time = time, .pos = place, .velo = Forward * speed});
        return place;
    };
    for (int frame = 0; frame < 25; ++frame)
        tell(Now()), World::RunFrame(0.02f);
    stood += 3'000'000;
    World::RunFrame(3);
    tell(Now());
    World::RunFrame(0.02f);
    EXPECT_LT(Distance(Flat(tell(Now())), Flat(Car(1).Owner().Position())), 1);
}
