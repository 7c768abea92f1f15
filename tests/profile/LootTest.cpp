#include "Player.h"
#include "profile/LootBoxController.h"
#include "profile/LootBoxLibrary.h"

struct LootTest : WithPlayer
{
    static LootBoxLibrary& Loot() { return LootBoxLibrary::instance(); }
    static int Sum(const std::vector<LootCard>& cards) // number of cards, without the coins
    {
        int sum = 0;
        for (std::size_t i = 1; i < cards.size(); ++i)
            sum += cards[i].count();
        return sum;
    }
};

TEST_F(LootTest, LeaguesDependOnTrophies)
{
    for (const auto& [trophies, league] : {std::pair(-5, 1), {99, 1}, {100, 2}, {3499, 9}, {3500, 10}, {100000, 10}})
        EXPECT_EQ(LootBoxLibrary::GetLeagueByRate(trophies), league) << trophies;
    EXPECT_EQ(LootBoxLibrary::GetLeagueName(10), "ID_MAJOR_GENERAL");
}

TEST_F(LootTest, LargeBoxesGuaranteeRareCards)
{
    const auto slots = [](int count)
    {
        std::string text;
        for (const PossibleCard& slot : LootboxData::GenerateSlots(count))
            text += Join("crm"[int(slot.minCardQuality)], slot.minCount, " ");
        return text;
    };
    EXPECT_EQ(slots(1), "c1 ");
    EXPECT_EQ(slots(5), "c1 ");
    EXPECT_EQ(slots(6), "c1 c1 ");
    EXPECT_EQ(slots(35), "c1 c1 c1 r5 m1 ");
    EXPECT_EQ(slots(70), "c1 c1 c1 c1 r10 r2 m3 ");
    EXPECT_EQ(LootboxData::GetMaxCoins(20), 276);
}

TEST_F(LootTest, BoxContentsMatchSizeAndLeague)
{
    const LootboxData& box = Catalogue().lootBoxSettings.boxes[2]; // 16 cards, plus 5 for each league
    for (int i = 0; i < 200; ++i)
    {
        const int league = 1 + i % 10;
        const auto cards = LootBoxController::OpenBox(box, league);
        EXPECT_EQ(cards[0].lootType(), LootType::coins);
        EXPECT_GE(cards[0].count(), 250 + 60 * (league - 1));
        EXPECT_LT(cards[0].count(), 400 + 60 * (league - 1));
        EXPECT_EQ(cards[1].rarity(), Rarity::common);
        EXPECT_EQ(Sum(cards), box.GetPartsCount(league));
        for (std::size_t card = 1; card < cards.size(); ++card)
            EXPECT_LE(cards[card].data()->league(), league);
    }
}

TEST_F(LootTest, BoxesOmitPartsThatAreNoLongerNeeded)
{
    const auto known = LootBoxController::GetPossibleList(nullptr, Rarity::common, 1);
    const auto isCommon = [](const auto& card) { return card->GetRarity() == Rarity::common; };
    const auto incomplete = *std::ranges::find_if(known, isCommon);
    for (const auto& card : known)
        if (card != incomplete && isCommon(card))
            card->Recive(static_cast<LootDropDataShopItem&>(*card).SummOfAllParts());
    for (int i = 0; i < 50; ++i)
        for (const LootCard& card : LootBoxController::OpenBox(2, 1))
            EXPECT_TRUE(card.lootType() == LootType::coins || !isCommon(card.data()) || card.data() == incomplete)
                << card.lootName();
}

TEST_F(LootTest, BoxesWithoutCardsContainCoins)
{
    LootboxData box;
    const auto cards = LootBoxController::OpenBox(box, -1); // nothing is available below league 0
    ASSERT_EQ(cards.size(), 1u);
}

TEST_F(LootTest, FrequentRaritiesBecomeLessLikely)
{
    LootBoxSave& drawn = Items().lootBoxSaves();
    const auto counters = [&]
    {
        return std::array{drawn.GetRarityProbablity(Rarity::common), drawn.GetRarityProbablity(Rarity::rare),
                          drawn.GetRarityProbablity(Rarity::mythic)};
    };
    EXPECT_EQ(counters(), (std::array{1.f, 5.f, 20.f}));
    const LootDropDataShopItem mythic(&Catalogue().shop_Cars[6]), common(&Catalogue().shop_Cars[0]);
    drawn.SaveLoot(mythic, true, true);
    EXPECT_EQ(counters(), (std::array{1.f, 5.f, 40.f}));
    drawn.Clear();
    drawn.SaveLoot(common, true, true);
    EXPECT_EQ(counters(), (std::array{1.f, 4.f, 19.f}));
    EXPECT_EQ(drawn.cardsCount(), 1);

    // Rarities with a lower counter are drawn more often.
    std::array<int, 3> came{};
    for (int i = 0; i < 20000; ++i)
    {
        const Rarity rarity = LootBoxController::RandomizeRarity();
        ++came[std::size_t(rarity)];
        drawn.SaveLoot(*LootBoxController::GetPossibleList(nullptr, rarity, 10)[0], false, false);
    }
    EXPECT_GT(came[0], came[1]);
    EXPECT_GT(came[1], came[2]);
    EXPECT_GT(came[2], 0);
}

TEST_F(LootTest, ReceivedCardsAreAddedToTheProfile)
{
    const auto cards = LootBoxController::OpenBox(1, 3);
    LootBoxController::Recive(cards);
    EXPECT_EQ(Player().GetGold(), cards[0].count());
    for (std::size_t i = 1; i < cards.size(); ++i)
    {
        const auto& item = static_cast<const LootDropDataShopItem&>(*cards[i].data());
        EXPECT_GE(item.hasCount(), cards[i].count());
    }

    LootDropDataBoosterPack pack;
    pack.AddBooster(BoosterType::rewards, 2);
    pack.AddBooster(BoosterType::reload, 1);
    pack.Recive(7);
    LootDropDataBooster(&Catalogue().boosters[0]).Recive(5);
    EXPECT_EQ(Player().data.GetBoosterCount(BoosterType::rewards), 3);
    EXPECT_EQ(Player().data.GetBoosterCount(BoosterType::reload), 1);
    EXPECT_TRUE(Player().data.ConsumeBooster(BoosterType::reload));
    EXPECT_FALSE(Player().data.ConsumeBooster(BoosterType::reload));
}

TEST_F(LootTest, WinBoxIsGrantedOncePerDay)
{
    for (int i = 0; i < 12; ++i)
        EXPECT_EQ(Player().cariera.TryReciveWin(), i < 10);
    CollectibleBoxSave& box = Player().cariera.GetWINbox();
    const int draws = Items().lootBoxSaves().cardsCount();
    EXPECT_TRUE(box.Consume());
    EXPECT_GT(Items().lootBoxSaves().cardsCount(), draws);
    EXPECT_FALSE(box.Consume());
    EXPECT_FALSE(Player().cariera.TryReciveWin()); // not before the next day
    Pass(12 * OneHour);
    EXPECT_TRUE(Player().cariera.TryReciveWin());
}

TEST_F(LootTest, NewUpgradePricesApplyToExistingPlayers)
{
    Player().Save();
    Frame();
    auto& shipped = Catalogue().lootBoxSettings.defaultConfig;
    const auto before = shipped;
    shipped[1][0] = 77;
    Restart();
    Player();
    EXPECT_EQ(LootBoxLibrary::instance().GetCraftCount(1), 77);
    shipped = before;
}

// Downloaded tables are stored and used at every later start, so invalid ones must be rejected.
TEST_F(LootTest, RemoteTablesAreValidated)
{
    const auto row = [](int level, int parts) { return Join("\n", level, ",", parts, ",1,10,2,20,3,30"); };
    EXPECT_TRUE(Loot().ApplyCraftSettings("header" + row(0, 2) + row(1, 5) + row(2, 9)));
    EXPECT_EQ(Loot().MaxLevel(), 2);
    EXPECT_EQ(Loot().GetCraftCost(1, Rarity::mythic), 30);
    EXPECT_EQ(Loot().GetCraftCount(9), 9); // an item above the highest level
    for (const std::string& wrong : {std::string("header"), "header" + row(0, 2), "header" + row(0, 0) + row(1, 1),
                                     "header" + row(0, 1) + row(1, -1), "header" + row(0, 1) + row(1, 1) + "\n",
                                     std::string("header\n0,1,1\n1,1,1")})
        EXPECT_FALSE(Loot().ApplyCraftSettings(wrong)) << wrong;
    EXPECT_EQ(Loot().MaxLevel(), 2);

    ShopGear& gear = Catalogue().GetFrontGear(3);
    EXPECT_TRUE(
        Loot().ApplyLootConfig("header\nfrontGear,x,3, rare ,4\r\ncount,x,1,common,1\nfrontGear,x,99,common,1"));
    EXPECT_EQ(std::pair(gear.rarity(), gear.league()), std::pair(Rarity::rare, 4));
    for (const char* wrong : {"h\nfrontGear,x,3,rare,11", "h\nfrontGear,x,3,rare,-1", "h\nfrontGear,x,3,count,1",
                              "h\nbicycle,x,3,rare,1", "h\nfrontGear,x,3,rare"})
        EXPECT_FALSE(Loot().ApplyLootConfig(wrong)) << wrong;

    gear.SetLootValues(Rarity::mythic, 7);
    Restart();
    EXPECT_EQ(Loot().MaxLevel(), 2);
    EXPECT_EQ(gear.league(), 4);
    gear.SetLootValues(Rarity::rare, 7); // the value in the catalogue
}
