#include "app/Constants.h"
#include "app/LaunchOptions.h"
#include "app/ProfileStatistic.h"
#include "engine/storage/FolderLock.h"
#include "Player.h"
#include "profile/AndroidCloudSave.h"
#include "profile/Campaign.h"
#include "profile/DriverData.h"
#include "profile/StatSystem.h"
#include "profile/TestDriveOffer.h"
#include "round/Driver.h"
#include "ui/ModalWindows.h"
#include <filesystem>
#include <fstream>

struct ProfileTest : WithPlayer
{
    static void Damage(const std::string& name, auto&& change)
    {
        std::string bytes = *Files::Read(Files::Private(name));
        change(bytes);
        std::ofstream(Files::Private(name), std::ios::binary) << bytes;
    }
};

TEST_F(ProfileTest, NewPlayersHaveACompleteLoadout)
{
    EXPECT_EQ(Player().GetGold(), 0);
    EXPECT_EQ(Player().level(), 1);
    EXPECT_EQ(Player().league(), 1);
    EXPECT_TRUE(Items().IsHaveCar(0));
    EXPECT_FALSE(Items().IsHaveCar(1));
    for (const auto type :
         {ShopItemTypes::frontGear, ShopItemTypes::sideGear, ShopItemTypes::backGear, ShopItemTypes::wheels,
          ShopItemTypes::powerUpFire, ShopItemTypes::powerUpDrop, ShopItemTypes::powerUpBuff, ShopItemTypes::car})
        EXPECT_EQ(Items().GetItem(type, 0)->cardsCount, 1) << int(type);
    EXPECT_TRUE(Catalogue().shop_Cars[0].decals[0].IsOwned());
    EXPECT_EQ(Player().data.GetCurrentCarCustomization().GetPerkValue(Perk::BonusType::BonusCoins), 25);
}

TEST_F(ProfileTest, ProgressSurvivesARestart)
{
    const KnownMissions known;
    MissionManager& missions = MissionManager::instance();
    missions.UpdateMissions();
    missions.StartRoutine(missions.UpdateTimeLimitedEvents());
    Player().AddGold(5000, false);
    Player().AddCry(20, false);
    Player().cariera.AddTrophys(1);

    ShopCar& car = Catalogue().shop_Cars[2];
    car.AddCards(3);
    const int price = car.NeedUpgradeCost();
    ASSERT_TRUE(car.Upgrade());
    const int upgraded = Player().GetRate();
    Player().data.currentCar = 2;

    Items().AddLootBox();
    ASSERT_TRUE(Items().GetBox(0)->BeginOpen());
    Items().AddLootBox(1);

    for (const char* key : {"FinishRaces", "KillRocket"})
        missions.AddEventAction(key, 1);
    missions.AddEventAction("UseNitro", 3); // completes the first mission
    missions.AddEventAction("KillRam", 1);  // first task of the second mission

    Player().SetContractMapComplete(0, 1, 0, 2);
    Player().cariera.SetContractTaskComplete(0, 0, 1, 3);
    Player().SetNewName("Гайка");
    Frame();

    const int gold = Player().GetGold(), xp = Player().GetRate(), trophies = Player().cariera.trophies();
    Player().AddGold(1, false); // not saved yet when the power fails
    Restart();

    EXPECT_EQ(Player().GetGold(), gold);
    EXPECT_EQ(gold, 5000 - price);
    EXPECT_EQ(Player().GetCry(), 20);
    EXPECT_EQ(Player().GetRate(), xp);
    EXPECT_EQ(xp, upgraded + 60) << "XP of the mission";
    EXPECT_EQ(Player().cariera.trophies(), trophies);
    EXPECT_EQ(Player().GetCurrentCar()->index, 2);
    EXPECT_EQ(Catalogue().shop_Cars[2].GetLevel(), 1);
    EXPECT_EQ(Catalogue().shop_Cars[2].GetPartsCount(), 1);
    EXPECT_EQ(Items().boxesCount(), 2);
    EXPECT_TRUE(Items().GetBox(0)->IsOnOpening());
    EXPECT_FALSE(Items().GetBox(1)->isDateAssigned());
    EXPECT_EQ(Player().data.name, "Гайка");
    EXPECT_EQ(Player().GetTotalContractStarsCount(), 1);
    EXPECT_EQ(Player().GetContractSave(0, 0)->GetSubContractSave(1).bestPlace, 2);

    Mission* mission = MissionManager::instance().GetMission();
    ASSERT_TRUE(mission);
    EXPECT_EQ(Player().data.missionsCompleted, 1);
    EXPECT_TRUE(mission->submissions()[0]->IsCompleted());
    EXPECT_FALSE(mission->submissions()[1]->IsCompleted());
}

TEST_F(ProfileTest, SavingStartsWithTheFirstTutorial)
{
    Files::SetPrivateFolder("");
    Preferences::Load();
    Restart();
    Player().AddGold(100, false);
    Frame();
    EXPECT_FALSE(std::filesystem::exists(Files::Private("save.txt")));

    Player().cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::Intro);
    Frame();
    EXPECT_TRUE(std::filesystem::exists(Files::Private("save.txt")));
    Player().AddGold(100, false); // between two tutorials: only saved when the next one is completed
    Frame();
    Restart();
    EXPECT_EQ(Player().GetGold(), 100);
    EXPECT_FALSE(Player().data.isSavesEnabled());
    EXPECT_FALSE(Player().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::Hunt));

    // A good place in a tutorial race completes ShowMVP before the last tutorial.
    Player().cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::ShowMVP);
    Frame();
    Player().AddGold(100, false); // in the middle of the next tutorial
    Player().AddRate(30);
    Frame();
    World::NotifyQuit(); // saves the settings
    Restart();
    EXPECT_EQ(Player().GetGold(), 100);
    EXPECT_EQ(Player().GetRate(), 0);
    EXPECT_EQ(Preferences::GetInt("ID_KeyXP"), 0) << "they will be earned again";

    Player().cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::NewModes);
    Frame();
    Restart();
    EXPECT_TRUE(Player().data.isSavesEnabled());
}

TEST_F(ProfileTest, TutorialsCanBeSkippedAtLaunch)
{
    Files::SetPrivateFolder("");
    Preferences::Load();
    Restart();
    launchOptions.tutorialsDone = true;
    Player().AddGold(10, false);
    Frame();
    Restart();
    EXPECT_EQ(Player().GetGold(), 10);
    using Tutorials = PlayerScriptCariera::Tutorials;
    EXPECT_TRUE(Player().cariera.CheckTutorial(Tutorials::Intro));
    EXPECT_TRUE(Player().cariera.CheckTutorial(Tutorials::ShowMVP));
    EXPECT_FALSE(Player().cariera.CheckTutorial(Tutorials::Delivery))
        << "its rules are explained before the first delivery";
    EXPECT_FALSE(Player().cariera.CheckTutorial(Tutorials::Hunt));
}

TEST_F(ProfileTest, LateTutorialsDoNotDisableSaving)
{
    Player().cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::Intro); // completed while it was being skipped
    EXPECT_TRUE(Player().data.isSavesEnabled());
}

TEST_F(ProfileTest, NewerProfilesFallBackToAvailableItems)
{
    Player().data.currentCar = Player().data.weaponSkill = Player().data.currentCustomization.usedBackGear = 99;
    Items().cars.emplace_back(99);
    // Damaged: there is a colour with this index, but no car.
    Items().cars.emplace_back(11).itemType = ShopItemTypes::color;
    Player().Save();
    Frame();
    Restart();
    EXPECT_EQ(Items().cars.size(), 1u);
    EXPECT_TRUE(Player().GetCurrentCar());
    EXPECT_EQ(DriverData::OfPlayer().fireWeapIndex, 0);
    EXPECT_GT(Player().data.GetCurrentCarCustomization().GetGearsPower(), 0);
}

TEST_F(ProfileTest, OlderVersionsKeepUnknownItems)
{
    Library& catalogue = Catalogue();
    catalogue.shop_Cars.back().AddCards(5);
    catalogue.shop_BackGears.back().AddCards(5);
    catalogue.shop_PowerUpDrop.back().AddCards(5);
    Player().Save();
    Frame();
    const auto parts = []
    {
        Restart();
        const Library& all = Catalogue();
        return std::array{Items().CraftPartsCount(ShopItemTypes::car, int(all.shop_Cars.size()) - 1),
                          Items().CraftPartsCount(ShopItemTypes::backGear, int(all.shop_BackGears.size()) - 1),
                          Items().CraftPartsCount(ShopItemTypes::powerUpDrop, int(all.shop_PowerUpDrop.size()) - 1)};
    };
    const auto before = parts();
    EXPECT_GE(std::ranges::min(before), 4);

    ShopCar car = std::move(catalogue.shop_Cars.back());
    ShopGear gear = std::move(catalogue.shop_BackGears.back());
    ShopPowerUp weapon = std::move(catalogue.shop_PowerUpDrop.back());
    catalogue.shop_Cars.pop_back();
    catalogue.shop_BackGears.pop_back();
    catalogue.shop_PowerUpDrop.pop_back();
    catalogue.ValidateIndexesAll();
    for (int start = 0; start < 2; ++start)
    {
        EXPECT_EQ(parts(), (std::array{0, 0, 0}));
        EXPECT_EQ(Items().cars.size(), 1u);
        Frame();
    }
    catalogue.shop_Cars.push_back(std::move(car));
    catalogue.shop_BackGears.push_back(std::move(gear));
    catalogue.shop_PowerUpDrop.push_back(std::move(weapon));
    catalogue.ValidateIndexesAll();
    EXPECT_EQ(parts(), before);
}

TEST_F(ProfileTest, DisabledItemsAreUnequipped)
{
    ShopItemObj* const items[] = {&Catalogue().shop_Cars[2], &Catalogue().shop_PowerUpFire[1],
                                  &Catalogue().shop_SideGears[1], &Catalogue().shop_Whells[1]};
    for (ShopItemObj* item : items)
        item->AddCards(1);
    PlayerScriptData& data = Player().data;
    data.currentCar = 2;
    data.weaponSkill = data.currentCustomization.usedSideGear = data.currentCustomization.usedWheel = 1;
    data.dropSkill = 1;
    CarCustomization& worn = Items().GetCar(2)->customization;
    worn.usedColor = 3, worn.usedDecal = 99; // from a newer version
    Player().Save();
    Frame();
    for (ShopItemObj* item : items)
        item->enabled = false;
    Catalogue().shop_Colors[3].enabled = false;
    Restart();
    EXPECT_EQ(Items().GetCar(2)->customization.usedColor, Catalogue().shop_Cars[2].defaultColor);
    Catalogue().shop_Colors[3].enabled = true;
    EXPECT_EQ(Items().GetCar(2)->customization.usedDecal, 0);
    for (ShopItemObj* item : items)
    {
        EXPECT_FALSE(item->IsUsed()) << item->itemName;
        item->enabled = true;
    }
    EXPECT_EQ(Player().data.dropSkill, 1);
    EXPECT_TRUE(Items().IsHaveCar(2)) << "once it is enabled again";
}

TEST_F(ProfileTest, DamagedSavesFallBackToTheLastGoodCopy)
{
    for (const int damage : {0, 1, 2})
    {
        Player().SetGold(100);
        Player().Save();
        Frame();
        Player().BuyByGold(60);
        Catalogue().shop_Whells[1].AddCards(1);
        Player().Save();
        Frame();
        Damage("save.txt",
               [&](std::string& bytes)
               {
                   if (damage == 0)
                       bytes.resize(bytes.size() / 2);
                   else if (damage == 1)
                       bytes[bytes.size() / 2] ^= 1; // a single wrong bit
                   else
                       bytes = *Files::Read(Files::Private("cariera.txt"));
               });
        Restart();
        EXPECT_EQ(Player().GetGold(), 100) << damage; // gold and items come from the same copy
        EXPECT_FALSE(Catalogue().shop_Whells[1].IsOwned());
        EXPECT_TRUE(std::filesystem::exists(Files::Private("save.txt.broken")));
    }
}

TEST_F(ProfileTest, CareerAndInventoryComeFromTheSameSave)
{
    for (const char* damaged : {"cariera.txt", "save.txt"})
    {
        const int trophies = Player().cariera.trophies(), gold = Player().GetGold();
        Player().Save();
        Frame();
        Player().cariera.AddTrophys(1);
        Player().AddGold(50, false);
        Frame();
        Damage(damaged, [](std::string& bytes) { bytes.resize(bytes.size() / 2); });
        Restart();
        EXPECT_EQ(Player().cariera.trophies(), trophies) << damaged;
        EXPECT_EQ(Player().GetGold(), gold) << damaged;
    }
    Player().KillSave();
    Player().Save();
    Frame();
    for (const char* lost : {"save.txt", "save.txt.old"})
        std::filesystem::remove(Files::Private(lost));
    Restart();
    EXPECT_TRUE(Player().data.isSavesEnabled()) << "there is no tutorial left that would enable it";
}

TEST_F(ProfileTest, AmountsSaturateAtTheMaximum)
{
    for (int gain = 0; gain < 2; ++gain)
    {
        Player().AddGold(2'000'000'000, false);
        Player().AddCry(2'000'000'000, false);
        Player().AddRate(2'000'000'000);
    }
    EXPECT_EQ(std::tuple(Player().GetGold(), Player().GetCry(), Player().GetRate()),
              std::tuple(INT_MAX, INT_MAX, INT_MAX));
    EXPECT_EQ(Preferences::GetInt("ID_KeyXP"), INT_MAX) << "the stored value is limited, too";
    EXPECT_FALSE(Player().BuyByGold(-100));
    EXPECT_FALSE(Player().BuyByCrystals(-100));
}

TEST_F(ProfileTest, SettingsAreSavedWhenTheGameIsPaused)
{
    Frame();
    Preferences::SetInt("isMus", 7);
    World::NotifyPaused(true);
    Restart();
    EXPECT_EQ(Preferences::GetInt("isMus"), 7);
}

// The clock was a year ahead and is correct again at the next start.
TEST_F(ProfileTest, ClockChangesNeverExtendWaitingTimes)
{
    Pass(365 * OneDay);
    Items().AddLootBox();
    LootBoxUnopened& box = *Items().unopenedLootBoxes.back();
    const int length = box.WaitOpen();
    ASSERT_TRUE(box.BeginOpen());
    Items().ClaimTimeItemComplete("free");
    for (int win = 0; win < 10; ++win)
        Player().cariera.TryReciveWin();
    Player().cariera.GetWINbox().Consume();
    const MapsHolderData& maps = MapsHolderData::instance();
    Player().cariera.GetCurrentChallengeMaps(maps);
    Player().Save();
    Frame();

    Pass(-365 * OneDay);
    Restart();
    EXPECT_EQ(Items().unopenedLootBoxes.back()->GetWaitTime(), length * OneSecond);
    EXPECT_LE(Items().GetTimeForClaimFree("free", 60), 60 * OneSecond);
    EXPECT_NE(Player().cariera.GetWINbox().GetStatus(), CollectibleBoxSave::Status::onWait);
    for (const ChallengeSave& slot : Player().cariera.GetCurrentChallengeMaps(maps))
        EXPECT_LT(slot.expireDate(), DateTime::Now() + OneDay);
}

TEST_F(ProfileTest, MoneyIsNotStoredInPlainText)
{
    Player().SetGold(500);
    EXPECT_EQ(Preferences::GetInt("Gold") ^ Preferences::GetInt("GoldKey"), 500);
    EXPECT_GE(Preferences::GetInt("GoldKey"), 70);
    EXPECT_LE(Preferences::GetInt("GoldKey"), 999);
    Preferences::Remove("Gold");
    EXPECT_EQ(Player().GetGold(), 500);

    EXPECT_FALSE(Player().BuyByGold(501));
    EXPECT_TRUE(Player().BuyByGold(500));
    EXPECT_EQ(Player().GetGold(), 0);
}

TEST_F(ProfileTest, HelpersFindTheNextItemAndParseNumbers)
{
    const std::vector<bool> owned{true, false, true, false};
    const struct
    {
        int cur;
        bool useNull;
        int next;
    } cases[] = {{0, false, 2}, {2, false, 0}, {2, true, -1}, {-1, true, 0}};
    for (const auto& [cur, useNull, next] : cases)
        EXPECT_EQ(PlayerScript::GetNextAvaibleProperty(cur, owned, useNull), next) << cur << useNull;
    EXPECT_EQ(PlayerScript::GetNextAvaibleProperty(0, {false, false}, false), -1);
    for (const auto& [text, value] : {std::pair("12", 12), {"-7", -7}, {"12 gold", 0}, {"", 0}, {"99999999999", 0}})
        EXPECT_EQ(PlayerScript::ConvertValue(text), value) << text;
    const std::string hidden = PlayerScript::reverseWithXOR("Gold", 7);
    EXPECT_NE(hidden, "Gold");
    EXPECT_EQ(PlayerScript::reverseWithXOR(hidden, 7), "Gold");
}

TEST_F(ProfileTest, LevelsFollowTheTable)
{
    for (const auto& [xp, level] : {std::pair(0, 1), {99, 1}, {100, 2}, {1100, 3}, {28873899, 69}, {28873900, 70}})
        EXPECT_EQ(PlayerScript::GetLevelByRate(xp), level) << xp;
    int before = 0, after = 0;
    PlayerScript::onRateChange.Add(&Player(), [&](int from, int to) { before = from, after = to; });
    EXPECT_EQ(Player().level(), 1);
    Player().AddRate(1100);
    EXPECT_EQ(Player().level(), 3);
    Player().AddRate(0);
    EXPECT_EQ(std::pair(before, after), std::pair(0, 1100));
}

TEST_F(ProfileTest, TrophiesDependOnTheWinRate)
{
    Constants& constants = Constants::instance();
    const Constants tuned = constants;
    constants.trophiesWin = 30, constants.trophiesFail = 20;
    PlayerScriptCariera& cariera = Player().cariera;
    std::vector<int> leagues;
    PlayerScriptCariera::onGetNewLeague.Add(&Player(), [&](int league) { leagues.push_back(league); });
    EXPECT_EQ(cariera.AddTrophys(0), 0);
    EXPECT_EQ(cariera.AddTrophys(-1), -20);
    EXPECT_EQ(cariera.trophies(), 0); // never negative
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(cariera.AddTrophys(1), 30);
    EXPECT_EQ(leagues, std::vector{2});
    EXPECT_EQ(cariera.AddTrophys(1), 20); // five of six won: further wins are worth less
    EXPECT_EQ(cariera.AddTrophys(-0.5f), -12);
    EXPECT_EQ(cariera.trophiesMax(), 140);
    EXPECT_EQ(PlayerScriptCariera::TrophysChange(1, 100, 0), 45);
    constants = tuned;
}

// ------------------------------------------------------------------------------------------------------------ campaign

TEST_F(ProfileTest, ContractsNeedStarsToUnlockAndElevenToComplete)
{
    PlayerScriptCariera& cariera = Player().cariera;
    EXPECT_TRUE(cariera.IsContractOpened(0, 0));
    EXPECT_FALSE(cariera.IsContractOpened(0, 1));
    EXPECT_FALSE(cariera.IsContractOpened(0, 99));
    EXPECT_TRUE(Player().IsQuickRaceOpened("ID_track_name_Skull_Bend"));
    EXPECT_FALSE(Player().IsQuickRaceOpened("ID_track_name_Neon_Cat_Loop"));
    EXPECT_TRUE(Player().IsQuickRaceOpened("ID_track_name_Hockey"));

    int stars = 0;
    for (int level = 0; level < 3; ++level)
    {
        Player().SetContractMapComplete(0, level, 0, 1);
        for (int task = 0; task < 4 && stars < 11; ++task, ++stars)
        {
            EXPECT_FALSE(cariera.IsContractCompeted(0, 0));
            cariera.SetContractTaskComplete(0, 0, level, task);
        }
    }
    EXPECT_TRUE(cariera.IsContractCompeted(0, 0));
    EXPECT_TRUE(cariera.IsContractOpened(0, 1));
    EXPECT_TRUE(Player().IsQuickRaceOpened("ID_track_name_Neon_Cat_Loop"));

    Player().winSubContractFirstTime = false;
    Player().SetContractMapComplete(0, 0, 0, 3);
    EXPECT_FALSE(Player().winSubContractFirstTime);
    EXPECT_EQ(Player().GetContractSave(0, 0)->GetSubContractSave(0).bestPlace, 1);
}

TEST_F(ProfileTest, ChallengesExpireAndAreReplaced)
{
    PlayerScriptCariera& cariera = Player().cariera;
    const MapsHolderData& maps = MapsHolderData::instance();
    const auto names = [&]
    {
        std::vector<std::string> all;
        for (const ChallengeSave& slot : cariera.GetCurrentChallengeMaps(maps))
            all.push_back(slot.mapIndex());
        return all;
    };
    const auto first = names();
    ASSERT_EQ(first.size(), 3u);
    EXPECT_NE(first[0], first[2]);
    EXPECT_TRUE(maps.Find(first[0])->IsRace());
    EXPECT_FALSE(maps.Find(first[1])->IsRace());
    cariera.CompleteChallengeTawk(0, 1);
    cariera.CompleteChallengeTawk(1, 0);
    Pass(49 * OneMinute);
    EXPECT_EQ(names(), first);
    Pass(2 * OneMinute);
    EXPECT_NE(names()[0], first[0]);
    EXPECT_EQ(names()[2], first[2]);
    EXPECT_FALSE(cariera.IsChallengeComplete(0, 1)); // new challenges start without stars
    EXPECT_TRUE(cariera.IsChallengeComplete(1, 0));
    for (int day = 0; day < 30; ++day, Pass(OneDay))
        EXPECT_NE(names()[0], names()[2]) << day;

    // With few maps there is nothing new to offer, but there still has to be a challenge.
    MapsHolderData few;
    few.quickRaceMaps = {*maps.Find("Desert_Race_03"), *maps.Find("Football_00")};
    cariera.currentChallengeMaps.clear();
    for (int day = 0; day < 2; ++day, Pass(OneDay))
    {
        const auto& slots = cariera.GetCurrentChallengeMaps(few);
        EXPECT_EQ(slots[0].mapIndex(), "Desert_Race_03");
        EXPECT_EQ(slots[1].mapIndex(), "Football_00");
        EXPECT_GT(slots[1].expireDate(), DateTime::Now());
    }
    cariera.GetCurrentChallengeMaps(few);
    few.quickRaceMaps[0] = *maps.Find("Desert_Race_04"); // the other map has been removed
    EXPECT_EQ(cariera.GetCurrentChallengeMaps(few)[0].mapIndex(), "Desert_Race_04");
}

TEST_F(ProfileTest, RecordsKeepTheBestResult)
{
    EXPECT_EQ(Player().GetMapPosition("Desert_Race_03"), 1000);
    Player().SetNewMapRecord("Desert_Race_03", -65000, 3); // race times are stored as negative values
    EXPECT_EQ(Player().GetMapRecord("Desert_Race_03"), 0) << "older versions stored two of three laps this way";
    Player().SetNewMapRecord("Desert_Race_03", -95000, 2);
    Player().SetNewMapRecord("Desert_Race_03", -99000, 1);
    EXPECT_EQ(Player().GetMapRecord("Desert_Race_03"), 95000);
    EXPECT_EQ(Player().GetMapPosition("Desert_Race_03"), 1);
    EXPECT_EQ(PlayerScript::FormatTimeString(OneMinute + 56789012), "01:05.67");
}

TEST_F(ProfileTest, TestDrivesUseTheNextCarOfTheShop)
{
    ASSERT_TRUE(Player().FindTestCar());
    EXPECT_EQ(Player().testCarIndex, 2); // second in shop order
    EXPECT_EQ(Player().testCustomization.upgradeLvl, 2);
    Player().data.racesBeforeSpecialInApp = 3;
    EXPECT_EQ(Driver::CreateTestDriver()->carModel, 2);
    EXPECT_EQ(Player().data.racesBeforeSpecialInApp, 0); // the garage then offers a car
    Preferences::Load();
    EXPECT_EQ(Preferences::GetInt(TestDriveOffer::IsNew), 1) << "also if the game crashes during the drive";
    for (ShopCar& car : Catalogue().shop_Cars)
        car.AddCards(1);
    EXPECT_FALSE(Player().FindTestCar());
}

TEST_F(ProfileTest, BotsAreSlowerAgainstANewCar)
{
    Catalogue().shop_Cars[2].AddCards(1);
    EXPECT_FLOAT_EQ(Player().BotDowngradeSpeedMultipler(), 0.85f);
    for (int round = 0; round < 7; ++round)
        Player().PlayGameWithBots();
    EXPECT_FLOAT_EQ(Player().BotDowngradeSpeedMultipler(), 1);
}

// ------------------------------------------------------------------------------------ cloud saves, resets and failures

TEST_F(ProfileTest, CloudSavesReplaceTheRunningProfile)
{
    std::vector<bool> answers;
    const auto answer = [&](bool done) { answers.push_back(done); };
    Player().AddGold(700, false);
    Player().AddRate(450);
    Catalogue().shop_Whells[1].AddCards(1);
    Frame();
    AndroidCloudSave::Save(answer);
    EXPECT_TRUE(answers.empty()); // services answer asynchronously
    Frame();
    Frame();

    Player().ClearSavesAndAlly();
    EXPECT_EQ(Player().GetGold(), 0);
    AndroidCloudSave::isServiceDown = true;
    AndroidCloudSave::Load(answer);
    Frame();
    Frame();
    EXPECT_EQ(Player().GetGold(), 0);
    AndroidCloudSave::isServiceDown = false;
    AndroidCloudSave::Load(answer);
    Frame();
    Frame();
    EXPECT_EQ(answers, (std::vector{true, false, true}));
    EXPECT_EQ(Player().GetGold(), 700);
    EXPECT_TRUE(Catalogue().shop_Whells[1].IsOwned());
    Restart();
    EXPECT_EQ(Player().GetGold(), 700);
    EXPECT_TRUE(Player().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::ShowMVP));
    EXPECT_NE(ProfileStatistic::GetSaveString().find("#ID_KeyXP~450#"), std::string::npos);
}

TEST_F(ProfileTest, ProfileNamesCannotContainPaths)
{
    PlayerScript::specialKey = "../../best_";
    Player().Save();
    Frame();
    EXPECT_TRUE(std::filesystem::exists(Files::Private("best_save.txt")));
    EXPECT_EQ(PlayerScript::specialKey, "");

    Player().data.SetSavesEnabled(false);
    PlayerScript::specialKey = "later";
    Player().Save();
    EXPECT_EQ(PlayerScript::specialKey, "");
}

TEST_F(ProfileTest, ResettingProgressClearsEverything)
{
    const auto all = [] { return WriteGraph(Player().data) + WriteGraph(Player().cariera); };
    Player().ClearSavesAndAlly();
    const std::string anew = all();
    PlayerScriptData& data = Player().data;
    data.keyEveryDayRewardDate = "yesterday";
    data.keyEveryDayRewardCount = data.scrapsCount = data.gameStarsRate = 4;
    data.isRated = true;
    data.blackMarketSaves.emplace_back();
    data.blackMarketLastCheck = 5;
    data.AddAchivVal("jumps", 7);
    data.BotDowngrade();
    data.adManager();
    Items().AddLootBox(2);
    Player().AddGold(50, false);
    Player().CarrierVisited(0, 1, 2);
    Player().cariera.SetOnGame(true);
    Player().cariera.CompleteChallengeTawk(1, 1);
    Player().testDrive = true;
    StatSystem::AddValue(3, StatisticKeys::Deaths);
    Player().ClearSavesAndAlly();
    EXPECT_EQ(all(), anew);
    EXPECT_FALSE(Player().testDrive);
    EXPECT_EQ(StatSystem::GetInt(StatisticKeys::Deaths), 0);
}

TEST_F(ProfileTest, SavingIsRetriedWhenTheDiskWasFull)
{
    const std::string full = Files::Private("save.txt.new"); // a folder in place of the file makes writing fail
    for (const bool ends : {false, true})
    {
        const int before = Player().GetGold();
        std::filesystem::create_directory(full);
        Player().AddGold(50, false);
        Player().Save();
        Frame();
        EXPECT_TRUE(ModalWindows::IsOpen()) << "the player has to know before quitting";
        std::filesystem::remove(full);
        for (int i = 0; i < 30 && !ends; ++i)
            World::RunFrame(0.1f);
        if (ends)
            World::NotifyQuit();
        Restart();
        EXPECT_EQ(Player().GetGold(), before + 50) << (ends ? "when quitting" : "without any further input");
    }
}

TEST_F(ProfileTest, ResettingProgressOnlyAffectsItsOwnFolder)
{
    const std::string elsewhere = std::filesystem::temp_directory_path() / Join("dromvex-elsewhere-", getpid());
    std::ofstream(elsewhere) << "mine";
    std::filesystem::create_symlink(elsewhere, Files::Private("link"));
    EXPECT_TRUE(LockFolder(Files::Private("")));
    Player().AddGold(50, false);
    Player().ClearSavesAndAlly();
    Frame();
    EXPECT_FALSE(LockFolder(Files::Private(""))) << "the folder is no longer locked against other instances";
    EXPECT_EQ(Files::Read(elsewhere), "mine");
    EXPECT_FALSE(std::filesystem::exists(Files::Private("save.txt")));
    EXPECT_FALSE(std::filesystem::is_symlink(Files::Private("link")));
    std::filesystem::remove(elsewhere);
    Restart();
    EXPECT_EQ(Player().GetGold(), 0);
}
