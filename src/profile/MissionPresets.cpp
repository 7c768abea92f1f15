#include "profile/MissionPresets.h"

#include "engine/core/DataFolder.h"
#include "engine/storage/ObjectGraph.h"
#include "engine/storage/Texts.h"
#include "profile/MissionManager.h"

std::string EventProblem(const std::string& key)
{
    const std::string text = TaskItem::kPrefix + key;
    return Texts::Has(text, TaskItem::kLocList) ? ""
                                                : Join("nothing counts \"", key, "\": there is no \"", text,
                                                       "\" in texts/", TaskItem::kLocList, ".json");
}

// The reward types that TaskReward supports; it ignores all others.
static std::vector<std::string_view> Rewards()
{
    return {"XP", "Coins", "Crystals"};
}

void LoadPreset(std::string_view name, void* into, const StoredType& type)
{
    const auto bytes = ReadData(Join("presets/", name));
    const std::string wrong = bytes ? ReadGraph(*bytes, into, type) : "is missing; it comes with a build";
    if (!wrong.empty())
        LogError("the table ", name, " ", wrong);
}

STORED(MissionManager::TaskPreset, name, key, goal);
STORED(MissionManager::SubMissionPreset, name, key, goal, skipCost, minimalCup);
STORED(MissionManager::MissionPrest, submissions, rewardXP);
STORED(MissionManager::MissionReward, rewardType, count);
STORED(MissionManager::TimeLimitedEventPreset, name, key, goal, dayOrWeek, rewards);
STORED(TaskReward, rewardItems, m_recived);
STORED(BuyResourcesPreset, id_key, name, cost, reward, lineText, color, indexSprite);
DESCRIBE_CHECK(MissionManager::SubMissionPreset, key, EventProblem);
DESCRIBE_CHECK(MissionManager::SubMissionPreset, goal, Within<0.001, 1'000'000>);
DESCRIBE_CHECK(MissionManager::SubMissionPreset, skipCost, Within<0, 100'000>);
DESCRIBE_CHECK(MissionManager::MissionReward, rewardType, OneOf<Rewards>);
DESCRIBE_CHECK(MissionManager::TimeLimitedEventPreset, key, EventProblem);
DESCRIBE_CHECK(MissionManager::TimeLimitedEventPreset, goal, Within<0.001, 1'000'000>);
