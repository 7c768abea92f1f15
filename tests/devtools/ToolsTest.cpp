// The development scenes, operated like a developer would.
#include "../Person.h"
#include "../profile/Player.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "combat/PowerUpsManager.h"
#include "devtools/BotTuning.h"
#include "devtools/LootGenerator.h"
#include "devtools/TestArea.h"
#include "engine/core/DataFolder.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Image.h"
#include "engine/interface/Widgets.h"
#include "engine/physics/Body.h"
#include "hud/GUIinGame2.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "older/GUIinGame.h"
#include "vehicle/CarEngine.h"
#include "vehicle/CarScript.h"

struct Tools : WithPlayer
{
    static void Open(std::string_view scene)
    {
        World::waitsForLoads = true;
        World::Load(scene);
        Frame();
    }
    static Vector2 OnPanel(const char* control) // position of a control in the test room, in pixels
    {
        return Vector2(World::Find("CameraGUI")->Get<Camera>()->ToScreen(World::Find(control)->Position()));
    }
    Person person;
};

TEST_F(Tools, TestAreaRebuildsTheCurrentCar)
{
    Open("TestArea");
    TestArea& area = *World::FindOne<TestArea>();
    person.WaitUntil("the car has appeared", [&] { return area.MyCar(); });
    const int firstModel = area.MyCar()->model;
    person.Wait(1.5f);
    EXPECT_NE(area.me().powerups->powerups[0]->TryFire(*area.MyCar()), PowerUpsManager::kUnavaible);
    person.Tap("OpenLoadout");
    person.Tap("Loadout/Rows/Car/More");
    for (int i = 0; i < 3; ++i)
        person.Tap("Rows/FireLevel/Less"); // from 0 to the highest level, 9, and down to 7
    EXPECT_EQ(person.Read("Rows/FireLevel/Title"), "Fire Weapon Lvl: 7");
    person.Tap("Loadout/Close");
    person.Wait(0.1f);
    EXPECT_NE(area.MyCar()->model, firstModel);
    EXPECT_EQ(area.me().powerups->powUpsLevels[0], 7);

    for (area.currentCarConfig.carProfile.index = 0; area.currentCarConfig.carProfile.index < 9;
         ++area.currentCarConfig.carProfile.index)
    {
        area.UpdateCar();
        person.Wait(0.1f);
        const Vector3 before = area.MyCar()->GetCurretCarParams();
        person.Tap("OpenHandling");
        person.Tap("Handling/Close");
        EXPECT_LT(Distance(area.MyCar()->GetCurretCarParams(), before), 0.001f)
            << area.currentCarConfig.carProfile.index;
    }
    person.Hold(Key::Up, 1);
    EXPECT_GT(Length(area.MyCar()->cachedRigidBody()->Velocity()), 3);
    const float mass = area.MyCar()->cachedRigidBody()->Mass();
    person.Tap("OpenWheels");
    person.Tap("Wheels/Rows/Mass/More");
    EXPECT_EQ(area.MyCar()->cachedRigidBody()->Mass(), mass) << "only applied when the window closes";
    person.Tap("Wheels/Close");
    EXPECT_EQ(area.MyCar()->cachedRigidBody()->Mass(), mass + 50);

    area.MyCar()->InstantSelfKill(DamageType::car, false);
    person.WaitUntil("the car is destroyed", [&] { return area.MyCar()->isDestroyed; });
    person.WaitUntil("the car has respawned", [&] { return !area.MyCar()->isDestroyed; });
    EXPECT_LT(Distance(area.MyCar()->Owner().Position(), area.Owner().Position()), 2);
}

TEST_F(Tools, TestRoomSupportsTouchKeysAndGamepad)
{
    Open("TestRoom");
    CarScript& car = *GameMissionController::Instance()->MyCar();
    const auto speed = [&] { return Length(car.cachedRigidBody()->Velocity()); };
    const auto put = [&](int finger, const char* control, Vector2 beside = {0, 0}) // pixels
    {
        Input::TouchDown(finger, OnPanel(control) + beside);
        person.Wait(0.1f);
    };
    const auto tap = [&](const char* control)
    {
        put(1, control);
        person.LiftFinger(1);
    };
    const Object& target = *World::Find("Stack2");
    const Vector3 stood = target.Position();
    person.Wait(2);
    person.Press(Key::Space);
    person.Wait(0.1f);
    EXPECT_LT(speed(), 0.2f) << "bullets never hit their own car";
    person.Wait(0.7f);
    EXPECT_GT(target.Position().z, stood.z + 0.1f);
    tap("Rocket"); // always disabled in this scene
    put(1, "Gas");
    person.Wait(1);
    EXPECT_GT(speed(), 3);
    put(2, "Wheel", {60, 0});
    person.Wait(1.5f);
    EXPECT_NEAR(car.currentRotation(), 90, 5) << "to the right of the screen";
    person.LiftFinger(2);
    person.LiftFinger(1);
    EXPECT_FALSE(car.engine().isPressGas);

    put(1, "Brake");
    EXPECT_TRUE(car.isBackPressed());
    person.LiftFinger(1);
    EXPECT_FALSE(car.isBackPressed()) << "otherwise the car would never drive again";

    tap("Restart");
    EXPECT_LT(Distance(car.Owner().Position(), GameMissionController::Instance()->GetRespawnForPlayer(0).Position()),
              2);
    person.Wait(0.6f); // steering is locked for 0.5 s after a restart
    const float before = car.currentRotation();
    Input::SetKey(Key::Up, true);
    person.Hold(Key::Left, 1);
    Input::SetKey(Key::Up, false);
    const float turned = DeltaAngle(before, car.currentRotation());
    EXPECT_LT(turned, -10);
    put(1, "Right");
    person.Wait(1);
    person.LiftFinger(1);
    EXPECT_GT(DeltaAngle(before, car.currentRotation()), turned + 5);

    Input::SetAxis(Axis::Gas, 0.5f);
    Input::SetAxis(Axis::Vertical, -1);
    person.Wait(2);
    EXPECT_NEAR(std::abs(DeltaAngle(car.currentRotation(), 180)), 0, 5);
    EXPECT_TRUE(car.engine().isPressGas);
    Input::SetAxis(Axis::Gas, -1);
    Input::SetAxis(Axis::Vertical, 0);
    person.Wait(0.1f);
    EXPECT_FALSE(car.engine().isPressGas) << "even if the trigger was only half pressed";

    tap("Pause");
    EXPECT_EQ(Clock::Scale(), 0);
    person.Tap("RoomPause/Words");
    EXPECT_EQ(Clock::Scale(), 1);
    for (const float scale : {0.f, 1.f}) // the same key closes it again
    {
        person.Press(Key::Escape);
        person.Wait(0.1f);
        EXPECT_EQ(Clock::Scale(), scale);
    }
    tap("Garage");
    person.WaitUntil("the round is left", [] { return !GameMissionController::Instance(); });
}

TEST_F(Tools, TestRoomPanelShowsTheRoundAndHidesItsControls)
{
    Open("TestRoom");
    GUIinGame& panel = *World::FindOne<GUIinGame>();
    person.Wait(0.2f);
    EXPECT_EQ(person.Read("Told/Frames"), "FPS 59");
    EXPECT_EQ(person.Read("Told/Laps"), "laps 1/3");
    panel.SetPlayerPosition(2, 6, "Nova");
    EXPECT_EQ(person.Read("Told/Place"), "Nova 2/6");

    panel.showWrongWay();
    person.Wait(2);
    panel.showWrongWay(); // does not extend it
    EXPECT_EQ(person.Read("Panel/WrongWay"), "Wrong Way!");
    person.Wait(1.1f);
    EXPECT_EQ(person.Read("Panel/WrongWay"), "");

    Input::TouchDown(1, OnPanel("Gas"));
    person.Wait(0.1f);
    EXPECT_TRUE(panel.GetPlayerCar()->engine().isPressGas);
    panel.SetControlsEnabled(false);
    person.Wait(0.1f);
    EXPECT_FALSE(panel.GetPlayerCar()->engine().isPressGas) << "hidden controls can't be released by a finger";
    for (const char* control : {"Wheel", "Gas", "Brake", "Rocket"})
        EXPECT_FALSE(person.Sees(Join("Panel/", control))) << control;
    EXPECT_TRUE(person.Sees("Panel/Pause"));
}

TEST_F(Tools, ProgressCanBeSavedAndLoadedByName)
{
    Player().AddGold(500 - Player().GetGold(), false);
    Open("QuickLaunch");
    const auto type = [&](const char* name) { World::FindOne<TextInput>()->SetText(name); };
    type("../rich");
    person.Tap("Progress/Save");
    person.Wait(0.1f);
    EXPECT_TRUE(Files::Read(Files::Private("richsave.txt")))
        << "the file stays in the folder, whatever name is entered";
    Player().AddGold(11, false);
    person.Wait(0.1f);
    type("rich");
    person.Tap("Progress/Load");
    person.Wait(0.5f);
    EXPECT_EQ(Player().GetGold(), 500);
    type("nobody");
    person.Tap("Progress/Load");
    person.Wait(0.5f);
    Restart();
    EXPECT_EQ(Player().GetGold(), PlayerScriptData().gold) << "an unknown name starts with a new profile";
}

TEST_F(Tools, QuickLaunchStartsARound)
{
    Open("QuickLaunch");
    person.Tap("Maps/Map"); // copies share the name; the first one is Skull Bend
    person.WaitUntil("a round has started", [] { return GameMissionController::Instance(); });
    person.WaitUntil("all cars have been added", [] { return GameMissionController::Instance()->players.size() == 6; });
    EXPECT_EQ(GameMissionController::Instance()->levelName, "Desert_Race_03");
}

TEST_F(Tools, BotTuningAppliesItsSettings)
{
    Open("BotTuning");
    person.Wait(4);
    AI_forTest& mine = *AI_forTest::instance();
    const auto bots = World::FindAll<AI_forTest>();
    for (AI_forTest* bot : bots)
        EXPECT_EQ(Length(bot->myCar->cachedRigidBody()->Velocity()) > 5, bot != &mine) << bot->data.botName;

    person.Tap("Picture/Still");
    EXPECT_FALSE(person.Sees("GameGUI_edit/Screen"));
    EXPECT_EQ(Clock::Scale(), 0);
    person.Tap("Picture/Still");
    EXPECT_TRUE(person.Sees("GameGUI_edit/Screen"));
    EXPECT_EQ(Clock::Scale(), 1);

    person.Tap("Settings/Show");
    EXPECT_EQ(person.Read("Who/Value"), "Nova");
    person.Tap("Who/More");
    const std::string before = person.Read("Fire/Value");
    person.Tap("Fire/More");
    person.Tap("Fire/Level");
    person.Tap("Apply");
    EXPECT_NE(person.Read("Fire/Value"), before);
    EXPECT_EQ(bots[1]->botPlayerIndex->powerups->powUpsLevels[0], 1);

    const auto icon = [] { return GUIinGame2::instance->abilityRocket->sprite; };
    const std::string mounted = icon();
    person.Tap("Who/Less");
    person.Tap("Fire/More");
    person.Tap("Apply");
    EXPECT_NE(icon(), mounted);

    DamagerRootNode& health = *mine.myCar->GetRootNode();
    EXPECT_EQ(health.maxHP(), 120);
    for (int i = 0; i < 3; ++i) // players without a win take only half the damage
        person.Press(Key::F);
    person.Wait(0.1f);
    EXPECT_TRUE(mine.myCar->isDestroyed);
    mine.Respawn();
    EXPECT_FALSE(mine.myCar->isDestroyed);
    const auto isHere = [&](const Ref<Object>& start)
    { return Distance(start->Position(), mine.myCar->Owner().Position()) < 0.1f; };
    EXPECT_TRUE(std::ranges::any_of(MapInfo::instance()->respawns, isHere));
}

TEST_F(Tools, GeneratedBotsAreShownSideBySide)
{
    Open("GeneratorTester");
    person.Wait(0.1f);
    const auto cars = [] { return World::FindAll<CarScript>().size(); };
    for (const char* wrong : {"0", "71", "ten", ""})
    {
        World::FindOne<TextInput>()->SetText(wrong);
        person.Tap("Run");
        EXPECT_EQ(cars(), 0u) << wrong;
    }
    World::FindOne<TextInput>()->SetText("70");
    for (int again = 0; again < 2; ++again) // the new cars replace the old ones
    {
        person.Tap("Run");
        person.Wait(0.7f);
        EXPECT_EQ(cars(), 4u);
        EXPECT_GT(person.ReadAmount("Card1/BotCard/Card/Damage/Numbers/Value"), 0);
    }
}

// Rarities that were drawn recently are less likely. Table keys with a number out of range are rejected.
TEST_F(Tools, AlternativeLootGeneratorLimitsRepetitions)
{
    std::vector<int> log{1, 1, 1};
    const std::vector<int> costs{1, 5, 20};
    LootGenerator::ApplyResults(log, costs, 1);
    EXPECT_EQ(log, (std::vector{1, 6, 1}));
    LootGenerator::ApplyResults(log, costs, 1);
    EXPECT_EQ(log, (std::vector{1, 10, 1}));

    OverrideData("tables/lootTestSettings.csv",
                 "key,value\r\nrare,20\r\nbox2,2\r\nbox2,2\r\nmaskBox2,1\nbox2000000000,1\n"
                 "typeProb0,5\nmaskBox-3,1\n");
    std::vector<std::string> errors;
    const LogSink before = SetLogSink(
        [&](LogLevel level, std::string_view line)
        {
            if (level == LogLevel::Error)
                errors.emplace_back(line);
        });
    Open("LootStatistic");
    person.Wait(0.1f);
    SetLogSink(before);
    OverrideData("tables/lootTestSettings.csv", std::nullopt);
    EXPECT_EQ(errors.size(), 3u);

    LootGenerator& generator = *LootGenerator::instance;
    ASSERT_EQ(generator.config.boxes.size(), 2u);
    const auto drawn = generator.GenerateBox(1);
    ASSERT_EQ(drawn.size(), 2u);
    for (const LootItem& item : drawn)
        EXPECT_EQ(std::pair(item.rarity(), item.itemType()), std::pair(2, 1)) << "only rare wheels are allowed";
    person.Tap("Panel/Box2");
    EXPECT_NE(person.Read("Panel/Drawn").find("rare"), std::string::npos);
    generator.SaveLootBox(1, {LootItem("wheel", 0, "common", 1, 10, 0)});
    EXPECT_TRUE(generator.IsMaxItemsCount(1, 0)) << "ten wheels are the maximum";
    EXPECT_FALSE(generator.IsMaxItemsCount(1, 1));
    EXPECT_EQ(person.Read("Wheels/Rare"), "2");
    person.Tap("Hide/Rare/Switch");
    EXPECT_EQ(person.Read("Wheels/Rare"), "0");
    EXPECT_EQ(person.Read("Wheels/Common"), "10 (1)");
}

TEST_F(Tools, EverySceneOpensAndClosesWithoutErrors)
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
