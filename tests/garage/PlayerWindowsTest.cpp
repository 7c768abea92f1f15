// Windows about the player: leagues, profile, challenges and settings.
#include "ai/AI_Deathmatch.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/ProfileStatistic.h"
#include "engine/core/Templates.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "flow/UI_ChallengePanel.h"
#include "Garage.h"
#include "garage/UI_Profile.h"
#include "modes/GameMissionController.h"
#include "ui/ScrollHelpers.h"

using namespace BoxholdUI;

TEST_F(GarageTest, LeaguesShowTheirContentsAndThePlayersProgress)
{
    Player().cariera.SetTrophys({340, 340, 0, 0});
    Enter();
    person.Tap("Counters/Trophies");
    person.Wait(1);
    Look("l1-leagues");
    EXPECT_EQ(person.Read("Mine/Now"), "340");
    EXPECT_EQ(person.Read("Mine/Begin"), "300");
    EXPECT_EQ(person.Read("Mine/Need"), "700");
    EXPECT_TRUE(person.Sees("Head/Here"));
    person.Press(Key::Enter);
    person.Wait(0.5f);
    Look("l2-item");
    EXPECT_TRUE(person.Sees("ItemWindow/Box/Close"));
    person.Press(Key::Escape);
    person.WaitUntilGone("ItemWindow/Box/Close");
    Player().cariera.SetTrophys({9000, 9000, 0, 0});
    PlayerScriptCariera::onTrophysChange();
    person.Press(Key::Escape);
    person.WaitFor("BotMenuWindow/Play");
    person.Tap("Counters/Trophies");
    person.Wait(1);
    Look("l3-highest");
    EXPECT_EQ(person.Read("Mine/Need"), "3 500");
    person.Tap("BackWindow/Boxhold");
    person.WaitFor("BotMenuWindow/Play");
}

TEST_F(GarageTest, ProfileCanBeRenamedSavedAndRestored)
{
    ProfileStatistic::AddStatisticForKey("ID_race_results_Kills", 128);
    ProfileStatistic::AddStatisticForKey("ID_KeyXP", 8460);
    ProfileStatistic::SetLoadString(
        "ID_race_results_Kills~5#ID_race_results_Deaths~74#ID_sh2_tbWins#a~1#ID_KeyXP~x##b~2~3");
    Player().cariera.SetTrophys({340, 340, 0, 0});
    Player().AddRate(700);
    Enter();
    person.Tap("LevelUp/Panel/OK");
    const int points = Player().GetRate() - Constants::StartOfLevel(PlayerScript::playerLevel());
    EXPECT_TRUE(person.Read("Plate/Points").starts_with(Join("<b>", points, "</b>")));
    person.Tap("Player/Plate");
    person.Wait(1.5f);
    Look("p1-profile");
    const char* values[] = {"128", "74", "9 160", "0", "0", "0", "0", "0"};
    for (int i = 0; i < 8; ++i)
        EXPECT_EQ(World::FindAll<UI_StatisticLine>().at(std::size_t(i))->Owner().Find("Value")->Get<Text>()->GetText(),
                  values[i]);

    person.Tap("Called/Rename");
    person.Tap("Confirm/Panel/Answers/Yes");
    World::Find("ModalWindows")->Find("Rename/Panel/Space/Name")->Get<TextInput>()->SetText(" Wanderfalke Neun");
    person.Wait(0.5f);
    Look("p2-rename");
    person.Tap("Rename/Panel/Answers/Yes");
    EXPECT_EQ(person.Read("Called/PlayerName"), "Wanderfalke Neun");

    person.Tap("Copy/Save");
    person.Wait(0.5f);
    Look("p3-save");
    person.Tap("Confirm/Panel/Answers/Yes");
    person.Wait(0.7f);
    Look("p4-saved");
    person.Tap("Message/Panel/Answers/Yes");
    Player().SetNewName("Somebody");
    Player().AddGold(5000, false);
    Catalogue().GetFrontGear(3).AddCards(1);
    person.Tap("Copy/Load");
    person.Tap("Confirm/Panel/Answers/Yes");
    person.WaitFor("BotMenuWindow/Play");
    EXPECT_EQ(Player().data.name, "Wanderfalke Neun");
    EXPECT_LT(Player().GetGold(), 5000);
    EXPECT_FALSE(person.Sees("Menu/Gears/Badge")) << "the new gear isn't part of the restored save";
    EXPECT_TRUE(MissionManager::instance().timeEventDay) << "the next round has to count for it";
    person.Wait(1);
    Look("p5-loaded");

    person.Tap("Player/Plate");
    person.Tap("Tabs/SettingsTab");
    person.Wait(1);
    Look("p6-settings");
    person.Tap("Tabs/ProfileTab");
    person.Tap("Me/League");
    person.Wait(1);
    EXPECT_TRUE(person.Sees("Mine/Now"));
    person.Press(Key::Escape);
    person.WaitFor("Me/League");
    person.Press(Key::Escape);
    person.WaitFor("BotMenuWindow/Play");
}

TEST_F(GarageTest, SwitchesWorkWithKeysAndTouch)
{
    Enter();
    person.Tap("SettingsButton/Settings");
    person.Wait(1);
    for (const Key key : {Key::Down, Key::Down, Key::Enter}) // control type, then the left-handed switch below it
        person.Press(key), person.Wait(0.5f);
    EXPECT_TRUE(UI_SettingsPanel::isFlip());
    person.Tap("Steering/Flip/Switch");
    EXPECT_FALSE(UI_SettingsPanel::isFlip());
    const AudioSystemManager& audio = *AudioSystemManager::musicManager;
    for (const bool on : {false, true})
    {
        person.Tap("Sound/Switch"), person.Tap("Music/Switch"), person.Wait(0.5f);
        EXPECT_EQ(audio.isSound(), on);
        EXPECT_EQ(audio.isMusic(), on);
    }
}

TEST_F(GarageTest, ChallengesExpireOnlyWhileNotPlayed)
{
    PlayerScriptCariera& cariera = Player().cariera;
    cariera.CompleteAllTutorials();
    Enter();
    person.Tap("BotMenuWindow/Play");
    person.Tap("ChallengesTab");
    person.Wait(1);
    Look("c1-challenges");
    const std::string first = cariera.currentChallengeMaps.at(0).mapIndex();
    person.Tap("Cards/Card3");
    person.Wait(0.5f);
    cariera.currentChallengeMaps[2].ReciveMVP();
    cariera.CompleteChallengeTawk(2, 2);
    Pass(51 * OneMinute);
    person.Wait(1.5f);
    Look("c2-third");
    EXPECT_NE(cariera.currentChallengeMaps[0].mapIndex(), first) << "the challenge has expired";
    EXPECT_TRUE(person.Sees("Card3/Done"));
    EXPECT_FALSE(person.Sees("Card1/Done"));
    person.Press(Key::Enter);
    person.WaitUntil("the round", [] { return GameMissionController::Instance() != nullptr; });
    person.Wait(0.1f);
    EXPECT_EQ(GameMissionController::Instance()->levelName, cariera.currentChallengeMaps[2].mapIndex());
    EXPECT_EQ(GameMissionController::Instance()->Owner().GetAll<AI_Deathmatch>().size(), 6u);
    person.Wait(4);
    Look("c3-round");
    Pass(3 * OneHour);
    person.Wait(1.5f);
    EXPECT_EQ(GameMissionController::Instance()->levelName, cariera.currentChallengeMaps[2].mapIndex())
        << "challenges don't expire while they are played";
}

TEST_F(GarageTest, DeliveryChallengesHaveNoOpponents)
{
    Enter();
    UI_ChallengePanel::customGMC = Template<GameMissionController>("City_Delivery_00");
    UI_ChallengePanel::instance->BeginLoad(/*isAnimated*/ false);
    person.WaitUntil("the round", [] { return GameMissionController::Instance() != nullptr; });
    person.Wait(1);
    EXPECT_EQ(GameMissionController::Instance()->players.size(), 1u);
}

TEST_F(GarageTest, KeysReachTheHeaderAndTheWholeList)
{
    Enter();
    const auto press = [this](Key key, int times)
    {
        while (times-- > 0)
        {
            person.Press(key);
            person.Wait(0.1f);
        }
    };
    press(Key::Up, 8);
    press(Key::Left, 3);
    Look("k1-header");
    press(Key::Enter, 1);
    person.WaitFor("Mine/Now");
    person.Wait(1);
    press(Key::Up, 10); // the first key only shows the focus
    Look("k2-list");
    press(Key::Enter, 1);
    EXPECT_NE(person.Read("ItemWindow/Box/Way/HowTo").find("10"), std::string::npos) << "an item of the highest league";
    press(Key::Escape, 1);
    person.WaitUntilGone("ItemWindow/Box/Close");
    press(Key::Escape, 1);
    person.WaitFor("BotMenuWindow/Play");
}

TEST_F(GarageTest, KeysScrollToLockedItemsAtTheEndOfAList)
{
    Enter();
    person.Tap("Menu/Gears");
    person.Wait(1);
    const ScrollView& list = *World::Find("Collection")->GetBelow<ScrollView>();
    const auto goDown = [this](int times)
    {
        while (times-- > 0)
            person.Press(Key::Down), person.Wait(0.1f);
    };
    goDown(3); // the first key focuses the open tab
    const float before = list.Position().y;
    Input::SetAxis(Axis::Horizontal, -0.95f);
    Input::SetAxis(Axis::Vertical, -0.1f);
    person.Wait(0.1f);
    EXPECT_EQ(list.Position().y, before) << "a stick pushed almost horizontally doesn't scroll";
    goDown(1);
    EXPECT_LT(list.Position().y, 0.01f);
    EXPECT_TRUE(person.Sees("NotOwnedItems/front_drill/ChosenByKeys"));
}

TEST_F(GarageTest, SwipesTurnTheShopPages)
{
    Enter();
    BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::shop);
    person.Wait(1);
    const Vector2 low{700, 250}, high{700, 370};
    person.Drag(low, high, 0.15f);
    person.Wait(1);
    EXPECT_FALSE(World::Find("BoxesTab")->Get<Button>()->interactable) << "its page is open";

    const ScrollView& pages = *World::FindOne<UI_ScrollAnchorer>()->Owner().Get<ScrollView>();
    person.Drag(high, low, 0.15f);
    const float before = pages.Position().y;
    Input::TouchDown(1, low);
    person.Wait(0.02f);
    Input::TouchMove(1, low + Vector2(0, 30));
    person.Wait(0.5f);
    EXPECT_NEAR(pages.Position().y, before, 0.1f) << "the page follows the finger";
    Input::TouchUp(1);
}

TEST_F(GarageTest, SettingsShowTheControlsOfTheActiveDevice)
{
    Enter();
    person.Tap("SettingsButton/Settings");
    const auto shows = [this](const char* words)
    {
        person.Wait(0.2f);
        return person.Read("Halves/Steering/Keys").find(words) != std::string::npos;
    };
    person.Press(Key::F1);
    EXPECT_TRUE(shows("Each weapon shows its key"));
    person.Press(Input::PadButton(19));
    EXPECT_TRUE(shows("Each weapon shows its button"));
    Input::TouchDown(1, {5, 5});
    EXPECT_FALSE(shows("weapon"));
    Input::TouchUp(1);
}
