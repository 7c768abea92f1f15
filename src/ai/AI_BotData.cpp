#include "ai/AI_BotData.h"

#include "engine/core/Templates.h"

namespace
{
// botName, car, car level, front, side, back, gear level, wheel, fire, fire level, drop, drop level, buff, buff level
using Record = std::array<std::string, 14>;

struct LineUpRow
{
    float botFavoriteSpeedMin = 1, perStartPlace = 0;
    std::vector<Record> records;
};
struct Table // as it is written
{
    std::vector<LineUpRow> lineUps, raceLineUps;
    std::vector<std::string> botNames;
    Curve raceLineUpOfPower, botDropSpeedOnStart;
    BotTable::Balance BotBalance;
};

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
        *columns[i] = std::stoi(row[i + 1]);
    worn.usedFrontGearLvl = worn.usedSideGearLvl = worn.usedBackGearLvl = gearLevel;
    return bot;
}

BotLineUp Read(const LineUpRow& row)
{
    BotLineUp lineUp{row.botFavoriteSpeedMin, row.perStartPlace, {}};
    for (const Record& record : row.records)
        lineUp.bots.push_back(Read(record));
    for (std::size_t i = 0; i < lineUp.bots.size(); ++i)
        lineUp.bots[i].carProfile.customization.usedColor = int(i); // so that they can be told apart
    return lineUp;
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
        return BotTable{Read(table.lineUps),     Read(table.raceLineUps),   std::move(table.botNames),
                        table.raceLineUpOfPower, table.botDropSpeedOnStart, table.BotBalance};
    }();
    return loaded;
}

DESCRIBE_RECORD(LineUpRow, botFavoriteSpeedMin, perStartPlace, records);
DESCRIBE_RECORD(BotTable::Balance, listOfSpikes, globalCurve, finalCurve);
DESCRIBE_RECORD(Table, lineUps, raceLineUps, botNames, raceLineUpOfPower, botDropSpeedOnStart, BotBalance);
