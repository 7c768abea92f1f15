// Boxes from their slot in the garage to their cards, and the black market.
#include "app/CountdownText.h"
#include "app/LocalPlatform.h"
#include "flow/UI_Loader.h"
#include "Garage.h"
#include "garage/boxes/BlackMarketController.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/boxes/UI_OpenBoxConfirm.h"
#include "profile/CollectibleBoxSave.h"
#include "profile/LootBoxController.h"
#include "spare/DumbController.h"
#include "ui/ModalWindows.h"

struct BoxRoad : GarageTest
{
    static int Owned() // all parts that haven't been spent on upgrades
    {
        int parts = 0;
        for (const auto& item : Items().inventotyItems)
            parts += item.cardsCount;
        for (const auto& item : Items().powerUps)
            parts += item.cardsCount;
        for (const auto& item : Items().cars)
            parts += item.cardsCount;
        return parts;
    }
    void TapThrough() // skips through the cards
    {
        person.WaitUntil("a box opens", UI_LootBoxWindowSoloCard::isOnShowBox);
        for (int taps = 0; taps < 40 && UI_LootBoxWindowSoloCard::isOnShowBox(); ++taps)
        {
            person.Drag({1150, 640}, {1150, 640}, 0.05f);
            person.Wait(0.03f);
        }
    }
};

TEST_F(BoxRoad, WonBoxesAreUnlockedAndOpened)
{
    SkipQuickBoxes();
    Items().AddLootBox(1);
    Items().AddLootBox(0);
    const int parts = Owned(), gold = Player().GetGold();
    const int inside = Items().GetBox(0)->cardsCount();
    Enter();
    EXPECT_EQ(person.Read("Box1/Held/Waits/Time"), "00:10:00");
    person.Tap("Places/Box3");
    EXPECT_EQ(BoxholdUI::BoxholdWindow::TopCommand(), BoxholdUI::BoxholdCommands::selectGame)
        << "an empty slot leads to the rounds that fill it";
    person.Press(Key::Escape);
    person.Tap("Places/Box1");
    person.Tap("Buttons/Unlock");
    EXPECT_FALSE(person.Sees("BoxWindow/Screen"));
    person.Tap("Places/Box2");
    EXPECT_TRUE(person.Sees("Panel/Busy")) << "only one box can be unlocked at a time";
    EXPECT_FALSE(person.Sees("Buttons/Unlock"));
    person.Tap("Screen/Close");

    Pass(11 * OneMinute);
    LootBoxUnopened::onLootBoxStateChanged();
    EXPECT_TRUE(person.Sees("Box1/Held/Ready") || (person.Wait(0.1f), person.Sees("Box1/Held/Ready")));
    person.Tap("Places/Box1");
    person.Wait(1.5f);
    EXPECT_EQ(Owned(), parts) << "the box is still rattling";
    EXPECT_EQ(Items().boxesCount(), 2);
    person.Wait(0.7f);
    EXPECT_EQ(Owned(), parts + inside) << "everything is granted before the first card turns";
    EXPECT_GE(Player().GetGold(), gold + 100);
    EXPECT_EQ(Items().boxesCount(), 1);
    const int after = Player().GetGold();
    person.WaitFor("All/Next");
    while (!person.Sees("All/Cards"))
        person.Tap("All/Next"), person.Wait(0.2f);
    person.Wait(1.5f);
    person.Tap("Rows/Card1");
    EXPECT_TRUE(person.Sees("Cards/Preview"));
    person.Wait(0.5f);
    person.Press(Key::Escape);
    EXPECT_FALSE(person.Sees("Cards/Preview")) << "it would cover the cards of the next box";
    person.Tap("Cards/Great");
    person.WaitUntilGone("LootBoxes/Root");
    person.WaitFor("BotMenuWindow/Play");
    EXPECT_EQ(BoxholdUI::BoxholdWindow::GetStackLenght(), 0);
    EXPECT_EQ(Player().GetGold(), after);
    EXPECT_EQ(person.Read("Box1/Held/Waits/Time"), CountdownText(Items().GetBox(0)->WaitOpen() * OneSecond))
        << "the other box";
}

TEST_F(BoxRoad, VideosAndCrystalsShortenTheWait)
{
    SkipQuickBoxes();
    Player().AddCry(50, false);
    for (const char* way : {"Buttons/Video", "Buttons/Skip"})
    {
        SCOPED_TRACE(way);
        const int parts = Owned(), crystals = Player().GetCry();
        Items().AddLootBox(2); // two hours
        Items().GetBox(0)->BeginOpen();
        const int inside = Items().GetBox(0)->cardsCount(), cost = Items().GetBox(0)->GetSkipCost();
        if (!person.Sees("Places/Box1"))
            Enter();
        person.Tap("Places/Box1");
        person.Tap(way);
        if (way == std::string_view("Buttons/Video"))
        {
            person.WaitFor("Video/Screen");
            person.WaitUntilGone("Video/Screen");
            EXPECT_LT(Items().GetBox(0)->GetWaitTime(), OneHour);
            person.Tap(way); // skips the rest
        }
        TapThrough();
        person.WaitFor("BotMenuWindow/Play");
        EXPECT_EQ(Owned(), parts + inside);
        EXPECT_NEAR(Player().GetCry(), crystals - (way == std::string_view("Buttons/Skip") ? cost : 0), 1);
    }
}

TEST_F(BoxRoad, EnterKeySpendsNoCrystals)
{
    SkipQuickBoxes();
    Player().SetCry(100);
    for (int box = 0; box < 2; ++box)
        Items().AddLootBox(2);
    Enter();
    // Enter unlocks the first box. After that, it only closes the window.
    for (const char* box : {"Places/Box1", "Places/Box1", "Places/Box2"})
    {
        person.Tap(box);
        person.Wait(1);
        person.Press(Key::Enter);
        person.Wait(0.5f);
        EXPECT_FALSE(person.Sees("BoxWindow/Screen"));
        EXPECT_TRUE(Items().GetBox(0)->IsOnOpening());
    }
    EXPECT_EQ(Player().GetCry(), 100);
}

TEST_F(BoxRoad, FinishedBoxesOpenWithoutPayingForASkip)
{
    SkipQuickBoxes();
    Enter();
    Items().AddLootBox(1);
    Player().SetCry(5);
    Items().GetBox(0)->BeginOpen();
    person.Tap("Places/Box1");
    Pass(Items().GetBox(0)->GetWaitTime()); // exactly when the timer ends
    person.PutFinger(1, "Buttons/Skip");
    Pass(OneSecond / 2);
    person.LiftFinger(1);
    TapThrough();
    EXPECT_EQ(Items().boxesCount(), 0);
    EXPECT_EQ(Player().GetCry(), 5);
}

TEST_F(BoxRoad, OnlyTheTutorialSkipIsFree)
{
    SkipQuickBoxes();
    Enter();
    Player().SetCry(10);
    UI_OpenBoxConfirm::isFreeOpenTrigger = true;
    int crystals = 10;
    for (const int cost : {0, 1})
    {
        Items().AddLootBox(0);
        Items().GetBox(0)->BeginOpen();
        person.Tap("Places/Box1");
        person.Tap("Buttons/Skip");
        TapThrough();
        EXPECT_EQ(Player().GetCry(), crystals -= cost);
        person.WaitFor("BotMenuWindow/Play");
    }
    person.Tap("Menu/Shop");
    person.Tap("Tabs/MarketTab");
    LocalPlatform::behaviour.fails = true; // no videos available
    BlackMarketController::Reload();
    person.Tap("Dealer/ForCrystal");
    person.Tap("Confirm/Panel/Answers/Yes");
    EXPECT_EQ(Player().GetCry(), crystals - BlackMarketController::kCryResetCost);
    LocalPlatform::behaviour.fails = false;
}

TEST_F(BoxRoad, TutorialBoxesHaveFixedContents)
{
    for (const auto& [lesson, gold, parts] : {std::tuple(0, 100, 0), std::tuple(1, 25, 5)})
    {
        const int goldBefore = Player().GetGold(), partsBefore = Owned();
        UI_LootBoxWindowSoloCard::tutorialIndex = lesson;
        UI_LootBoxWindowSoloCard::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(1, 1));
        EXPECT_EQ(Player().GetGold(), goldBefore + gold);
        EXPECT_EQ(Owned(), partsBefore + parts);
        EXPECT_EQ(UI_LootBoxWindowSoloCard::tutorialIndex, -1);
        TapThrough();
    }
}

TEST_F(BoxRoad, TutorialBoxPreviewMatchesItsContents)
{
    Items().AddLootBox(1);
    Enter();
    UI_LootBoxWindowSoloCard::tutorialIndex = 1;
    person.Tap("Places/Box1");
    EXPECT_EQ(person.Read("Inside/Cards"), "×5");
    EXPECT_EQ(person.ReadAmount("Inside/Coins"), 25);
    UI_LootBoxWindowSoloCard::tutorialIndex = -1;
}

TEST_F(BoxRoad, TrashBoxGivesEachCardOnce)
{
    World::Load("TrashBox");
    const int parts = Owned(), gold = Player().GetGold();
    person.Tap("Card2/Open");
    const int first = Owned() - parts + Player().GetGold() - gold;
    EXPECT_GT(first, 0);
    EXPECT_FALSE(person.Sees("Card1/Open"));
    person.Tap("Card1/ForVideo");
    person.Tap("Card3/ForCrystal");
    EXPECT_EQ(Owned(), parts + LootBoxUnopened(0, 1).cardsCount());
    EXPECT_GT(Player().GetGold(), gold);
    person.Tap("TrashBox/Again");
    person.WaitFor("Card1/Open");
}

TEST_F(BoxRoad, RapidTappingLosesNoCards)
{
    Items().AddLootBox(2);
    Items().GetBox(0)->SkipAllTime();
    const int parts = Owned(), inside = Items().GetBox(0)->cardsCount();
    Enter();
    person.Tap("Places/Box1");
    const double began = Clock::Now();
    TapThrough();
    EXPECT_LT(Clock::Now() - began, 2.5);
    person.WaitFor("BotMenuWindow/Play");
    EXPECT_EQ(Owned(), parts + inside);
    EXPECT_EQ(Items().boxesCount(), 0);
}

TEST_F(BoxRoad, WinBoxIsGrantedBeforeItsAnimation)
{
    for (int win = 0; win < 10; ++win)
        Player().cariera.TryReciveWin();
    Enter();
    const int parts = Owned();
    person.Tap("WinBoxes/WinBox");
    EXPECT_GT(Owned(), parts) << "the box isn't stored anywhere, so it is granted at once";
    const int all = Owned();
    Restart(); // as if the game had been killed
    EXPECT_EQ(Owned(), all);
    EXPECT_EQ(Player().cariera.GetWINbox().count(), 0);
    UI_Loader::ResetUIs();
    Enter();
    EXPECT_FALSE(UI_LootBoxWindowSoloCard::isOnShowBox());
    person.Tap("WinBoxes/WinBox");
    EXPECT_TRUE(person.Sees("Panel/About")) << "the next box only explains how it is filled";
    EXPECT_FALSE(person.Sees("Buttons/Skip"));
}

TEST_F(BoxRoad, RestartingDuringAnOpeningLosesNothing)
{
    for (float moment = 0; moment < 3; moment += 0.1f)
    {
        Player().KillSave();
        Restart();
        Player().cariera.CompleteAllTutorials();
        Items().AddLootBox(0);
        Items().GetBox(0)->SkipAllTime();
        const int inside = Items().GetBox(0)->cardsCount(), all = Owned() + inside;
        UI_Loader::ResetUIs();
        Enter(); // grants rewards of its own
        const int gold = Player().GetGold();
        person.Tap("Places/Box1");
        person.Wait(moment);
        Restart();
        EXPECT_EQ(Owned() + Items().boxesCount() * inside, all) << moment;
        EXPECT_EQ(Player().GetGold() > gold, Items().boxesCount() == 0) << moment;
    }
}

// -------------------------------------------------------------------------------------------------------- box contents
struct BoxPromise : WithPlayer
{
};

// DROMVEX_BOXES=10000 checks more boxes and takes longer.
TEST_F(BoxPromise, HoldsForEveryKindOfBox)
{
    const char* wanted = std::getenv("DROMVEX_BOXES");
    const int count = wanted ? std::atoi(wanted) : 100;
    for (int kind = 0; kind < int(Catalogue().lootBoxSettings.boxes.size()); ++kind)
        for (int i = 0; i < count; ++i)
        {
            const LootBoxUnopened box(kind, 1 + i % 10);
            const auto cards = LootBoxController::OpenBox(kind, box.league());
            int parts = 0;
            for (std::size_t card = 1; card < cards.size(); ++card)
                parts += cards[card].count();
            ASSERT_EQ(parts, box.cardsCount());
            ASSERT_LE(cards.size(), 9u) << "the last screen has nine slots";
            ASSERT_GE(cards[0].count(), box.minCoins());
            ASSERT_LE(cards[0].count(), box.maxCoins());
        }
}

// --------------------------------------------------------------------------------------------------------- black market
struct BlackMarket : WithPlayer
{
    using Market = BlackMarketController;
};

TEST_F(BlackMarket, OffersRefreshAndBecomeMoreExpensive)
{
    const auto first = Market::GetItems();
    ASSERT_EQ(first.size(), 3u);
    Pass(4 * OneMinute);
    EXPECT_EQ(Market::GetTimeForRefresh(), 0);
    const std::int64_t period = Player().data.blackMarketLastCheck;
    Market::GetItems();
    EXPECT_EQ(Player().data.blackMarketLastCheck, period);
    Pass(OneSecond);
    Market::GetItems();
    EXPECT_NE(Player().data.blackMarketLastCheck, period);
    Pass(-OneHour); // the clock was ahead, and is correct again
    EXPECT_LT(Market::GetTimeForRefresh(), 0);
    // As stored by a version with more items.
    Market::GetItems()[1] = {.itemType = BlackMarketItemType::card, .idValue = 999};
    EXPECT_NE(Market::GetItems()[1].idValue, 999);

    BlackMarketSave box{.itemType = BlackMarketItemType::box}, booster{.itemType = BlackMarketItemType::booster};
    std::string prices;
    for (int i = 0; i < 3; ++i)
    {
        prices += Join(box.PriceForItem(), " ", booster.PriceForItem(), " ");
        box.Recive();
        booster.Recive();
    }
    EXPECT_EQ(prices, "8 1000 9 2000 10 3000 ");
    EXPECT_EQ(Items().boxesCount(), 3);
}

TEST_F(BlackMarket, SellsContrabandAndTheMostNeededParts)
{
    int coins = 0;
    for (int i = 0; i < 200; ++i)
        coins += Market::Generate().itemType == BlackMarketItemType::coins;
    EXPECT_EQ(coins, 0) << "coins are only offered once there is no contraband left";

    Items().powerUps.front().cardsCount = 3; // its upgrade waits for gold
    std::vector<int> offered;
    while (const auto useful = Market::GenerateUsefulCardByCount())
    {
        const LootCard card = useful->ToLootCard();
        const auto& parts = dynamic_cast<const LootDropDataShopItem&>(*card.data());
        EXPECT_LT(parts.hasCount(), parts.needCount());
        EXPECT_EQ(useful->hintNeed, parts.needCount());
        offered.push_back(useful->idValue);
        if (offered.size() == 4)
            break;
    }
    ASSERT_GE(offered.size(), 3u);
    std::ranges::sort(offered);
    EXPECT_EQ(std::ranges::unique(offered).size(), 0u) << "offers don't repeat so soon";
    EXPECT_LE(Player().data.blackMarketBlackList.size(), 3u);
}

TEST_F(BlackMarket, WrecksHideEachCardOnce)
{
    DumbController deal;
    deal.OpenDumb();
    while (deal.TryOpenNext())
        ;
    std::set<LootType> kinds;
    for (const LootCard& card : deal.cards())
        kinds.insert(card.lootType());
    EXPECT_EQ(kinds, (std::set{LootType::car, LootType::coins, LootType::booster}));
}

TEST_F(BoxRoad, ExtraTapAfterABoxBuysNothing)
{
    Player().SetCry(20);
    Enter();
    person.Tap("Menu/Shop");
    person.Tap("Tabs/BoxesTab");
    person.Tap("FreeBox/FreeClaim");
    person.WaitUntil("the cards appear", UI_LootBoxWindowSoloCard::isOnShowBox);
    const auto tapNext = [this]
    {
        person.Drag({1150, 50}, {1150, 50}, 0.05f); // where the shop has "Buy"
        person.Wait(0.55f);
    };
    for (int taps = 0; taps < 40 && UI_LootBoxWindowSoloCard::isOnShowBox(); ++taps)
        tapNext();
    tapNext();
    EXPECT_FALSE(ModalWindows::IsOpen());
    person.Wait(1);
    tapNext();
    EXPECT_TRUE(ModalWindows::IsOpen()) << "a deliberate tap still works";
}
