#include "app/Constants.h"
#include "app/GameConfig.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/interface/Glyphs.h"
#include "engine/storage/Texts.h"
#include "garage/GarageWeapons.h"
#include "levels/LevelData.h"
#include "modes/GameMissionController.h"
#include "Player.h"
#include "profile/Campaign.h"
#include "profile/LootBoxLibrary.h"
#include <nlohmann/json.hpp>
#include <set>

using CatalogueTest = WithPlayer;

TEST_F(CatalogueTest, SteppingWrapsAroundAndSkipsDisabledItems)
{
    Library& library = Catalogue();
    const auto fire = ShopItemTypes::powerUpFire; // the fourth item is disabled; there may be more than four
    const int count = int(library.shop_PowerUpFire.size());
    EXPECT_EQ(library.GetNextValid(fire, 2), count > 4 ? 4 : 0);
    EXPECT_EQ(library.GetPrevValid(fire, 0), count > 4 ? count - 1 : 2);
    EXPECT_EQ(library.GetPrevValid(fire, 1), 0);
    EXPECT_EQ(library.GetNextItemInCategory(0, fire, false), library.GetPrevValid(fire, 0));
    EXPECT_EQ(library.GetNextItemInCategory(1, ShopItemTypes::frontGear, true), 1); // gears have no category
    EXPECT_EQ(library.GetCountInCategory(fire), count - 1);
    EXPECT_TRUE(library.GetShopItemsByType(ShopItemTypes::decal).empty());
    EXPECT_FALSE(library.GetShopItemOfTypeByIndex(ShopItemTypes::car, int(library.shop_Cars.size())));
    EXPECT_FALSE(library.GetShopItemOfTypeByIndex(ShopItemTypes::car, -1));

    const auto cars = library.GetShopItemsByTypeFiltered(ShopItemTypes::car);
    EXPECT_TRUE(std::ranges::is_sorted(cars, {}, &ShopItemObj::showInShopIndex));
    EXPECT_FALSE(std::ranges::is_sorted(cars, {}, &ShopItemObj::index)); // the table is in a different order

    const ShopItemObj* car = &library.shop_Cars[3];
    library.UnloadLibrary();
    EXPECT_EQ(&Library::instance().shop_Cars[3], car); // pointers to items stay valid
}

TEST_F(CatalogueTest, ValuesGrowWithTheLevel)
{
    ShopPowerUp rocket;
    rocket.ability.x = 0.42f, rocket.countOnStart = 2;
    rocket.cooldown = {8, -0.5f}; // half a second less at levels 1, 4 and 8
    std::string bands, counts;
    for (const int level : {0, 1, 3, 4, 7, 8})
        bands += Join(rocket.GetCooldown(level), " ");
    for (const int level : {2, 3, 5, 6})
        counts += Join(rocket.GetCount(level), " ");
    EXPECT_EQ(bands, "8 7.5 7.5 7 7 6.5 ");
    EXPECT_EQ(counts, "2 3 3 4 ");

    const ShopCar& car = Catalogue().shop_Cars[0];
    EXPECT_GT(car.GetCarParamValue(CarParam::Speed, 9), car.GetCarParamValue(CarParam::Speed, 0));
    EXPECT_EQ(car.GetCarParamValue(CarParam(7), 0), 0);
    ShopGear &front = Catalogue().GetFrontGear(0), &back = Catalogue().GetBackGear(0);
    EXPECT_GT(front.GetDamage(0), back.GetDamage(0));
    EXPECT_LT(front.GetArmor(0), back.GetArmor(0));
    EXPECT_EQ(front.GetDamage(0) + back.GetDamage(0), 2 * Catalogue().GetSideGear(0).GetDamage(0));
    EXPECT_EQ(Catalogue().GetFrontGear(1).GetDamageForPlayer(2), Catalogue().GetFrontGear(1).GetDamage(0)); // not owned
}

TEST_F(CatalogueTest, InvalidTableValuesAreRejected)
{
    OverrideData("tables/zz.json", R"([
        {"levelName": "A", "nameDecorative": "ID_nobody", "mode": "rase", "track": "desert-1", "laps": 0},
        {"levelName": "B", "nameDecorative": "ID_GOAL", "track": "dessert-1", "rewardMoney": -1}])");
    std::vector<std::string> errors;
    LogSink before = SetLogSink([&](LogLevel, std::string_view line) { errors.emplace_back(line); });
    std::vector<QuickRaceMap> maps;
    EXPECT_FALSE(ReadTable("tables/zz.json", maps));
    OverrideData("tables/zz.json",
                 R"([{"key": "KillRam", "goal": 0, "rewards": [{"rewardType": "Coin", "count": 4}]}])");
    std::vector<MissionManager::TimeLimitedEventPreset> goals;
    EXPECT_FALSE(ReadTable("tables/zz.json", goals));
    SetLogSink(std::move(before));
    OverrideData("tables/zz.json", std::nullopt);
    EXPECT_EQ(errors,
              (std::vector<std::string>{
                  "tables/zz.json:2: nameDecorative: there is no text \"ID_nobody\"; add it to texts/default.json",
                  "tables/zz.json:2: mode: there is no \"rase\"; write \"race\"",
                  "tables/zz.json:2: laps: 0 is out of range; write 1 to 20",
                  "tables/zz.json:3: track: there is no \"dessert-1\"; write \"desert-1\"",
                  "tables/zz.json:3: rewardMoney: -1 is out of range; write 0 to 100000",
                  "tables/zz.json:1: goal: 0 is out of range; write 0.001 to 1000000",
                  "tables/zz.json:1: rewardType: there is no \"Coin\"; write \"Coins\""}));
}

TEST_F(CatalogueTest, IncompleteItemsAreReported)
{
    ShopDecal& decal = Catalogue().shop_Cars[0].decals[0];
    ShopPowerUp& rocket = Catalogue().shop_PowerUpFire[0];
    const std::string name = std::exchange(decal.itemName, "ID_decal_nobody");
    const std::string icon = std::exchange(rocket.shopIconRes, "rokcet");
    const float ability = std::exchange(rocket.ability.x, 42.0f), cooldown = std::exchange(rocket.cooldown.x, 8000.0f);
    ShopColor& paint = Catalogue().shop_Colors[1];
    const std::string color = std::exchange(paint.itemName, Catalogue().shop_Colors[0].itemName);
    std::vector<ShopDecal> decals = std::exchange(Catalogue().shop_Cars[1].decals, {});
    std::string errors;
    LogSink before = SetLogSink([&](LogLevel, std::string_view line) { errors.append(line) += '\n'; });
    Catalogue().CheckItems();
    decal.itemName = name;
    rocket.shopIconRes = icon;
    rocket.ability.x = ability, rocket.cooldown.x = cooldown;
    paint.itemName = color;
    Catalogue().shop_Cars[1].decals = std::move(decals);
    Catalogue().CheckItems(); // reports nothing now
    SetLogSink(std::move(before));
    for (const char* answer :
         {": ID_fire_rocket has no icon; draw it in icons.svg, named \"rokcet\"\n",
          ": ID_fire_rocket: ability: 42 is out of range; write 0 to 1, a share",
          ": ID_fire_rocket: cooldown at level 0: 8000 is out of range; write 0.1 to 100 seconds\n",
          ": ID_color_marigold is listed twice\n", ": ID_car_impaler has no decals; add one\n",
          ": ID_decal_nobody has no name; add one to texts/gears.json\n",
          ": ID_decal_nobody has no shape; draw it in decals.svg, named \"decal_nobody\"\n"})
        EXPECT_NE(errors.find(answer), std::string::npos) << answer << "\nbut got\n" << errors;
    EXPECT_EQ(std::ranges::count(errors, '\n'), 7) << errors;
}

TEST_F(CatalogueTest, EditingKeepsItemIndicesConsistent)
{
    Library& library = Catalogue();
    const auto names = [&library]
    {
        std::string all;
        for (const ShopItemObj* item : library.GetShopItemsByType(ShopItemTypes::powerUpFire))
            all += Join(item->index, item->itemName, ' ');
        return all;
    };
    const std::string before = names(), first = library.shop_PowerUpFire[0].itemName;
    library.MoveItem(ShopItemTypes::powerUpFire, 0, 2);
    EXPECT_EQ(library.shop_PowerUpFire[2].itemName, first);
    EXPECT_EQ(library.shop_PowerUpFire[2].index, 2);
    library.MoveItem(ShopItemTypes::powerUpFire, 2, -2);
    const int count = int(library.shop_PowerUpFire.size());
    for (const auto& [index, delta] : {std::pair(0, -1), {count - 1, 1}, {-1, 1}, {count + 5, -count - 5}})
        library.MoveItem(ShopItemTypes::powerUpFire, index, delta);
    library.RemoveShopItem(count, ShopItemTypes::powerUpFire); // out of range
    EXPECT_EQ(names(), before);

    ShopPowerUp last = std::move(library.shop_PowerUpFire.back());
    library.RemoveShopItem(count - 1, ShopItemTypes::powerUpFire);
    EXPECT_EQ(library.GetShopItemsByType(ShopItemTypes::powerUpFire).size(), std::size_t(count - 1));
    library.shop_PowerUpFire.push_back(std::move(last));
    Library::SetShopItemWeaponColoredSprite(library.shop_PowerUpFire, {"UI_weapons_8_1"});
    EXPECT_EQ(library.shop_PowerUpFire[0].shopItemColoredSprite, "");
    EXPECT_EQ(library.shop_PowerUpFire[1].shopItemColoredSprite, "UI_weapons_8_1");
    library.ValidateIndexesAll();
    EXPECT_EQ(names(), before);

    std::vector<ShopGear> gears;
    for (const char* name : {"a", "b", "c"})
    {
        ShopGear gear;
        gear.itemName = name;
        gears = Library::AddGear(std::move(gears), std::move(gear));
    }
    gears = Library::RemoveGear(std::move(gears), 1);
    ASSERT_EQ(gears.size(), 2u);
    EXPECT_EQ(gears[1].itemName, "c");
}

// Checks only what the game relies on, not the balance.
TEST_F(CatalogueTest, ItemTablesAreValid)
{
    Library& library = Catalogue();
    const auto item = [&](ShopItemTypes type, int index) { return library.GetShopItemOfTypeByIndex(type, index); };

    // Every new player gets the first item of each kind; test cars carry the third gears.
    for (auto type = ShopItemTypes::frontGear; type <= ShopItemTypes::powerUpBuff; type = ShopItemTypes(int(type) + 1))
        if (type != ShopItemTypes::decal)
        {
            ASSERT_TRUE(item(type, 0)) << int(type);
            EXPECT_TRUE(item(type, 0)->enabled && item(type, 0)->league() == 1) << item(type, 0)->itemName;
            EXPECT_TRUE(!IsGear(type) || item(type, 2)) << int(type);
        }
    // The truck's weapons are looked up by index and never offered.
    for (const auto& [type, index] :
         {std::pair(ShopItemTypes::powerUpFire, 3), {ShopItemTypes::powerUpDrop, 4}, {ShopItemTypes::powerUpBuff, 3}})
        EXPECT_FALSE(item(type, index)->enabled) << item(type, index)->itemName;
    const Color blue = library.shop_Colors[6].color, red = library.shop_Colors[7].color;
    EXPECT_GT(blue.b, blue.r) << "the blue team's paint";
    EXPECT_GT(red.r, red.b) << "the red team's paint";

    std::array<int, 11> opens{};
    std::set<std::string> names;
    for (auto type = ShopItemTypes::frontGear; type <= ShopItemTypes::powerUpBuff; type = ShopItemTypes(int(type) + 1))
        for (const ShopItemObj* each : library.GetShopItemsByType(type))
        {
            EXPECT_TRUE(each->league() >= 0 && each->league() <= 10) << each->itemName;
            EXPECT_TRUE(Texts::Has(each->itemName, "gears")) << each->itemName;
            EXPECT_TRUE(names.insert(each->itemName).second) << each->itemName << " appears twice";
            opens[std::size_t(std::clamp(each->league(), 0, 10))] += each->enabled && type != ShopItemTypes::color;
        }
    for (std::size_t league = 1; league <= 10; ++league)
        EXPECT_GT(opens[league], 0) << "league " << league << " unlocks nothing";
    for (const ShopCar& car : library.shop_Cars)
        EXPECT_FALSE(car.decals.empty()) << car.itemName;

    int gears = 0, decals = 0;
    for (const auto type : {ShopItemTypes::frontGear, ShopItemTypes::sideGear, ShopItemTypes::backGear})
        gears += int(std::ranges::count_if(library.GetShopItemsByType(type), &ShopItemObj::enabled));
    for (const ShopCar& car : library.shop_Cars)
        decals += int(car.decals.size()) - 1; // one comes with the car
    EXPECT_GE(gears - 3, Constants::kAchGears3.need) << "the first three gears don't count";
    EXPECT_GE(decals, Constants::kAchBuyDecols2.need);
    for (const Booster& booster : library.boosters)
        EXPECT_TRUE(booster.boosterType != BoosterType::rewards || booster.value > 1) << "it would reduce the reward";
}

// A power-up that only exists in the table works, but has an empty button and no model in the garage.
TEST_F(CatalogueTest, EveryPowerUpHasAnIconAndAModel)
{
    const auto& shown = Template("GarageWeapons").Get<Boxhold::GarageWeapons>()->weapons;
    for (const auto type : {ShopItemTypes::powerUpFire, ShopItemTypes::powerUpDrop, ShopItemTypes::powerUpBuff})
        for (const ShopItemObj* item : Catalogue().GetShopItemsByType(type))
        {
            const auto isIt = [&](const auto& one) { return one.itemType == type && one.itemIndex == item->index; };
            if (!item->enabled)
                continue;
            EXPECT_TRUE(Glyphs::Instance().FindIcon(item->shopIcon())) << "icons.svg has no " << item->shopIcon();
            EXPECT_TRUE(type == ShopItemTypes::powerUpFire || std::ranges::any_of(shown, isIt)) // cars carry the guns
                << "templates/Showroom.txt has no model of " << item->itemName;
        }
}

TEST_F(CatalogueTest, BoxAndRewardTablesAreValid)
{
    const Library& library = Catalogue();
    // Boxes are looked up by index: 3 and 4 are the collectible ones, which open without a wait.
    const auto& boxes = library.lootBoxSettings.boxes;
    ASSERT_GE(boxes.size(), 6u);
    for (std::size_t i = 0; i < boxes.size(); ++i)
    {
        EXPECT_EQ(boxes[i].openSeconds() == 0, i == 3 || i == 4) << boxes[i].m_boxName;
        EXPECT_TRUE(Texts::Has(boxes[i].m_boxTitle, "MainMenu")) << boxes[i].m_boxName;
    }
    // After the first tutorials, players have two parts of their car and 112 gold.
    const auto& costs = library.lootBoxSettings.defaultConfig;
    EXPECT_TRUE(costs[0][0] <= 2 && costs[0][2] <= 112) << "the first upgrade";
    EXPECT_GE(costs.size(), 11u);
    for (std::size_t level = 1; level < costs.size(); ++level)
        for (const std::size_t column : {0, 2, 4, 6})
            EXPECT_GE(costs[level][column], costs[level - 1][column]) << "upgrade costs of level " << level;
    EXPECT_LT(library.lootBoxSettings.paramGrow.At(0.6f), 1);
    EXPECT_EQ(library.lootBoxSettings.paramGrow.At(0.66f), 1);

    EXPECT_LE(library.constants().rewardCarMax, 100) << "a kill would pay thousands";
    GameConfig::instance().GetInt("DiscontCarIndex"); // logs an error if it is missing
}

TEST_F(CatalogueTest, GoalTablesAreValid)
{
    // An event only counts for the first goal that matches it, so days, weeks and missions can't share keys.
    std::set<std::string> day, week;
    for (const auto& preset : MissionManager::MissionsOfTheDay())
        day.insert(preset.key);
    for (const auto& preset : MissionManager::MissionsOfTheWeek())
    {
        week.insert(preset.key);
        EXPECT_FALSE(day.contains(preset.key)) << preset.key << " is used for both days and weeks";
    }
    for (const MissionManager::MissionPrest& mission : MissionManager::MissionPrests())
    {
        EXPECT_EQ(mission.submissions.size(), 3u);
        for (const MissionManager::SubMissionPreset& task : mission.submissions)
        {
            EXPECT_FALSE(day.contains(task.key) || week.contains(task.key)) << task.key << " is also used for missions";
            EXPECT_TRUE(Texts::Has(TaskItem::kPrefix + task.key, TaskItem::kLocList)) << task.key;
        }
    }
    EXPECT_GE(MissionManager::EveryDayReward().size(), 5u);

    // "KillGatling" needs ID_fire_gatling, "WinPhantom" needs ID_car_phantom.
    std::set<std::string> asked;
    const auto add = [&](std::string key)
    {
        std::ranges::transform(key, key.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
        asked.insert(key);
    };
    std::ranges::for_each(day, add);
    std::ranges::for_each(week, add);
    for (const MissionManager::MissionPrest& mission : MissionManager::MissionPrests())
        for (const MissionManager::SubMissionPreset& task : mission.submissions)
            add(task.key);
    for (const auto type :
         {ShopItemTypes::car, ShopItemTypes::powerUpFire, ShopItemTypes::powerUpDrop, ShopItemTypes::powerUpBuff})
        for (const ShopItemObj* item : Catalogue().GetShopItemsByType(type))
        {
            const std::string thing = item->itemName.substr(item->itemName.rfind('_') + 1);
            EXPECT_TRUE(item->enabled || !(asked.contains("kill" + thing) || asked.contains("win" + thing)))
                << item->itemName << " is disabled, but a goal requires it";
        }
}

TEST_F(CatalogueTest, MapTablesAreValid)
{
    const MapsHolderData& maps = MapsHolderData::instance();
    for (const char* level :
         {"Desert_Race_03", "Desert_Hunt_00", "Football_00", "Football_01_Hockey", "City_Delivery_00"})
        EXPECT_TRUE(maps.Find(level)) << level << " is looked up by name";
    const auto written = nlohmann::json::parse(*ReadData("tables/campaign.json"), nullptr, true, /*comments*/ true);
    EXPECT_EQ(maps.quickRaceMaps.size(), written["quickRaceMaps"].size()) << "the log names the invalid maps";
    for (const QuickRaceMap& map : maps.quickRaceMaps)
    {
        const std::string name = map.levelName + map.postFix;
        const Mode* round = Template(name).Get<GameMissionController>();
        EXPECT_TRUE(ReadData(Join("pictures/maps/", name, ".png"))) << "data/pictures/make " << name << " creates it";
        EXPECT_TRUE(round && ReadData(Join("scenes/", map.levelName, ".txt"))) << map.levelName << " needs a scene";
        EXPECT_TRUE(map.track.empty() || ReadData(LevelData::File(Join(map.track, round->LevelVariant()))))
            << map.track << round->LevelVariant()
            << " needs a level file: otherwise the map looks like its plain variant";
    }
    int earlier = 0;
    for (const ContractData& contract : maps.cups.at(0).contracts)
    {
        EXPECT_EQ(contract.subContracts.size(), 3u) << contract.name;
        EXPECT_LE(contract.openCondition, earlier)
            << contract.name << " requires more stars than all contracts before it have";
        for (const SubContract& level : contract.subContracts)
        {
            EXPECT_TRUE(maps.Find(level.missionController)) << level.missionController;
            EXPECT_EQ(level.completeCondition.Count(), 5) << contract.name << ", " << level.missionController;
            earlier += level.completeCondition.Count();
            for (const auto& star : level.completeCondition.listOfTasks)
                EXPECT_TRUE(star.list[0].goal > 0 && Texts::Has(TaskItem::kPrefix + star.list[0].key, "Tasks"))
                    << star.list[0].key;
        }
    }
}
