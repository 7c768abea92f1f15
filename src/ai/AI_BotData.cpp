#include "ai/AI_BotData.h"

#include "app/TextTools.h"
#include "engine/core/Templates.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"

namespace
{
// botName, car, car level, front, side, back, gear level, wheel, fire, fire level, drop, drop level, buff, buff level
using Record = std::array<std::string, 14>;

struct LineUpRow
{
    float botFavoriteSpeedMin = 1, perStartPlace = 0;
    std::vector<Record> records;
};
struct Table // bots.json
{
    std::vector<LineUpRow> lineUps, raceLineUps;
    std::vector<std::string> botNames;
    Curve raceLineUpOfPower, raceLineOfGap, botDropSpeedOnStart;
    float raceLineUpPerWin = 0;
    ::BotBalance BotBalance;
};

std::string BotProblem(const Record& row)
{
    static constexpr std::string_view Columns[] = {"car",        "car level", "front",     "side",       "back",
                                                   "gear level", "wheel",     "fire",      "fire level", "drop",
                                                   "drop level", "buff",      "buff level"};
    const Library& library = Library::instance();
    constexpr std::size_t Levels = LootBoxLibrary::HighestLevel + 1;
    const std::size_t counts[] = {library.shop_Cars.size(),
                                  Levels,
                                  library.GetShopItemsByType(ShopItemTypes::frontGear).size(),
                                  library.GetShopItemsByType(ShopItemTypes::sideGear).size(),
                                  library.GetShopItemsByType(ShopItemTypes::backGear).size(),
                                  Levels,
                                  library.shop_Whells.size(),
                                  library.shop_PowerUpFire.size(),
                                  Levels,
                                  library.shop_PowerUpDrop.size(),
                                  Levels,
                                  library.shop_PowerUpBuff.size(),
                                  Levels};
    for (std::size_t i = 0; i < std::size(Columns); ++i)
        if (const int value = ToNumber<int>(row[i + 1]).value_or(-1); value < 0 || value >= int(counts[i]))
            return Join(row[0], ", ", Columns[i], ": \"", row[i + 1], "\" is out of range; write 0 to ", counts[i] - 1);
    return "";
}

AI_BotData Read(const Record& row)
{
    AI_BotData bot;
    CarCustomization& worn = bot.carProfile.customization;
    int gearLevel = 0;
    int* const columns[] = {&bot.carProfile.index, &worn.upgradeLvl, &worn.usedFrontGear, &worn.usedSideGear,
                            &worn.usedBackGear,    &gearLevel,       &worn.usedWheel,     &bot.weaponSkill,
                            &bot.LVLweaponSkill,   &bot.dropSkill,   &bot.LVLdropSkill,   &bot.supportSkill,
                            &bot.LVLsupportSkill};
    bot.botName = row[0];
    for (std::size_t i = 0; i < std::size(columns); ++i)
        *columns[i] = ToNumber<int>(row[i + 1]).value_or(0);
    worn.usedFrontGearLvl = worn.usedSideGearLvl = worn.usedBackGearLvl = gearLevel;
    return bot;
}

BotLineUp Read(const LineUpRow& row)
{
    BotLineUp lineUp{row.botFavoriteSpeedMin, row.perStartPlace, {}};
    for (const Record& record : row.records)
        lineUp.bots.push_back(Read(record));
    for (std::size_t i = 0; i < lineUp.bots.size(); ++i)
        lineUp.bots[i].carProfile.customization.usedColor = int(i);
    return lineUp;
}

void CheckCampaign(const BotTable& table)
{
    for (const CupData& cup : MapsHolderData::instance().cups)
        for (const ContractData& contract : cup.contracts)
            for (const SubContract& level : contract.subContracts)
                if (level.bots < 0 || level.bots >= int(table.lineUps.size()))
                    LogError(level.written, ": there is no bot line-up ", level.bots, "; write 0 to ",
                             table.lineUps.size() - 1);
}

std::vector<BotLineUp> Read(const std::vector<LineUpRow>& rows)
{
    std::vector<BotLineUp> lineUps;
    for (const LineUpRow& row : rows)
        lineUps.push_back(Read(row));
    return lineUps;
}
}

const BotTable& BotTable::instance()
{
    static const BotTable loaded = []
    {
        Table table;
        ReadTable("tables/bots.json", table);
        BotTable made{Read(table.lineUps),       Read(table.raceLineUps), std::move(table.botNames),
                      table.raceLineUpOfPower,   table.raceLineUpPerWin,  table.raceLineOfGap,
                      table.botDropSpeedOnStart, table.BotBalance};
        CheckCampaign(made);
        return made;
    }();
    return loaded;
}

const BotBalance& BotBalance::instance()
{
    return BotTable::instance().BotBalance;
}

DESCRIBE_RECORD(AI_BotData, botName, generatedPower, weaponSkill, dropSkill, supportSkill, LVLweaponSkill, LVLdropSkill,
                LVLsupportSkill);
DESCRIBE_RECORD(LineUpRow, botFavoriteSpeedMin, perStartPlace, records);
DESCRIBE_CHECK(LineUpRow, records, BotProblem);
DESCRIBE_RECORD(BotBalance::PowerSpike, race, dropPower);
DESCRIBE_RECORD(BotBalance, listOfSpikes, globalCurve, finalCurve);
DESCRIBE_RECORD(Table, lineUps, raceLineUps, botNames, raceLineUpOfPower, raceLineUpPerWin, raceLineOfGap,
                botDropSpeedOnStart, BotBalance);
