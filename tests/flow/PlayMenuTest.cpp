#include "../Person.h"
#include "../Pictures.h"
#include "../profile/Player.h"
#include "app/Constants.h"
#include "app/LocalPlatform.h"
#include "engine/app/Screen.h"
#include "engine/interface/ScrollView.h"
#include "flow/Preloader.h"
#include "flow/UI_ContractsBotIndicator.h"
#include "flow/UI_Cup.h"
#include "flow/UI_GameSelectMenu.h"
#include "flow/UI_Loader.h"
#include "garage/BoxholdWindow.h"
#include "garage/PopUpManager.h"
#include "garage/UI_GasRefillWindow.h"
#include "profile/Campaign.h"
#include "ui/UI_StarCounter.h"

using namespace BoxholdUI;

struct PlayMenuTest : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        ::Screen::width = 1280, ::Screen::height = 720;
        Input::Reset();
        World::waitsForLoads = true;
        World::Load("UndeadUIs");
        person.Wait(0.1f);
        Open();
    }
    void TearDown() override
    {
        BoxholdWindow::ClearStack();
        World::waitsForLoads = false;
        WithPlayer::TearDown();
    }
    void Open()
    {
        BoxholdWindow::ClearStack();
        BoxholdWindow::Push(BoxholdCommands::selectGame);
        person.Wait(1.2f);
    }
    void Win(int level, int stars, int contract = 0)
    {
        Player().SetContractMapComplete(contract, level, /*cup*/ 0, /*place*/ 2);
        for (int star = 0; star < stars; ++star)
            Player().cariera.SetContractTaskComplete(0, contract, level, star);
    }
    Person person;
};

TEST_F(PlayMenuTest, StarsUnlockContractsAndMaps)
{
    EXPECT_GT(LocalPlatform::Progress(Constants::kAchOpenMap.id), 0)
        << "also for players who never open the quick races";
    person.Tap("ContractRow/Maps/Map1"); // first level of the first contract
    person.WaitFor("Preloader/Panel/Content/Goals/Stars");
    person.Press(Key::Escape);

    person.Tap("QuickRace");
    person.Drag({640, 100}, {640, 400}); // locked maps are further down
    person.Tap("Desert_Hunt_00");
    EXPECT_NE(person.Read("ModalWindows/Message/Panel/Message").find("6"), std::string::npos)
        << "the number of stars required";
    person.Tap("Message/Panel/Answers/Yes");

    Win(0, 5);
    Win(2, 1);
    Open();
    person.Tap("Desert_Hunt_00");
    person.WaitFor("Preloader/Panel/Content/Lobby/Play");
    EXPECT_FALSE(person.Sees("Preloader/Panel/Content/Goals/Stars")) << "quick races have no stars";
}

TEST_F(PlayMenuTest, OpensAtTheCurrentContractAndFindsMissionMaps)
{
    ASSERT_FALSE(UI_GameSelectMenu::instance->ShowMapFor("FinishHunt")) << "no hunt is unlocked yet";
    for (int contract = 0; contract < 2; ++contract)
        for (int level = 0; level < 3; ++level)
            Win(level, 5, contract);
    Open();
    const ScrollView& list = *World::FindOne<UI_Cup>()->Owner().GetBelow<ScrollView>();
    EXPECT_NEAR(list.Position().y, 1 / 3.f, 0.05f) << "the third of five contracts is at the top";

    EXPECT_FALSE(UI_GameSelectMenu::instance->ShowMapFor("KillCars")) << "any round is suitable";
    EXPECT_TRUE(UI_GameSelectMenu::instance->ShowMapFor("FinishHunt"));
    person.Wait(0.1f);
    person.Press(Key::Enter);
    person.WaitFor("Preloader/Panel/Content/Lobby/Play");
}

TEST_F(PlayMenuTest, TwoFingerDragsDoNotBreakTheContractList)
{
    const ScrollView& list = *World::FindOne<UI_Cup>()->Owner().GetBelow<ScrollView>();
    Input::TouchDown(1, {900, 300}), Input::TouchDown(2, {1000, 300});
    person.Wait(0.1f);
    // First sideways, then along the list.
    for (const auto& [thumb, to] : {std::pair{1, Vector2(840, 300)}, {2, Vector2(1000, 360)}})
    {
        Input::TouchMove(thumb, to);
        person.Wait(0.1f);
    }
    Input::TouchUp(1), Input::TouchUp(2);
    person.Wait(1);
    const float before = list.Position().y;
    person.Drag({900, 200}, {900, 500});
    EXPECT_LT(list.Position().y, before);
    EXPECT_FALSE(list.IsDragged());
}

TEST_F(PlayMenuTest, EnterKeyStartsTheNextCampaignLevel)
{
    person.Press(Key::Down); // focuses the first level
    Win(0, 5);
    Open();
    person.Press(Key::Enter);
    person.WaitFor("Preloader/Panel/Content/Lobby/Play");
    EXPECT_EQ(person.Read("Top/Label/Names/MapName"), "Green Bowl");
}

TEST_F(PlayMenuTest, DownArrowLeadsFromTheCampaignTabToTheFirstContract)
{
    for (const Key key : {PadShoulderRight, PadShoulderLeft, PadDown})
        person.Press(key), person.Wait(0.5f);
    person.Press(Input::PadButton(0));
    person.WaitFor("Preloader/Panel/Content/Goals/Stars"); // the second contract is still locked
}

TEST_F(PlayMenuTest, HintIsShownInTheLobbyAndWhileLoading)
{
    person.Tap("ContractRow/Maps/Map1");
    const std::string hint = person.Read("Content/Hint");
    EXPECT_FALSE(hint.empty());
    person.Tap("Lobby/Play");
    person.Wait(0.5f);
    EXPECT_EQ(person.Read("Content/Hint"), hint) << "loading is too short to read another one";
}

TEST_F(PlayMenuTest, EnterKeyStartsTheLastQuickRaceAgain)
{
    person.Tap("QuickRace");
    for (const Key key : {Key::Down, Key::Down, Key::Right})
        person.Press(key);
    const Object* const track = World::Find("ChosenByKeys")->Parent();
    Open();
    ASSERT_TRUE(person.Sees("ChosenByKeys"));
    EXPECT_EQ(World::Find("ChosenByKeys")->Parent(), track);
    person.Press(Key::Enter);
    person.WaitFor("Preloader/Panel/Content/Lobby/Play");
}

TEST_F(PlayMenuTest, MatchesShowVictoriesInsteadOfPlaces)
{
    Win(0, 1);
    Win(1, 1);
    Open();
    EXPECT_EQ(person.Read("ContractRow/Maps/Map1/Place"), "Place 3");
    EXPECT_EQ(person.Read("ContractRow/Maps/Map2/Place"), "Victory");
}

TEST_F(PlayMenuTest, StarBoxIsOnlyAnnouncedIfItCanStillBeEarned)
{
    for (int contract = 0; contract < 5; ++contract)
        for (int level = 0; level < 3; ++level)
            Win(level, contract == 4 && level == 2 ? 0 : 5, contract);
    Items().IsStarCountReciveLootBox();
    Open();
    EXPECT_TRUE(person.Sees("Cup/Stars"));
    EXPECT_FALSE(person.Sees("Cup/ForBox")) << "a box needs ten stars, but only five are left";
}

TEST_F(PlayMenuTest, QuickTapsDoNotStartAChallenge)
{
    person.Tap("ChallengesTab");
    BoxholdWindow::ClearStack();
    BoxholdWindow::Push(BoxholdCommands::selectGame); // as if opened by a button where "Play" appears
    person.Wait(0.5f);
    person.Tap("Challenges/Play");
    person.Wait(0.2f);
    EXPECT_FALSE(Preloader::isVisibleNow());
    person.Wait(0.5f);
    person.Tap("Challenges/Play");
    person.Wait(0.2f);
    EXPECT_TRUE(Preloader::isVisibleNow());
}

TEST_F(PlayMenuTest, WonChallengesAreNotSelectedAgain)
{
    Player().cariera.CompleteAllTutorials();
    person.Tap("ChallengesTab");
    person.Tap("Cards/Card3");
    Open();
    EXPECT_TRUE(person.Sees("Card3/Border")) << "it can be tried again";
    for (const auto& [won, next] : {std::pair(2, "Card1/Border"), {0, "Card2/Border"}, {1, "Card2/Border"}})
    {
        Player().cariera.currentChallengeMaps.at(std::size_t(won)).ReciveMVP();
        person.Tap("CampaignTab");
        person.Tap("ChallengesTab");
        EXPECT_TRUE(person.Sees(next)) << won;
    }
}

TEST_F(PlayMenuTest, EveryOfferedCupHasAPage)
{
    const OfferedCups cups(3);
    World::Reset();
    Restart();
    Player().cariera.CompleteAllTutorials();
    World::Load("UndeadUIs");
    person.Wait(0.1f);
    Open();
    const auto page = []
    { return World::FindOne<UI_ContractsBotIndicator>()->Owner().Parent()->Get<ScrollView>()->Position().x; };
    EXPECT_EQ(page(), 0);
    person.Tap("Dots/After");
    person.Wait(1.5f);
    EXPECT_NEAR(page(), 0.5f, 0.01f);
    Pictures pictures;
    pictures.Start("MENU_PICTURES");
    pictures.Take("cups");
    pictures.Stop();
    person.Drag({900, 400}, {700, 400}); // sideways over the contracts
    person.Wait(1.5f);
    EXPECT_NEAR(page(), 1, 0.01f);
    person.Drag({200, 400}, {230, 400}); // too short
    person.Wait(1.5f);
    EXPECT_NEAR(page(), 1, 0.01f);
    person.Tap("Dots/Before");
    person.Wait(1.5f);
    EXPECT_NEAR(page(), 0.5f, 0.01f);
}

TEST_F(PlayMenuTest, MapsShowTheBestPlace)
{
    Win(0, 0);
    Open();
    EXPECT_EQ(person.Read("ContractRow/Maps/Map1/Place"), "Place 3");
    Player().SetContractMapComplete(/*contract*/ 0, 0, /*cup*/ 0, /*place*/ 0);
    Open();
    EXPECT_EQ(person.Read("ContractRow/Maps/Map1/Place"), "Place 1") << "even without a new star";

    Player().SetNewMapRecord("City_Race_01", -60000, /*place*/ 1);
    person.Tap("QuickRace");
    EXPECT_EQ(person.Read("City_Race_01/Place"), "Place 2");
}

struct StarCounterTest : WithPlayer
{
};

TEST_F(StarCounterTest, NewStarsLightUpOneAfterAnother)
{
    UI_StarCounter& row = NewObject("Row").Add<UI_StarCounter>();
    for (int i = 0; i < 5; ++i)
        row.stars.emplace_back(NewObject("Star").Add<UI_StarOne>());
    const auto lit = [&] { return std::ranges::count_if(row.stars, [](const auto& star) { return star->isOn(); }); };
    const auto shown = [&]
    { return std::ranges::count_if(row.stars, [](const auto& star) { return star->Owner().IsActive(); }); };
    Person person;
    row.SetStars(1, 3, 4, 1);
    EXPECT_EQ(shown(), 4);
    person.Wait(0.9f);
    EXPECT_EQ(lit(), 1);
    person.Wait(0.2f);
    EXPECT_EQ(lit(), 2);
    person.Wait(0.3f);
    EXPECT_EQ(lit(), 3);
}

struct PopUpTest : PlayMenuTest // needs the same windows
{
};

TEST_F(PopUpTest, CompletedContractsArePaidOnce)
{
    PopUpManager::CheckWindows();
    Win(0, 5);
    Win(1, 5);
    PopUpManager::CheckWindows();
    person.Wait(0.2f);
    EXPECT_FALSE(person.Sees("ContractDone")) << "ten stars are not enough";
    Win(2, 1);
    const int before = PlayerScript::playerCoins();
    PopUpManager::CheckWindows();
    person.Tap("ContractDone/Panel/OK");
    person.Wait(0.5f);
    const int paid = MapsHolderData::instance().cups[0].contracts[0].rewardMoney();
    EXPECT_EQ(PlayerScript::playerCoins(), before + paid);
    PopUpManager::CheckWindows();
    person.Wait(0.2f);
    EXPECT_EQ(PlayerScript::playerCoins(), before + paid);
}

TEST_F(PopUpTest, LostContractBoxesAreReported)
{
    while (Items().AddLootBox())
        ;
    for (int level = 0; level < 3; ++level)
        Win(level, 5);
    PopUpManager::CheckWindows();
    person.WaitFor("ContractDone/Panel/BoxLost");
}

TEST_F(PopUpTest, CompletedContractsAreShownOneByOne)
{
    Player().data.lastCheckedRate = Player().GetRate();
    for (int contract = 0; contract < 2; ++contract)
        for (int level = 0; level < 3; ++level)
        {
            Player().SetContractMapComplete(contract, level, 0, 0);
            for (int star = 0; star < 5; ++star)
                Player().cariera.SetContractTaskComplete(0, contract, level, star);
        }
    PopUpManager::CheckWindows();
    const int before = PlayerScript::playerCoins();
    for (int contract = 0; contract < 2; ++contract)
    {
        person.Tap("ContractDone/Panel/OK");
        person.Wait(0.5f);
    }
    EXPECT_FALSE(person.Sees("ContractDone"));
    EXPECT_GT(PlayerScript::playerCoins(), before) << "the second contract is paid once the first window is closed";
}

TEST_F(PopUpTest, FuelCanBeRefilledWithCrystals)
{
    int started = 0;
    UI_GasRefillWindow::ShowWindow([&] { ++started; });
    person.Tap("GasRefill/Panel/Answers/Crystals");
    EXPECT_TRUE(person.Sees("GasRefill")) << "not enough crystals";
    person.Press(Key::Escape);
    EXPECT_FALSE(person.Sees("GasRefill"));
    EXPECT_EQ(BoxholdWindow::TopCommand(), BoxholdCommands::selectGame) << "only one window closes";
    Player().AddCry(7, /*isFromShop*/ false);
    UI_GasRefillWindow::ShowWindow([&] { ++started; });
    person.Wait(1);
    person.Press(Key::Enter);
    EXPECT_FALSE(person.Sees("GasRefill"));
    EXPECT_EQ(PlayerScript::playerCry(), 7) << "pressing Enter must not spend crystals";
    UI_GasRefillWindow::ShowWindow([&] { ++started; });
    const int before = Player().data.gas().gasNow();
    person.Tap("GasRefill/Panel/Answers/Crystals");
    EXPECT_FALSE(person.Sees("GasRefill"));
    EXPECT_EQ(PlayerScript::playerCry(), 7 - Constants::instance().kGasFullRefillCost);
    EXPECT_EQ(Player().data.gas().gasNow(), before + Constants::instance().kGasRefillHardCount) << "above the maximum";
    EXPECT_EQ(started, 1);
}
