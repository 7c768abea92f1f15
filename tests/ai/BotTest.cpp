#include "../combat/Fight.h"
#include "ai/AI_Autonom.h"
#include "ai/AI_BotManager.h"
#include "ai/AI_Generator.h"
#include "ai/GenTreeAI.h"
#include "ai/Graph.h"
#include "combat/PowerUpsManager.h"
#include "engine/storage/Files.h"
#include "engine/storage/ObjectGraph.h"
#include "modes/PreloaderMapSet.h"
#include "profile/DriverData.h"
#include "profile/LootBoxLibrary.h"
#include "spare/BotPowerCalculator.h"
#include <set>

// -------------------------------------------------------------------------------------------------------- on the road
struct BotTest : Fight
{
    // All bots are disabled. Tests call the functions of player 1's bot directly.
    AI_Deathmatch& Bot()
    {
        AI_Deathmatch& bot = *round->Owner().GetAll<AI_Deathmatch>()[1];
        bot.abilitysRandom = 1;
        return bot;
    }
    bool Fires(Vector3 target, float speed)
    {
        Place(1, {0, 0.1f, 0}, 0, 5);
        Place(2, target, 90, speed);
        PowerUpsManager::PowerUp& gun = *round->players[1]->powerups->powerups[0];
        gun.count = 1, gun.delay = 0;
        for (int look = 0; look < 200; ++look)
            Bot().CheckAbilitysUse();
        return gun.count < 1;
    }
};

TEST_F(BotTest, FiresAtMovingTargetsAheadWithinRange)
{
    Place(0, {500, 0.1f, 500});
    Place(3, {-500, 0.1f, -500});
    const struct
    {
        Vector3 target;
        float speed;
        bool fires;
    } cases[] = {
        {{0, 0.1f, 20}, 10, true}, {{15, 0.1f, 15}, 10, true}, {{0, 0.1f, 35}, 10, false}, {{0, 0.1f, -20}, 10, false}};
    for (const auto& [target, speed, fires] : cases)
        EXPECT_EQ(Fires(target, speed), fires) << target.x << ", " << target.z;
    round->players[2]->currentCar->Owner().SetLayer(Constants::LayerInvul);
    EXPECT_FALSE(Fires({0, 0.1f, 20}, 10)) << "cars that have just respawned can't be targeted";
}

TEST_F(BotTest, KeepsItsPathWhenTheTargetIsUnreachable)
{
    Place(1, {0, 0.1f, 0});
    Graph& roads = NewObject("Roads").Add<Graph>();
    roads.AddNext({0, 0, 10}, /*oneDirection=*/true, /*newWay=*/true);
    roads.AddNext({0, 0, 90}, true, false);
    roads.AddNext({50, 0, 10}, true, true); // not connected to the road
    Bot().SetPublucGraph(&roads);
    Bot().BuildWayTo({0, 0, 90});
    Bot().BuildWayTo({50, 0, 10});
    EXPECT_FLOAT_EQ(Bot().GetTargetForAI().z, 90);
}

struct AutopilotTest : WithRound
{
};

TEST_F(AutopilotTest, DrivesFiresAndRespawnsWithoutARound)
{
    World::Load("TestTrack");
    Run(0.5f);
    World::Find("GameGUI_edit")->SetActive(false);
    CarScript& car = *World::FindOne<CarScript>();
    AI_Autonom& bot = car.Owner().Add<AI_Autonom>();
    bot.myCar = car;
    const Vector3 start = car.Owner().Position();
    Run(12);
    EXPECT_GT(Distance(car.Owner().Position(), start), 50);
    ASSERT_EQ(bot.CompletePlayers().size(), 1u);
    bot.LaunchMine();
    EXPECT_LT(bot.botPlayerIndex->powerups->powerups[1]->count, bot.botPlayerIndex->powerups->powerups[1]->maxCount);
    car.InstantSelfKill(DamageType::car, false);
    Run(0.1f);
    EXPECT_TRUE(car.isDestroyed);
    Run(6);
    EXPECT_FALSE(car.isDestroyed);
    EXPECT_GT(Length(car.cachedRigidBody()->Velocity()), 5);
}

// --------------------------------------------------------------------------------------------------------- generation
struct GeneratorTest : WithPlayer
{
};

TEST_F(GeneratorTest, BotPowerGrowsWithThePlayersTrophies)
{
    const auto power = [](int trophies)
    {
        float sum = 0;
        for (int i = 0; i < 200; ++i)
        {
            const AI_BotData bot = AI_Generator::GenerateBotData(trophies);
            EXPECT_EQ(bot.carProfile.customization.upgradeLvl, bot.carProfile.level)
                << "the car must use the generated level";
            const ShopItemObj& weapon = Library::instance().shop_PowerUpFire.at(std::size_t(bot.weaponSkill));
            sum += LootBoxLibrary::CalculatePower(weapon.rarity(), weapon.league(), bot.LVLweaponSkill);
        }
        return sum / 200;
    };
    const AI_BotData first = AI_Generator::GenerateBotData(100);
    EXPECT_EQ(first.weaponSkill + first.LVLweaponSkill + first.dropSkill + first.supportSkill, 0);
    const float early = power(150), late = power(1500), last = power(6000);
    EXPECT_LT(early, late);
    EXPECT_LT(late, last);
}

TEST_F(GeneratorTest, ItemsAreChosenByPowerAndLeague)
{
    std::vector<ShopItemObj*> list = Catalogue().GetShopItemsByType(ShopItemTypes::frontGear);
    for (int i = 0; i < 100; ++i)
    {
        const auto [index, level] = AI_Generator::GenerateFromList(list, {0.3f, 0.5f}, -1);
        const ShopItemObj& item = *Catalogue().GetShopItemOfTypeByIndex(ShopItemTypes::frontGear, index);
        const float power = LootBoxLibrary::CalculatePower(item.rarity(), item.league(), level);
        EXPECT_TRUE(power >= 0.3f && power <= 0.5f) << item.itemName << " at level " << level;
        EXPECT_LT(level, LootBoxLibrary::instance().MaxLevel());
    }
    const auto nothing = AI_Generator::GenerateFromList(list, {2, 3}, -1);
    EXPECT_EQ(nothing.index, list[0]->index) << "the first item if none is suitable";
    EXPECT_EQ(nothing.level, 0);
}

TEST_F(GeneratorTest, OpponentsKeepTheirColorsAndNeverUseThePlayers)
{
    BotLineUp bots = BotTable::instance().raceLineUps[0];
    const auto paints = [&]
    {
        AI_Generator::ChooseLooks(bots);
        std::vector<int> worn;
        for (std::size_t i = 1; i < bots.bots.size(); ++i)
            worn.push_back(bots.bots[i].carProfile.customization.usedColor);
        return worn;
    };
    const std::vector<int> first = paints();
    EXPECT_EQ(paints(), first);
    EXPECT_EQ(std::set(first.begin(), first.end()).size(), first.size());
    Player().inventory().GetCar(Player().data.currentCar)->customization.usedColor = first[0];
    EXPECT_EQ(std::ranges::count(paints(), first[0]), 0);
}

TEST_F(GeneratorTest, RaceDifficultyFollowsThePlayersCarAndForm)
{
    PlayerScriptCariera& cariera = Player().cariera;
    const std::vector<BotLineUp>& all = BotTable::instance().raceLineUps;
    const auto lineUp = [&all]
    {
        const auto cars = [](const BotLineUp& bots) // cars and levels, which don't depend on the bots' looks
        {
            std::vector<int> drives;
            for (const AI_BotData& bot : bots.bots)
                drives.push_back(100 * bot.carProfile.index + bot.carProfile.customization.upgradeLvl);
            return drives;
        };
        return std::ranges::find(all, cars(AI_Generator::ForQuickRace(GameType::race)), cars) - all.begin();
    };
    constexpr int first = 0, third = 2;
    const auto race = [&cariera](int place)
    { cariera.CountRace(place, AI_Generator::RelativePower(*Driver::CreateDriver(false))); };
    cariera.SetTrophys({100'000, 100'000, 5000, 2500});
    EXPECT_EQ(lineUp(), 0) << "the league doesn't matter";
    for (int won = 0; won < 12; ++won)
        race(first);
    EXPECT_EQ(lineUp(), 1) << "the difficulty follows the form only partly";
    for (int lost = 0; lost < 100; ++lost)
        race(third);
    EXPECT_EQ(lineUp(), 0);
    EXPECT_LT(AI_Generator::ForQuickRace(GameType::race).botFavoriteSpeedMin, all[0].botFavoriteSpeedMin - 0.1f)
        << "players who keep losing need slower opponents than newcomers";
    for (int won = 0; won < 12; ++won)
        race(first);
    EXPECT_EQ(lineUp(), 1) << "improving players are recognised quickly";

    const auto speed = [&cariera]
    {
        cariera.raceForm = 0;
        return AI_Generator::ForQuickRace(GameType::race).botFavoriteSpeedMin;
    };
    int& level = Player().inventory().GetCar(Player().data.currentCar)->level;
    level = 9;
    EXPECT_EQ(speed(), all[0].botFavoriteSpeedMin) << "upgrades first give the player an advantage";
    for (int races = 0; races < 10; ++races)
        race(first);
    const float grown = speed();
    EXPECT_GT(grown, all[0].botFavoriteSpeedMin) << "the difficulty has adapted to the better car";
    level = 0;
    EXPECT_EQ(speed(), grown) << "otherwise a worse car would win more often";
}

TEST_F(GeneratorTest, CarsMatterLessForOpponentsAfterDefeats)
{
    PlayerScriptCariera& cariera = Player().cariera;
    const auto gain = [&cariera](int form) // in the opponents' speed, when the player gets a better car
    {
        constexpr float first = 4.9f, upgraded = 5.9f; // power of the car
        cariera.raceForm = form;
        cariera.racePower = first;
        const float speed = AI_Generator::ForQuickRace(GameType::race).botFavoriteSpeedMin;
        cariera.racePower = upgraded;
        EXPECT_EQ(AI_Generator::ForCampaign(GameType::race, 0).botFavoriteSpeedMin,
                  AI_Generator::ForQuickRace(GameType::race).botFavoriteSpeedMin);
        return AI_Generator::ForQuickRace(GameType::race).botFavoriteSpeedMin - speed;
    };
    EXPECT_GT(gain(0), 0.1f);
    EXPECT_GT(gain(-4), 0.1f);
    EXPECT_EQ(gain(PlayerScriptCariera::LowestForm), 0) << "weak drivers gain little from a better car";
}

TEST_F(GeneratorTest, ChallengePaceFollowsThePlayersFormAndStartsEasy)
{
    PlayerScriptCariera& cariera = Player().cariera;
    const auto pace = [&](int trophies, int form)
    {
        cariera.SetTrophys({trophies, trophies, 10, 5});
        cariera.raceForm = form;
        return AI_Generator::ForChallenge().botFavoriteSpeedMin;
    };
    EXPECT_EQ(pace(500, 0), AI_Generator::ForQuickRace(GameType::race).botFavoriteSpeedMin);
    EXPECT_GT(pace(500, 4), pace(500, 0) + 0.05f);
    EXPECT_LT(pace(1000, -4), pace(1000, 4) - 0.1f);
    for (const int form : {-4, 4})
        EXPECT_LT(pace(50, form), 0.85f);
}

TEST_F(GeneratorTest, CompletedContractLevelsHaveEqualOpponents)
{
    Player().cariera.SetTrophys({2400, 2400, 100, 50});
    const auto pace = [](bool hasLastStar)
    {
        PreloaderMapSet first(*Template("Football_00").Get<GameMissionController>(), {}, {true, hasLastStar});
        first.SetCampain(0, 0, 1);
        return first.Bots().botFavoriteSpeedMin;
    };
    EXPECT_EQ(pace(false), BotTable::instance().lineUps.front().botFavoriteSpeedMin);
    EXPECT_EQ(pace(true), BotTable::instance().lineUps.back().botFavoriteSpeedMin);
}

TEST_F(GeneratorTest, OpponentsLookDifferentWithoutGainingPower)
{
    const auto armour = [](const AI_BotData& bot)
    {
        const CarCustomization& worn = bot.carProfile.customization;
        float power = 0;
        for (const auto& [type, index, level] :
             {std::tuple(ShopItemTypes::frontGear, worn.usedFrontGear, worn.usedFrontGearLvl),
              std::tuple(ShopItemTypes::sideGear, worn.usedSideGear, worn.usedSideGearLvl),
              std::tuple(ShopItemTypes::backGear, worn.usedBackGear, worn.usedBackGearLvl)})
        {
            const ShopItemObj& item = *Catalogue().GetShopItemOfTypeByIndex(type, index);
            power += LootBoxLibrary::CalculatePower(item.rarity(), item.league(), level);
        }
        return power;
    };
    for (int lineUp = 0; lineUp < int(BotTable::instance().raceLineUps.size()); ++lineUp)
    {
        Player().cariera.raceForm = int(std::ceil(float(lineUp) / BotTable::instance().raceLineUpPerWin));
        const BotLineUp bots = AI_Generator::ForQuickRace(GameType::race);
        std::set<int> colors;
        std::set<std::string> names;
        for (std::size_t i = 0; i < bots.bots.size(); ++i)
        {
            colors.insert(bots.bots[i].carProfile.customization.usedColor);
            names.insert(bots.bots[i].botName);
            EXPECT_NEAR(armour(bots.bots[i]), armour(BotTable::instance().raceLineUps[std::size_t(lineUp)].bots[i]),
                        0.031f);
        }
        EXPECT_EQ(colors.size(), 6u);
        EXPECT_EQ(names.size(), 6u);
    }
}

TEST_F(GeneratorTest, PowerPercentageSelectsWeaponsAndGears)
{
    using Calculator = BotPowerCalculator;
    for (int draw = 0; draw < 20; ++draw)
    {
        const Calculator::Weapon weak = Calculator::GetWeapon(0.3f, Calculator::firePowerUps);
        EXPECT_EQ(weak.tier, 0);
        EXPECT_EQ(weak.level, 2);
        const Calculator::Weapon strong = Calculator::GetWeapon(0.95f, Calculator::dropPowerUps);
        EXPECT_GE(strong.tier, 1);
        EXPECT_EQ(strong.level, 4);
        const int gear = Calculator::GetRandomParam({0.1f, 0.4f, 0.8f, 0.9f}, {0.35f, 0.45f});
        EXPECT_TRUE(gear == 1 || gear == 2) << "one that fits, or the next better one";
        const DriverData driver = Calculator::GenerateDriver(float(draw) * 5);
        EXPECT_TRUE(Catalogue().GetCar(driver.carModel).enabled);
    }
    EXPECT_EQ(BotBalance::GetRelativePowerForRace(BotBalance::kRacesCount), BotBalance::kMaxPower);
}

TEST_F(GeneratorTest, UpgradePointsAreSpentOnTheCarOnly)
{
    GenTreeAI tree;
    tree.points = 400;
    tree.AllocatePoint();
    EXPECT_EQ(tree.points, 0);
    EXPECT_EQ(tree.carUpgradeSpeed.points + tree.carUpgradeAcceleration.points + tree.carUpgradeDurability.points +
                  tree.carUpgradeHandling.points,
              400);
    EXPECT_GT(tree.carUpgradeSpeed.points, tree.carUpgradeHandling.points);
}

TEST_F(GeneratorTest, KnockOutRewardsAreMultiplesOfFive)
{
    Driver driver("bot", DriverData());
    const int gold = AI_Generator::GetDriverCost(driver);
    EXPECT_EQ(gold % 5, 0);
    driver.customization.upgradeLvl = 9;
    driver.customization.usedFrontGearLvl = 9;
    EXPECT_GT(AI_Generator::GetDriverCost(driver), gold);
    driver.carModel = -1;
    EXPECT_EQ(AI_Generator::RelativePower(driver), 0) << "a truck";
}

TEST_F(GeneratorTest, BotRosterIsSavedUnchanged)
{
    AI_BotManager& roster = NewObject("Roster").Add<AI_BotManager>();
    roster.aliveBots.resize(2);
    roster.aliveBots[1].botName = "Ada";
    const AI_BotData& bot = roster.GetBotData(1);
    EXPECT_EQ(bot.botName, "Ada") << "only its car is generated";
    const std::string file = Files::Private("bots");
    roster.StartRoutine(roster.SaveFile(file));
    World::RunFrame(0.2f);
    std::vector<SavedBot> read;
    EXPECT_EQ(ReadGraph(Files::Read(file).value_or(""), read), "");
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(read[1].botName, "Ada");
    EXPECT_EQ(read[1].carProfile.index, bot.carProfile.index);

    const int errors = LoggedErrors();
    EXPECT_EQ(AI_BotManager::BotName(20), "ErrMac");
    EXPECT_EQ(LoggedErrors(), errors + 1);
    const std::vector<std::string> names = AI_BotManager::GetBotNames(6);
    EXPECT_EQ(std::set(names.begin(), names.end()).size(), 6u);
}
