#include "ai/AI_Generator.h"

#include "ai/AI_BotManager.h"
#include "ai/AI_Deathmatch.h"
#include "ai/GenTreeAI.h"
#include "app/Constants.h"
#include "combat/PowerUpsManager.h"
#include "engine/maths/Dice.h"
#include "modes/GameMissionController.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"

namespace
{
constexpr int Beginner = 100, Settled = 1000; // trophies

int DrawIndex(std::size_t count)
{
    return Dice::Int(0, int(count));
}

float PowerAt(const ShopItemObj& item, int level)
{
    return LootBoxLibrary::CalculatePower(item.rarity(), item.league(), level);
}
}

// ---------------------------------------------------------------------------------------------- strength of the player
// Returns a fractional index into the race line-ups. It depends on the power of the player's recent cars, and is higher
// after wins and lower after losses. With each loss, the cars count less, because weak drivers gain little from a
// better one.
static float RaceStrength()
{
    const PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    const float power =
        cariera.racePower > 0 ? cariera.racePower : AI_Generator::RelativePower(*Driver::CreateDriver(false));
    const float form = float(cariera.raceForm), share = std::min(1.f, 1 - form / PlayerScriptCariera::LowestForm);
    const BotTable& table = BotTable::instance();
    return table.raceLineUpOfPower.At(power) * share + table.raceLineUpPerWin * form;
}

// Below 0, extrapolates from the first two line-ups: players who keep losing need slower bots than newcomers.
static BotLineUp Between(const std::vector<BotLineUp>& all, float strength)
{
    const std::size_t lower = std::min(std::size_t(std::max(0.f, strength)), all.size() - 1),
                      upper = std::min(lower + 1, all.size() - 1);
    const float share = strength - float(lower);
    BotLineUp bots = all[lower];
    bots.botFavoriteSpeedMin = LerpUnclamped(bots.botFavoriteSpeedMin, all[upper].botFavoriteSpeedMin, share);
    bots.perStartPlace = LerpUnclamped(bots.perStartPlace, all[upper].perStartPlace, share);
    return bots;
}

// --------------------------------------------------------------------------------------------------- bots for trophies
AI_BotData AI_Generator::GenerateBotData(int tropies)
{
    AI_BotData bot;
    const Library& library = Library::instance();
    const auto items = [&library](ShopItemTypes type) -> const std::vector<ShopItemObj*>&
    { return library.GetShopItemsByType(type); };
    CarCustomization& worn = bot.carProfile.customization;
    if (tropies <= Beginner)
    {
        bot.carProfile.index = GetWorstItem(items(ShopItemTypes::car));
        worn.usedFrontGear = GetWorstItem(items(ShopItemTypes::frontGear));
        worn.usedSideGear = GetWorstItem(items(ShopItemTypes::sideGear));
        worn.usedBackGear = GetWorstItem(items(ShopItemTypes::backGear));
        worn.usedWheel = GetWorstItem(items(ShopItemTypes::wheels));
    }
    else
    {
        const float standing = float(tropies) / float(tropies + std::end(LootBoxLibrary::leagueSteps)[-1]);
        const Vector2 power(std::max(0.f, standing - 0.1f), std::min(1.f, standing + 0.1f));
        const int league = LootBoxLibrary::GetLeagueByRate(Truncate(float(tropies) * 1.2f)) + 1;
        const auto choose = [&](ShopItemTypes type, int& index, int& level)
        {
            const Choice choice = GenerateFromList(items(type), power, league);
            index = choice.index, level = choice.level;
        };
        choose(ShopItemTypes::car, bot.carProfile.index, bot.carProfile.level);
        choose(ShopItemTypes::frontGear, worn.usedFrontGear, worn.usedFrontGearLvl);
        choose(ShopItemTypes::sideGear, worn.usedSideGear, worn.usedSideGearLvl);
        choose(ShopItemTypes::backGear, worn.usedBackGear, worn.usedBackGearLvl);
        choose(ShopItemTypes::powerUpFire, bot.weaponSkill, bot.LVLweaponSkill);
        choose(ShopItemTypes::powerUpDrop, bot.dropSkill, bot.LVLdropSkill);
        choose(ShopItemTypes::powerUpBuff, bot.supportSkill, bot.LVLsupportSkill);
        choose(ShopItemTypes::wheels, worn.usedWheel, worn.usedWheelLvl);
    }
    worn.upgradeLvl = bot.carProfile.level;
    worn.usedColor = DrawIndex(library.shop_Colors.size());
    worn.usedDecal = DrawIndex(library.GetCar(bot.carProfile.index).decals.size());
    return bot;
}

BotLineUp AI_Generator::ForChallenge()
{
    constexpr float kBotDropSpeed = 0.2f, fastest = 1.05f, perWin = 0.025f; // fractions of the top speed
    constexpr float kBotDropSpeedTropyes = 100; // number of trophies from which bots no longer slow down for beginners
    constexpr int bots = 6;
    PlayerScript& player = PlayerScript::playerScript();
    const int trophies = player.cariera.trophies();
    const float settled = Clamp01(float(trophies) / Settled);
    const int own = player.data.GetCurrentCarCustomization().upgradeLvl;
    const BotTable& table = BotTable::instance();
    const float pace = table.botDropSpeedOnStart.At(Clamp01(float(trophies) / kBotDropSpeedTropyes));
    const float usual = Between(table.raceLineUps, RaceStrength()).botFavoriteSpeedMin; // the speed in regular races
    // The bots' cars depend on trophies and might not match the player's car, so recent results adjust their speed.
    const float start = pace * kBotDropSpeed + 1 - kBotDropSpeed;
    const float speed = std::min(start, usual) + perWin * float(player.cariera.raceForm) * settled;
    BotLineUp lineUp{std::min(speed, fastest), 0, {}};
    for (const std::string& name : AI_BotManager::GetBotNames(bots))
    {
        AI_BotData& bot = lineUp.bots.emplace_back(GenerateBotData(trophies));
        bot.botName = name;
        int& level = bot.carProfile.customization.upgradeLvl; // many bots are generated without upgrades
        level = bot.carProfile.level = std::max(level, Truncate(float(own) * settled));
    }
    return lineUp;
}

// ------------------------------------------------------------------------------------------------------ bots for a map
BotLineUp AI_Generator::ForQuickRace(GameType type)
{
    const std::vector<BotLineUp>& all = BotTable::instance().LineUpsFor(type);
    const int league = PlayerScript::playerScript().league();
    BotLineUp bots = Between(all, type == GameType::race ? RaceStrength() : float(league - 1));
    const std::vector<std::string> names = AI_BotManager::GetBotNames(int(bots.bots.size()));
    for (std::size_t i = 0; i < names.size(); ++i)
        bots.bots[i].botName = names[i];
    ChooseLooks(bots);
    return bots;
}

BotLineUp AI_Generator::ForCampaign(GameType type, int lineUp)
{
    const float strength = type == GameType::race ? RaceStrength() : float(lineUp);
    BotLineUp bots = Between(BotTable::instance().LineUpsFor(type), strength);
    ChooseLooks(bots);
    return bots;
}

// Replaces the item with a random one of the same type and power, at the level where it has that power.
static void Swap(ShopItemTypes type, int& index, int& level)
{
    constexpr float same = 0.01f; // tolerance
    const Library& library = Library::instance();
    const float power = PowerAt(*library.GetShopItemOfTypeByIndex(type, index), level);
    std::vector<AI_Generator::Choice> equals;
    for (const ShopItemObj* item : library.GetShopItemsByType(type))
        for (int other = 0; item->enabled && other < LootBoxLibrary::instance().MaxLevel(); ++other)
            if (std::abs(PowerAt(*item, other) - power) < same)
                equals.push_back({item->index, other});
    if (!equals.empty())
    {
        const AI_Generator::Choice choice = equals[std::size_t(DrawIndex(equals.size()))];
        index = choice.index, level = choice.level;
    }
}

// Returns whether a paint is too similar to the colour of the player's arrow on the minimap.
static bool IsOrange(const Color& color)
{
    constexpr float near = 0.2f;
    const Color own = Color::Hex(0xFF8A1F);
    return Length(Vector3(color.r - own.r, color.g - own.g, color.b - own.b)) < near;
}

// A bot's paint depends on its name, so players recognise it. Skips paints that the player or an earlier bot uses.
static void Paint(BotLineUp& lineUp)
{
    const Library& library = Library::instance();
    std::vector<int> paints, taken = {PlayerScript::playerScript().data.GetCurrentCarCustomization().usedColor};
    for (const ShopItemObj* paint : library.GetShopItemsByTypeFiltered(ShopItemTypes::color))
        if (!IsOrange(library.shop_Colors.at(std::size_t(paint->index)).color))
            paints.push_back(paint->index);
    for (std::size_t i = 1; i < lineUp.bots.size(); ++i) // the player replaces the first one
    {
        AI_BotData& bot = lineUp.bots[i];
        std::size_t choice = 0;
        for (const char letter : bot.botName)
            choice = choice * 31 + std::uint8_t(letter);
        const auto isTaken = [&] { return std::ranges::find(taken, paints[choice % paints.size()]) != taken.end(); };
        for (std::size_t others = paints.size(); others > 0 && isTaken(); --others)
            ++choice;
        bot.carProfile.customization.usedColor = taken.emplace_back(paints[choice % paints.size()]);
    }
}

void AI_Generator::ChooseLooks(BotLineUp& lineUp)
{
    const Library& library = Library::instance();
    Paint(lineUp);
    for (AI_BotData& bot : lineUp.bots)
    {
        CarCustomization& worn = bot.carProfile.customization;
        worn.usedDecal = DrawIndex(library.GetCar(bot.carProfile.index).decals.size());
        Swap(ShopItemTypes::frontGear, worn.usedFrontGear, worn.usedFrontGearLvl);
        Swap(ShopItemTypes::sideGear, worn.usedSideGear, worn.usedSideGearLvl);
        Swap(ShopItemTypes::backGear, worn.usedBackGear, worn.usedBackGearLvl);
        worn.usedWheel = DrawIndex(library.shop_Whells.size()); // a bot's wheels don't affect its power
    }
}

AI_Generator::Choice AI_Generator::GenerateFromList(const std::vector<ShopItemObj*>& list, Vector2 powerRange,
                                                    int minLeague)
{
    std::vector<Choice> good;
    for (const ShopItemObj* item : list)
    {
        if (!item->enabled)
            continue;
        if (item->league() <= minLeague)
        {
            LogInfo("Good item Add: ", item->itemName);
            good.push_back({item->index, 0});
        }
        const bool isWeak = PowerAt(*item, 0) <= powerRange.x;
        for (int level = 1; isWeak && level < LootBoxLibrary::instance().MaxLevel(); ++level)
            if (const float power = PowerAt(*item, level); power >= powerRange.x && power <= powerRange.y)
                good.push_back({item->index, level});
    }
    if (!good.empty())
        return good[std::size_t(DrawIndex(good.size()))];
    const auto first = std::ranges::find(list, true, &ShopItemObj::enabled);
    return {first == list.end() ? 0 : (*first)->index, 0};
}

int AI_Generator::GetWorstItem(const std::vector<ShopItemObj*>& list)
{
    const ShopItemObj* worst = list.at(0);
    for (const ShopItemObj* item : list)
        if (item->enabled && PowerAt(*item, 0) < PowerAt(*worst, 0))
            worst = item;
    return worst->index;
}

// -------------------------------------------------------------------------------------------------- drivers for a rate
std::unique_ptr<Driver> AI_Generator::CreateDriverForRate(std::unique_ptr<Driver> driver, float playerRate)
{
    if (!driver)
        driver = std::make_unique<Driver>("GeneratedBot");
    const Library& library = Library::instance();
    std::vector<const ShopCar*> cars;
    for (const ShopCar& car : library.shop_Cars)
        if (car.enabled && float(car.league() - 1) <= std::max(0.f, playerRate) * 9)
            cars.push_back(&car);
    const ShopCar& car = *cars.at(std::size_t(DrawIndex(cars.size())));
    driver->carModel = car.index;
    driver->customization.usedColor = DrawIndex(library.shop_Colors.size());
    driver->customization.usedWheel = DrawIndex(library.shop_Whells.size());
    driver->customization.boldWheels = car.boldWheel;
    driver->customization.usedDecal = DrawIndex(car.decals.size());

    // Indices into the catalogue's lists of power-ups.
    constexpr int Rocket = 0, Tesla = 1, Gatling = 2;
    constexpr int Mine = 0, MineEMP = 5, MineSplash = 6;
    constexpr int Nitro = 0, Shield = 1, Stealth = 4;
    const auto either = [](int first, int second) { return Dice::Float() > 0.5f ? first : second; };
    int fire = Rocket, drop = Mine, buff = Nitro;
    if (playerRate > 0.66f)
        fire = Tesla, drop = MineSplash, buff = Stealth;
    else if (playerRate > 0.5f)
        fire = either(Tesla, Gatling), drop = either(MineSplash, MineEMP), buff = either(Stealth, Shield);
    else if (playerRate > 0.33f)
        fire = either(Gatling, Rocket), drop = either(MineEMP, Mine), buff = either(Shield, Nitro);
    driver->powerups = std::make_unique<PowerUpsManager>(fire, drop, buff, 0, 0, 0, *driver);
    LogInfo(driver->generatedPower());
    return driver;
}

std::unique_ptr<Driver> AI_Generator::CreateDriverForLevel(std::unique_ptr<Driver> driver, int playerLevel)
{
    const int level = std::clamp(playerLevel, 0, int(Constants::LevelRate.size()) - 1);
    return CreateDriverForRate(std::move(driver), float(level - 1) / 39);
}

// ---------------------------------------------------------------------------------------------------------- balancing
int AI_Generator::RateToScore(int rate)
{
    const float highest = float(Constants::LevelRate[29]) / 1000;
    return Truncate(kOn1Rate + float(rate) / 1000 * (float(kOn50Rate - kOn1Rate) / highest));
}

int AI_Generator::LevelToScore(int level)
{
    return level * 9 + kOn1Rate;
}

void AI_Generator::CalculateStatistic()
{
    constexpr int levels = 50, trees = 100;
    std::string text;
    for (int level = 1; level <= levels; ++level)
    {
        int sum = 0;
        for (int i = 0; i < trees; ++i)
        {
            GenTreeAI tree;
            tree.points = RateToScore(Constants::LevelRate[std::size_t(level)]);
            tree.AllocatePoint();
            sum += tree.carModel.points;
        }
        text += Join(sum / trees, "\n");
    }
    LogInfo(text);
}

int AI_Generator::GetGearByVals(const Dictionary<int, float>& upgrades, float min, float max, float percents)
{
    int best = 0;
    if (upgrades.size() < 2)
        return best;
    for (const auto& [key, value] : upgrades)
    {
        if ((value - min) / (max - min) > percents)
            break;
        best = key;
    }
    return best;
}

int AI_Generator::RandomDowngrade(int now, int max)
{
    if (now < max && Dice::Float() > 0.8f)
        return now + 1;
    while (now > 0 && Dice::Float() > 0.7f)
        --now;
    return now;
}
