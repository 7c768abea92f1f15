#include "app/ProfileStatistic.h"

#include "app/TextTools.h"
#include "engine/storage/Preferences.h"

namespace ProfileStatistic
{
const std::array<Counter, 8> all{{{"ID_race_results_Kills", "aim"},
                                  {"ID_race_results_Deaths", "skull"},
                                  {"ID_KeyXP", "xp"},
                                  {"ID_Race_Welcome_Pop_up", "flag"},
                                  {"ID_Delivery_Welcome_Pop_up", "truck"},
                                  {"ID_Treasure_Hunt_Welcome_Pop_up", "chest"},
                                  {"ID_sh2_tbWins", "trophy"},
                                  {"ID_sh2_tbGoals", "ball"}}};

static bool IsCounter(std::string_view key)
{
    return std::ranges::find(all, key, &Counter::key) != all.end();
}

void AddStatisticForKey(std::string_view key, int count)
{
    if (!IsCounter(key))
        return LogError("Wrong Statistic Key: ", key);
    const std::int64_t sum = std::int64_t(Preferences::GetInt(key)) + count;
    Preferences::SetInt(key, int(std::min<std::int64_t>(sum, std::numeric_limits<int>::max())));
}

std::string GetSaveString()
{
    std::string text;
    for (const auto& [key, icon] : all)
        text += Join(text.empty() ? "" : "#", key, "~", Preferences::GetInt(key));
    return text;
}

void SetLoadString(std::string_view text)
{
    for (const std::string_view part : Split(text, '#'))
    {
        const auto pair = Split(part, '~');
        const auto value = pair.size() == 2 && IsCounter(pair[0]) ? ToNumber<int>(pair[1]) : std::nullopt;
        if (value)
            Preferences::SetInt(pair[0], std::max(*value, Preferences::GetInt(pair[0])));
    }
}
}
