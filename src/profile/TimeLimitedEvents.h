#pragma once
#include "engine/storage/DateTime.h"
#include "profile/TaskItem.h"
#include "profile/TaskReward.h"

// The daily or weekly event: a goal with a deadline and a reward.
class TimeLimitedEvents : public TaskItem
{
public:
    DateTime elapsedTime() const { return m_elapsedTime; } // deadline
    bool isTimeElapsed() const;
    TaskReward& reward() { return m_reward; }
    const TaskReward& reward() const { return m_reward; }
    bool rewardOwned() const { return m_rewardOwned; }

    using TaskItem::InitWithValues;
    void InitWithValues(std::string_view key, float goal, float value, DateTime end, std::string_view rewardText,
                        bool alert, bool owned);
    void InitWithValues(std::string_view saved); // invalid text leaves the event empty, which counts as expired
    std::string SaveString() const override;

private:
    DateTime m_elapsedTime;
    TaskReward m_reward;
    bool m_rewardOwned = false;
};
