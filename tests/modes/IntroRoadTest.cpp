#include "ai/AI_Tutorial.h"
#include "engine/physics/Body.h"
#include "modes/EndlessModeGameController.h"
#include "Rounds.h"
#include "vehicle/CarScript.h"

struct IntroRoadTest : WithRound
{
    void SetUp() override
    {
        WithRound::SetUp();
        round = Start<EndlessModeGameController>("endlessTutorial");
        car = round->MyCar();
        start = car->Owner().Position();
        RunUntil([&] { return round->IsPlay(); }, 10);
        ASSERT_TRUE(round->IsPlay()) << "starts without a tap";
    }
    float Gap() const // distance to the bot that accompanies the player
    {
        return Distance(round->players.at(1)->currentCar->Owner().Position(), car->Owner().Position());
    }
    Ref<EndlessModeGameController> round;
    Ref<CarScript> car;
    Vector3 start{0};
};

TEST_F(IntroRoadTest, AutopilotDrivesUntilTheStart)
{
    EXPECT_GT(Distance(car->Owner().Position(), start), 10);
    EXPECT_FALSE(car->isDestroyed);
    Run(0.1f);
    EXPECT_FALSE(car->myAi);
}

TEST_F(IntroRoadTest, AccompanyingBotWaitsForAStoppedPlayer)
{
    car->cachedRigidBody()->SetVelocity(Vector3(0));
    car->cachedRigidBody()->SetKinematic(true);
    Run(6);
    EXPECT_LT(Gap(), 60);
    EXPECT_LT(Length(round->players.at(1)->currentCar->cachedRigidBody()->Velocity()), 1);
}

TEST_F(IntroRoadTest, CanBeDrivenToTheEnd)
{
    GameMissionController::PlayerReciveAI();
    const float time =
        RunUntil([&] { return !round || round->gameState == GameMissionController::GameState::EndGame; }, 150);
    EXPECT_LT(time, 150);
    EXPECT_EQ(round->GetMyFinishPosition(), 0);
}
