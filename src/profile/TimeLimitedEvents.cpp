#include "profile/TimeLimitedEvents.h"

#include "app/RealTimeManager.h"
#include "app/TextTools.h"
#include "profile/MissionPresets.h"

bool TimeLimitedEvents::isTimeElapsed() const
{
    return RealTimeManager::ready() && RealTimeManager::Now() > m_elapsedTime;
}

void TimeLimitedEvents::InitWithValues(std::string_view key, float goal, float value, DateTime end,
                                       std::string_view rewardText, bool alert, bool owned)
{
    AddItem(key, goal, value);
    m_elapsedTime = end;
    SetAlert(alert);
    m_reward = {};
    m_reward.FromString(rewardText);
    m_rewardOwned = owned;
}

void TimeLimitedEvents::InitWithValues(std::string_view saved)
{
    const auto parts = Split(saved, separator);
    if (parts.size() != 8)
        return;
    const auto goal = ToNumber<float>(parts[2]), value = ToNumber<float>(parts[3]);
    const auto end = ToNumber<std::int64_t>(parts[5]);
    const bool isPaid = parts[7] == "1";
    // Invalid events stay empty, and are replaced by new ones.
    if (goal && value && end && (isPaid || EventProblem(std::string(parts[1])).empty()))
        InitWithValues(parts[1], *goal, *value, DateTime::FromBinary(*end), parts[6], parts[4] == "True", isPaid);
}

std::string TimeLimitedEvents::SaveString() const
{
    return Join(TaskItem::SaveString(), separator, m_elapsedTime.ToBinary(), separator, m_reward.ToString(), separator,
                m_reward.recived() ? 1 : 0);
}

DESCRIBE(TimeLimitedEvents, TaskItem);
