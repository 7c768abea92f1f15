#include "../combat/Fight.h"
#include "../Person.h"
#include "combat/BoosterManager.h"
#include "hud/UI_BoosterEnabler.h"

struct BoosterPanelTest : Fight
{
};

TEST_F(BoosterPanelTest, OwnedBoostersCanBeSelectedAndDeselected)
{
    PlayerScript::playerScript().data.AddBooster(BoosterType::reload);
    UI_BoosterEnabler& panel = *Copy(Template("BoosterPanel")).Get<UI_BoosterEnabler>();
    const auto tap = [&](int cell)
    {
        panel.items[std::size_t(cell)]->ClickIt();
        return BoosterManager::picked;
    };
    ASSERT_NE(tap(int(BoosterType::reload)), nullptr);
    EXPECT_EQ(BoosterManager::picked->boosterType, BoosterType::reload);
    EXPECT_TRUE(panel.items[int(BoosterType::reload)]->selectImg->IsSwitchedOn());
    EXPECT_EQ(tap(int(BoosterType::reload)), nullptr);
    tap(int(BoosterType::reload));
    EXPECT_EQ(tap(int(BoosterType::defence)), nullptr) << "the player has none of these";
}

TEST_F(BoosterPanelTest, BoostersEndWhenARoundIsLeftOrRestarted)
{
    PlayerScript::playerScript().data.AddBooster(BoosterType::defence);
    PlayerScript::playerScript().data.AddBooster(BoosterType::defence);
    ASSERT_TRUE(BoosterManager::BuyBooster(BoosterType::defence));
    Hit(0, 40);
    EXPECT_FLOAT_EQ(Health(0).currentHP(), 100 - 40 * 0.7f);
    round->RestartLevel();
    EXPECT_FALSE(BoosterManager::IsBoosterEnabled(BoosterType::defence));

    ASSERT_TRUE(BoosterManager::BuyBooster(BoosterType::defence));
    round->DestroyGMC();
    EXPECT_FALSE(BoosterManager::IsBoosterEnabled(BoosterType::defence));
}

TEST_F(WithRound, HoldingTheThrottleDoesNotSkipTheBoosterChoice)
{
    Player().data.AddBooster(BoosterType::reload);
    Input::SetKey(Key::Up, true); // since the loading screen
    const GameMissionController& race = Start<GameMissionController>("Desert_Race_03");
    Person person;
    person.Wait(2);
    EXPECT_TRUE(person.Sees("BoosterPanel/Cells"));
    Input::SetKey(Key::Up, false);
    person.Wait(0.1f);
    person.Press(Key::Up);
    person.Wait(0.5f);
    EXPECT_FALSE(race.isWaitForTapBriffing);
}

struct BoostersOfATruck : WithRound
{
};

TEST_F(BoostersOfATruck, OnlyUsefulBoostersAreOffered)
{
    Player().data.AddBooster(BoosterType::reload);
    Start<GameMissionController>("City_Delivery_00");
    const std::vector<Ref<UI_BoosterEnablerOne>>& cells = World::FindAll<UI_BoosterEnabler>().at(0)->items;
    for (const auto& [type, helps] : {std::pair(BoosterType::rewards, true),
                                      {BoosterType::respawn, false},
                                      {BoosterType::reload, true},
                                      {BoosterType::defence, false}})
        EXPECT_EQ(cells[std::size_t(type)]->IsRunning(), helps) << int(type);
}

TEST_F(BoostersOfATruck, DoubleClickSelectsABooster)
{
    constexpr const char* cell = "Cells/Cell2";
    Player().data.AddBooster(BoosterType::reload);
    Start<GameMissionController>("City_Delivery_00");
    Person person;
    person.DoubleTap(cell);
    EXPECT_TRUE(BoosterManager::picked);
    person.Wait(0.5f);
    person.Tap(cell);
    EXPECT_FALSE(BoosterManager::picked);
}
