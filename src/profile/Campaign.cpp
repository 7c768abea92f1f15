#include "profile/Campaign.h"

#include "app/Constants.h"
#include "app/TextTools.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/storage/Texts.h"
#include "profile/GlobalCalculator.h"
#include "profile/TaskItem.h"
#include <set>

void SubContractCondition::AddTask(const std::string& key, float goal, int star)
{
    if (star >= Count())
        listOfTasks.resize(std::size_t(star) + 1);
    listOfTasks[std::size_t(star)].list.push_back({key, key, goal});
}

void SubContractCondition::InitSubContractCondition(bool isDelivery)
{
    ClearTasks();
    int star = 0;
    for (const float goal : isDelivery ? std::array{0.9f, 0.5f, 0.001f} : std::array{6.f, 5.f, 4.f})
        AddTask(isDelivery ? "Delivered" : "FinalPlace", goal, star++);
}

void SubContractCondition::NameTeamPlaces()
{
    for (ListOfTasks& star : listOfTasks)
        for (MissionManager::TaskPreset& task : star.list)
            if (task.key == "FinalPlace" && task.goal != 5)
                task.name = task.goal == 6 ? "BestOfMatch" : "WinMatch";
}

std::vector<std::string> SubContractCondition::GetListOfTexts() const
{
    std::vector<std::string> texts;
    for (const ListOfTasks& star : listOfTasks)
    {
        std::string& text = texts.emplace_back();
        for (const MissionManager::TaskPreset& task : star.list)
            text += (text.empty() ? "" : "\n") + GoalLine(TaskItem::kPrefix, task.name, task.goal, false);
    }
    return texts;
}

float ContractData::xpDeltha() const
{
    const auto& rates = Constants::LevelRate;
    if (contractLevel < 2 || contractLevel > int(rates.size()))
        return 0;
    return float(rates[std::size_t(contractLevel) - 1] - rates[std::size_t(contractLevel) - 2]);
}

int ContractData::rewardXPforSubContract() const
{
    return RoundHalfEven(xpDeltha() / float(contractLevel + 7) / 10) * 10;
}

int ContractData::rewardMoney() const
{
    return GlobalCalculator::GetGoodMoneyCostFor10(float(fullRewardMoney) * 0.7f);
}

int ContractData::rewardMoneyforSubContract() const
{
    return GlobalCalculator::GetGoodMoneyCostFor10(float(fullRewardMoney) * 0.1f);
}

// --------------------------------------------------------------------------------------------------------------- table

namespace
{
struct LevelRow
{
    std::string missionController;
    int lapCount = 3, bots = 0;
    std::vector<std::array<std::string, 2>> completeCondition; // one per star, such as ["FinalPlace", 4]
    WrittenAt written;
};
struct ContractRow
{
    std::string name;
    int openCondition = 0, contractLevel = 1, fullRewardMoney = 0;
    std::vector<LevelRow> subContracts;
};
struct CupRow
{
    std::string name;
    int rewardCry = 0;
    std::vector<ContractRow> contracts;
};
struct CampaignTable
{
    std::vector<QuickRaceMap> quickRaceMaps;
    std::vector<CupRow> cups;
    int cupsOffered = 1;
};

SubContract Make(const LevelRow& row)
{
    SubContract level{row.missionController, {}, row.lapCount, 0, 1, row.bots, row.written};
    SubContractCondition& stars = level.completeCondition;
    for (const auto& [key, goal] : row.completeCondition)
        stars.AddTask(key, ToNumber<float>(goal).value_or(0), stars.Count());
    if (row.missionController.starts_with("Football"))
        stars.NameTeamPlaces();
    return level;
}

ContractData Make(const ContractRow& row)
{
    ContractData contract{row.name, {}, row.openCondition, row.contractLevel, row.fullRewardMoney};
    for (const LevelRow& level : row.subContracts)
        contract.subContracts.push_back(Make(level));
    return contract;
}

// --- validation of the table

std::vector<std::string_view> Modes()
{
    return {"race", "hunt", "trashball", "delivery"};
}

const std::vector<std::string>& Recipes()
{
    static const auto names = []
    {
        std::vector<std::string> found = ListData("levels", ".json");
        for (std::string& file : found)
            file = file.substr(7, file.size() - 12); // "levels/NAME.json"
        return found;
    }();
    return names;
}

std::string NameProblem(const std::string& key)
{
    return Texts::Has(key) ? "" : Join("there is no text \"", key, "\"; add it to texts/default.json");
}

std::string StarProblem(const std::array<std::string, 2>& star)
{
    const auto& [key, goal] = star;
    if (const std::string problem = EventProblem(key); !problem.empty())
        return problem;
    return ToNumber<float>(goal).value_or(0) > 0 ? "" : Join("\"", goal, "\" isn't a goal; write a number above 0");
}

// Removes invalid maps: the menus show a tile for each map and expect its round to exist.
void DropBrokenMaps(std::vector<QuickRaceMap>& maps)
{
    std::set<std::string> known;
    std::erase_if(maps,
                  [&](const QuickRaceMap& map)
                  {
                      const std::string name = map.levelName + map.postFix;
                      if (!FindTemplate(name))
                          LogError(map.written, ": there is no round \"", name, "\"; add it to templates/Rounds.txt");
                      else if (!known.insert(name).second)
                          LogError(map.written, ": ", name, " is listed twice");
                      else
                          return false;
                      return true;
                  });
}

void CheckLevels(const MapsHolderData& data)
{
    for (const CupData& cup : data.cups)
        for (const ContractData& contract : cup.contracts)
            for (const SubContract& level : contract.subContracts)
                if (!data.Find(level.missionController))
                    LogError(level.written, ": quickRaceMaps has no \"", level.missionController, "\"",
                             Instead(level.missionController, data.quickRaceMaps, &QuickRaceMap::levelName));
}

// Sorts the maps of the campaign to the front, in the order of the campaign. Stadiums and maps with other light or
// weather stay behind them.
void UpdateSingleMaps(MapsHolderData& data)
{
    std::vector<QuickRaceMap>& maps = data.quickRaceMaps;
    auto next = maps.begin();
    for (const CupData& cup : data.cups)
        for (const ContractData& contract : cup.contracts)
            for (const SubContract& level : contract.subContracts)
            {
                const auto map =
                    std::find_if(next, maps.end(), [&](const QuickRaceMap& one)
                                 { return one.levelName == level.missionController && one.postFix.empty(); });
                if (map != maps.end() && map->mode != "trashball")
                    std::rotate(next++, map, map + 1);
            }
}
}

const MapsHolderData& MapsHolderData::instance()
{
    static MapsHolderData loaded = []
    {
        CampaignTable table;
        ReadTable("tables/campaign.json", table);
        MapsHolderData data;
        data.quickRaceMaps = std::move(table.quickRaceMaps);
        DropBrokenMaps(data.quickRaceMaps);
        data.cupsOffered = table.cupsOffered;
        for (const CupRow& row : table.cups)
        {
            CupData& cup = data.cups.emplace_back(CupData{row.name, {}, row.rewardCry, 0});
            for (const ContractRow& contract : row.contracts)
                cup.contracts.push_back(Make(contract));
        }
        CheckLevels(data);
        UpdateSingleMaps(data);
        return data;
    }();
    return loaded;
}

const QuickRaceMap* MapsHolderData::Find(std::string_view levelName, std::string_view postFix) const
{
    for (const QuickRaceMap& map : quickRaceMaps)
        if (map.levelName == levelName && map.postFix == postFix)
            return &map;
    return nullptr;
}

const SubContract& MapsHolderData::Level(int cup, int contract, int subContract) const
{
    return cups.at(std::size_t(cup)).contracts.at(std::size_t(contract)).subContracts.at(std::size_t(subContract));
}

DESCRIBE_RECORD(QuickRaceMap, levelName, postFix, nameDecorative, mode, track, laps, unbeatable, rewardMoney, rewardXP,
                open, written);
DESCRIBE_CHECK(QuickRaceMap, nameDecorative, NameProblem);
DESCRIBE_CHECK(QuickRaceMap, mode, OneOf<Modes>);
DESCRIBE_CHECK(QuickRaceMap, track, OneOf<Recipes>);
DESCRIBE_CHECK(QuickRaceMap, laps, Within<1, 20>);
DESCRIBE_CHECK(QuickRaceMap, unbeatable, Within<0, 3600>);
DESCRIBE_CHECK(QuickRaceMap, rewardMoney, Within<0, 100'000>);
DESCRIBE_CHECK(QuickRaceMap, rewardXP, Within<0, 100'000>);
DESCRIBE_RECORD(LevelRow, missionController, lapCount, bots, completeCondition, written);
DESCRIBE_CHECK(LevelRow, lapCount, Within<1, 20>);
DESCRIBE_CHECK(LevelRow, completeCondition, StarProblem);
DESCRIBE_RECORD(ContractRow, name, openCondition, contractLevel, fullRewardMoney, subContracts);
DESCRIBE_CHECK(ContractRow, name, NameProblem);
DESCRIBE_RECORD(CupRow, name, rewardCry, contracts);
DESCRIBE_CHECK(CupRow, name, NameProblem);
DESCRIBE_RECORD(CampaignTable, quickRaceMaps, cups, cupsOffered);
