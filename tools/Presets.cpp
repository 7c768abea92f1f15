// Converts goals and bundles from JSON in data/tables to the format that the game reads, in data/presets.
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/storage/Files.h"
#include "engine/storage/ObjectGraph.h"
#include "profile/MissionManager.h"
#include <filesystem>

namespace
{
struct RewardRow
{
    int XP = 0, Coins = 0, Crystals = 0;
    TaskReward Make() const
    {
        TaskReward reward;
        for (const auto& [key, amount] :
             {std::pair("XP", XP), std::pair("Coins", Coins), std::pair("Crystals", Crystals)})
            if (amount > 0)
                reward.AddRewardItem(key, amount);
        return reward;
    }
};
struct Goals
{
    std::vector<MissionManager::MissionPrest> missionTasks;
    std::vector<MissionManager::TimeLimitedEventPreset> dayMissions, weekMissions;
    std::vector<RewardRow> everyDayReward;
};
struct BundleRow
{
    std::string id_key, name, cost;
    RewardRow reward;
    std::string lineText;
    int color = 0, indexSprite = 0;
};
struct Resources
{
    std::vector<BundleRow> buyResources;
};

bool good = true;

template <class T>
void Write(const char* name, const T& presets)
{
    using std::filesystem::perms;
    const std::string path = DataPath(Join("presets/", name));
    good = Files::Write(path, WriteGraph(presets)) && good;
    // Files::Write makes files private, but all users of this machine may play from this folder.
    std::error_code failed;
    std::filesystem::permissions(path, perms::group_read | perms::others_read, std::filesystem::perm_options::add,
                                 failed);
    good = good && !failed;
}
}
DESCRIBE_RECORD(RewardRow, XP, Coins, Crystals);
DESCRIBE_RECORD(Goals, missionTasks, dayMissions, weekMissions, everyDayReward);
DESCRIBE_RECORD(BundleRow, id_key, name, cost, reward, lineText, color, indexSprite);
DESCRIBE_RECORD(Resources, buyResources);

int main()
{
    std::filesystem::create_directories(DataPath("presets"));
    Goals goals;
    Resources resources;
    if (!ReadTable("tables/goals.json", goals) || !ReadTable("tables/resources.json", resources))
        return 1;
    std::vector<TaskReward> days;
    for (const RewardRow& row : goals.everyDayReward)
        days.push_back(row.Make());
    std::vector<BuyResourcesPreset> bundles;
    for (const BundleRow& row : resources.buyResources)
        bundles.push_back(
            {row.id_key, row.name, row.cost, row.reward.Make(), row.lineText, row.color, row.indexSprite});

    Write("missionTasks", goals.missionTasks);
    Write("dayMissions", goals.dayMissions);
    Write("weekMissions", goals.weekMissions);
    Write("everyDayReward", days);
    Write("buyResources", bundles);
    return good ? 0 : 1;
}
