// The scenes for those who build the game, used as they use them.
#include "../Person.h"
#include "../profile/Player.h"
#include "combat/Damage.h"
#include "combat/PowerUpsManager.h"
#include "devtools/TestArea.h"
#include "engine/core/Files.h"
#include "engine/physics/Body.h"
#include "vehicle/CarScript.h"

struct Tools : WithPlayer
{
    static void Open(std::string_view scene)
    {
        World::waitsForLoads = true;
        World::Load(scene);
        Frame();
    }
    Person person;
};

TEST_F(Tools, TheTestAreaRebuildsTheCarThatDrives)
{
    Open("TestArea");
    TestArea& area = *World::FindOne<TestArea>();
    person.WaitUntil("there is a car", [&] { return area.MyCar(); });
    const int firstModel = area.MyCar()->model;
    person.Tap("OpenLoadout");
    person.Tap("Loadout/Rows/Car/More");
    for (int i = 0; i < 3; ++i)
        person.Tap("Rows/FireLevel/Less"); // round past the end
    EXPECT_EQ(person.Read("Rows/FireLevel/Title"), "Fire Weapon Lvl: 7");
    person.Tap("Loadout/Close");
    person.Wait(0.1f);
    EXPECT_NE(area.MyCar()->model, firstModel);
    EXPECT_EQ(area.me().powerups->powUpsLevels[0], 7);

    person.Tap("OpenHandling");
    person.Tap("Handling/Close");
    person.Hold(Key::Up, 1);
    EXPECT_GT(Length(area.MyCar()->cachedRigidBody()->Velocity()), 3);

    area.MyCar()->InstantSelfKill(DamageType::car, false);
    person.WaitUntil("it is dead", [&] { return area.MyCar()->isDestroyed; });
    person.WaitUntil("it is back", [&] { return !area.MyCar()->isDestroyed; });
    EXPECT_LT(Distance(area.MyCar()->Owner().Position(), area.Owner().Position()), 2);
}

TEST_F(Tools, EverySceneOpensShowsSomethingAndCloses)
{
    for (const std::string& file : ListData("scenes", ".txt"))
    {
        const std::string scene = file.substr(7, file.size() - 11);
        SCOPED_TRACE(scene);
        const int errors = LoggedErrors();
        Open(scene);
        person.Wait(0.5f);
        EXPECT_TRUE(World::ObjectCount() > 0 || scene == "drOMvex_test_empty");
        EXPECT_EQ(LoggedErrors(), errors);
        World::Reset();
    }
}
