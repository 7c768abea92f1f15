// Kills a running game while boxes open, the black market sells and wrecks are hit: nothing may be lost or duplicated.
#include "../profile/KilledGame.h"
#include "Garage.h"
#include "garage/boxes/BlackMarketController.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "profile/CollectibleBoxSave.h"
#include "profile/LootBoxController.h"
#include <filesystem>
#include <unistd.h>

struct BoxKillTest : GarageTest
{
    static constexpr int Crystals = 1000;
    static constexpr int Closed = 0, Waiting = 1, Wins = 3; // kinds of the boxes that the player owns

    void SetUp() override
    {
        if (!KilledGame::Folder())
            return GarageTest::SetUp();
        Files::SetPrivateFolder(KilledGame::Folder());
        Preferences::Load();
        SetTime(DateTime::Of(2024, 5, 15, 12));
        Restart();
        Dice::Seed(std::uint64_t(getpid()));
        SkipQuickBoxes();
        Player().SetCry(Crystals);
        UI_Loader::ResetUIs();
        World::waitsForLoads = true;
    }

    void TearDown() override
    {
        if (!KilledGame::Folder())
            GarageTest::TearDown();
    }

    // --- inventory
    static int Parts()
    {
        int parts = 0;
        const auto add = [&](const auto& items)
        {
            for (const auto& item : items)
                parts += item.cardsCount;
        };
        add(Items().inventotyItems), add(Items().powerUps), add(Items().cars);
        return parts;
    }
    static int Boosters()
    {
        int all = 0;
        for (const auto& [type, count] : Player().data.boosterCounts)
            all += count;
        return all;
    }
    static int Won(const char* what, int now) { return now - Preferences::GetInt(what); } // since the start of the test
    static int Spent() { return Crystals - Player().GetCry(); }

    // --- in the process that will be killed
    void Begin()
    {
        Preferences::SetInt("parts", Parts());
        Preferences::SetInt("gold", Player().GetGold());
        Preferences::SetInt("boosters", Boosters());
        Player().Save();
        Frame();
        KilledGame::Tell(1);
    }
    static void End()
    {
        KilledGame::Tell(2);
        pause();
    }
    void TapThrough()
    {
        person.WaitUntil("a box opens", UI_LootBoxWindowSoloCard::isOnShowBox);
        for (int taps = 0; taps < 60 && UI_LootBoxWindowSoloCard::isOnShowBox(); ++taps)
        {
            person.Drag({1150, 640}, {1150, 640}, 0.05f);
            person.Wait(0.1f);
        }
    }

    // --- in the test that kills it
    template <class F>
    void KillOften(const char* test, const F& check)
    {
        int whole = -1; // duration of a full run, µs
        const int kills = KilledGame::Kills(2);
        for (int i = 0; i <= kills && !HasFailure(); ++i)
        {
            const std::string folder = KilledGame::NewFolder();
            int moment = i == 0 ? -1 : Dice::Int(0, whole);
            const std::vector<int> signals = KilledGame::Run(Join("BoxKillTest.DISABLED_", test), folder, moment);
            ASSERT_EQ(signals.size(), i == 0 ? 2u : std::min<std::size_t>(signals.size(), 2))
                << "the game didn't finish";
            ASSERT_FALSE(signals.empty());
            whole = i == 0 ? moment : whole;
            Files::SetPrivateFolder(folder);
            // Late enough for a skipped box to be open, but too early for one that is still being unlocked, which takes
            // ten minutes.
            SetTime(DateTime::Of(2024, 5, 15, 12, 2));
            Restart();
            SCOPED_TRACE(Join("killed after ", moment / 1000, " ms of ", whole / 1000));
            check(i == 0);
            Files::SetPrivateFolder("");
            std::filesystem::remove_all(folder);
        }
    }
};

// ---------------------------------------------------------------------------------------------------------------- boxes

TEST_F(BoxKillTest, DISABLED_Opens)
{
    if (!KilledGame::Folder())
        GTEST_SKIP() << "only started by another test";
    Items().AddLootBox(Closed);
    Items().GetBox(0)->SkipAllTime();
    Items().AddLootBox(Waiting);
    for (int win = 0; win < 10; ++win)
        Player().cariera.TryReciveWin();
    Enter();
    Begin();
    person.Tap("Places/Box1");
    TapThrough();
    person.Tap("Places/Box1"); // the remaining box has moved up
    person.Tap("Buttons/Unlock");
    person.Tap("Places/Box1");
    person.Tap("Buttons/Skip"); // for crystals
    TapThrough();
    person.Tap("WinBoxes/WinBox");
    TapThrough();
    End();
}

TEST_F(BoxKillTest, OpeningBoxesIsAtomic)
{
    KillOften("Opens",
              [](bool isWhole)
              {
                  int opened = 0, least = 0, most = 0;
                  const auto count = [&](int kind, bool isOpen)
                  {
                      const LootBoxUnopened box(kind, 1);
                      opened += isOpen ? box.cardsCount() : 0;
                      least += isOpen ? box.minCoins() : 0, most += isOpen ? box.maxCoins() : 0;
                  };
                  std::shared_ptr<LootBoxUnopened> closed, waiting;
                  for (const auto& box : Items().unopenedLootBoxes)
                      (box->boxIndx() == Closed ? closed : waiting) = box;
                  count(Closed, !closed);
                  count(Waiting, !waiting);
                  count(Wins, Player().cariera.GetWINbox().count() == 0);
                  EXPECT_EQ(Won("parts", Parts()), opened);
                  EXPECT_GE(Won("gold", Player().GetGold()), least);
                  EXPECT_LE(Won("gold", Player().GetGold()), most);
                  EXPECT_EQ(Spent() > 0, !waiting || waiting->IsCanOpenNow());
                  EXPECT_TRUE(!isWhole || (!closed && !waiting && Player().cariera.GetWINbox().count() == 0));
              });
}

// --------------------------------------------------------------------------------------------------------- black market

TEST_F(BoxKillTest, DISABLED_Buys)
{
    if (!KilledGame::Folder())
        GTEST_SKIP() << "only started by another test";
    while (!BlackMarketController::IsKnown())
        LootBoxController::OpenBox(0, 1);
    Enter();
    person.Tap("Menu/Shop");
    person.Tap("Tabs/MarketTab");
    person.WaitFor("Offer1/Buy");
    person.Wait(1);
    Begin();
    for (int i = 0; i < 9; ++i)
    {
        person.Tap(Join("Offer", i % 3 + 1, "/Buy"));
        person.Wait(0.3f);
        person.Tap(person.Sees("Confirm/Panel/Answers/Yes") ? "Confirm/Panel/Answers/Yes"
                                                            : "Message/Panel/Answers/Yes");
        person.Wait(0.3f);
    }
    End();
}

TEST_F(BoxKillTest, BlackMarketPurchasesAreAtomic)
{
    KillOften("Buys",
              [](bool isWhole)
              {
                  int price = 0, gold = 0, bought = 0;
                  std::array<int, 4> units{}; // by kind
                  for (BlackMarketSave offer : Player().data.blackMarketSaves)
                  {
                      const int steps = std::exchange(offer.step, 0);
                      for (; offer.step < steps; ++offer.step, ++bought)
                          price += offer.PriceForItem();
                      units[std::size_t(offer.itemType)] += steps;
                      gold += offer.itemType == BlackMarketItemType::coins ? steps * offer.idValue : 0;
                  }
                  EXPECT_EQ(Spent(), price);
                  EXPECT_EQ(Won("parts", Parts()), units[std::size_t(BlackMarketItemType::card)]);
                  EXPECT_EQ(Items().boxesCount(), units[std::size_t(BlackMarketItemType::box)]);
                  EXPECT_EQ(Won("gold", Player().GetGold()), gold);
                  EXPECT_TRUE(!isWhole || bought > 6);
              });
}

// ------------------------------------------------------------------------------------------------------------ junk yard

TEST_F(BoxKillTest, DISABLED_HitsWrecks)
{
    if (!KilledGame::Folder())
        GTEST_SKIP() << "only started by another test";
    Begin();
    World::Load("JunkYard");
    person.Tap("Deal/Touch1");
    person.Tap("Received/Claim");
    person.Tap("Deal/NextVideo");
    person.WaitFor("Video/Screen");
    person.WaitUntilGone("Video/Screen");
    person.Tap("Deal/Touch2");
    person.Tap("Received/Claim");
    person.Tap("Deal/NextCrystal");
    person.Wait(0.3f);
    person.Tap("Deal/Touch3");
    person.WaitFor("Received/Claim");
    End();
}

TEST_F(BoxKillTest, HittingWrecksIsAtomic)
{
    KillOften("HitsWrecks",
              [](bool isWhole)
              {
                  const int parts = Won("parts", Parts()), boosters = Won("boosters", Boosters());
                  const int gold = Won("gold", Player().GetGold());
                  const int cards = parts + (boosters > 0) + (gold > 0);
                  EXPECT_LE(parts, 1);
                  EXPECT_LE(boosters, 3);
                  EXPECT_LE(gold, 1200);
                  EXPECT_EQ(Spent(), cards == 3);
                  EXPECT_TRUE(!isWhole || cards == 3);
              });
}
