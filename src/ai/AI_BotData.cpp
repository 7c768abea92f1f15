#include "ai/AI_BotData.h"

#include "engine/core/Templates.h"

namespace
{
struct LineUpRow
{
    float botFavoriteSpeedMin = 1;
    std::vector<std::array<std::string, 14>> records;
};
struct BotTable
{
    std::vector<LineUpRow> lineUps;
};

AI_BotData Read(const std::array<std::string, 14>& row)
{
    AI_BotData bot;
    CarCustomization& worn = bot.carProfile.customization;
    int gears = 0;
    int* const columns[] = {&bot.carProfile.index, &worn.upgradeLvl, &worn.usedFrontGear, &worn.usedSideGear,
                            &worn.usedBackGear,    &gears,           &worn.usedWheel,     &bot.weaponSkill,
                            &bot.LVLweaponSkill,   &bot.dropSkill,   &bot.LVLdropSkill,   &bot.supportSkill,
                            &bot.LVLsupportSkill};
    bot.botName = row[0];
    for (std::size_t i = 0; i < std::size(columns); ++i)
        *columns[i] = std::stoi(row[i + 1]);
    worn.usedFrontGearLvl = worn.usedSideGearLvl = worn.usedBackGearLvl = gears;
    return bot;
}
}

const BotLineUp& BotLineUp::Get(int number)
{
    static const std::vector<BotLineUp> all = []
    {
        BotTable table;
        ReadTable("tables/bots.json", table);
        std::vector<BotLineUp> lineUps;
        for (const LineUpRow& row : table.lineUps)
        {
            BotLineUp& lineUp = lineUps.emplace_back();
            lineUp.botFavoriteSpeedMin = row.botFavoriteSpeedMin;
            for (const auto& record : row.records)
            {
                AI_BotData& bot = lineUp.bots.emplace_back(Read(record));
                bot.carProfile.customization.usedColor = int(lineUp.bots.size()) - 1; // to tell them apart
            }
        }
        return lineUps;
    }();
    return all.at(std::size_t(number));
}

DESCRIBE_RECORD(LineUpRow, botFavoriteSpeedMin, records);
DESCRIBE_RECORD(BotTable, lineUps);
