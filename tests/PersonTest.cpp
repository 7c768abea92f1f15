// Tests the simulated player itself.
#include "Person.h"

#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "vehicle/CarScript.h"
#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

class HeldKey : public Component // measures how long the left key is held
{
public:
    static inline float seconds;

private:
    void OnFrame() override { seconds += Input::IsHeld(Key::Left) ? Clock::FrameTime() : 0; }
};
DESCRIBE(HeldKey, Component);

struct PersonTest : testing::Test
{
    void SetUp() override
    {
        OverrideData("scenes/Test.txt", R"(
/Menu Canvas
  /Play =ButtonPrimary at=100,100 size=300,104 Text text=Play Button tap=[Lobby:SetActive(true) Menu/Play:SetActive(false)]
  /Lobby active=false at=100,400 size=600,200
    /Title Text text="Skull Bend"
  /Car HeldKey
)");
        World::Load("Test");
    }
    void TearDown() override
    {
        OverrideData("scenes/Test.txt", std::nullopt);
        World::Reset();
    }
    Person person;
};

TEST_F(PersonTest, TapsWaitsReadsAndSteers)
{
    person.WaitFor("Play");
    EXPECT_FALSE(person.Sees("Lobby"));
    person.Tap("Menu/Play");
    EXPECT_EQ(person.Read("Lobby"), "Skull Bend");
    person.WaitUntilGone("Play");
    HeldKey::seconds = 0;
    person.Hold(Key::Left, 0.5f);
    person.Wait(1);
    EXPECT_NEAR(HeldKey::seconds, 0.5f, 0.001f);
}

TEST_F(PersonTest, ListsTheScreenWhenWaitingFails)
{
    static Person hasty;
    hasty.patience = 0.2f;
    EXPECT_FATAL_FAILURE(hasty.Tap("Lobby"), "Menu/Play: Play");
}

TEST_F(PersonTest, DrivesACar)
{
    World::waitsForLoads = true;
    World::Load("TestTrack");
    person.Wait(1);
    const CarScript* car = World::FindOne<CarScript>();
    ASSERT_TRUE(car);
    const Vector3 start = car->Owner().Position();
    const float heading = car->Owner().Yaw();
    person.Hold(Key::Up, 1.5f);
    EXPECT_GT(Dot(car->Owner().Position() - start, FromEuler(0, heading, 0) * Forward), 10);

    Input::SetKey(Key::Up, true);
    person.Hold(Key::Right, 0.4f);
    Input::SetKey(Key::Up, false);
    EXPECT_GT(DeltaAngle(heading, car->Owner().Yaw()), 10);
}
