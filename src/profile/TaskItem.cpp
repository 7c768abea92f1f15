#include "profile/TaskItem.h"

#include "app/MoneyFormater.h"
#include "app/TextTools.h"
#include "engine/storage/Texts.h"
#include "profile/MissionManager.h"

std::string GoalText(std::string_view key, float goal, bool grouped)
{
    if (key == "Delivered")
        return Join(RoundHalfEven(goal * 100), "%");
    if (key == "FinalPlace") // stored as 7 - place, so that higher is better
        return Join(7 - RoundHalfEven(goal));
    return grouped ? MoneyFormater::IntToMoneyString(Truncate(goal)) : Join(RoundHalfEven(goal));
}

std::string GoalLine(std::string_view prefix, std::string_view key, float goal, bool grouped)
{
    const std::string number = GoalText(key, goal, grouped);
    if (key == "FinalPlace" && number == "1")
        key = "1place";
    else if (key == "Delivered" && number == "0%")
        key = "DeliveredAnyhow";
    return WithNumber(Texts::Get(Join(prefix, key), TaskItem::kLocList), number);
}

std::string TaskItem::TaskOne::GetValueString() const
{
    return GoalText(key, goal, true);
}

void TaskItem::AddItem(std::string_view key, float goal, float value)
{
    listOfItems.push_back({std::string(key), goal, value});
}

bool TaskItem::AddValue(float amount, std::string_view key)
{
    for (TaskOne& task : listOfItems)
        if (task.IsCanAdd(key))
        {
            task.value = std::min(task.value + amount, task.goal);
            return true;
        }
    return false;
}

bool TaskItem::SetValue(float amount, std::string_view key)
{
    for (TaskOne& task : listOfItems)
        if (task.isCanSet(amount, key))
        {
            task.value = std::min(amount, task.goal);
            return true;
        }
    return false;
}

bool TaskItem::isCanSet(float amount, std::string_view key) const
{
    return std::any_of(listOfItems.begin(), listOfItems.end(),
                       [&](const TaskOne& task) { return task.isCanSet(amount, key); });
}

bool TaskItem::isCanAdd(float, std::string_view key) const
{
    return std::any_of(listOfItems.begin(), listOfItems.end(), [&](const TaskOne& task) { return task.IsCanAdd(key); });
}

bool TaskItem::IsCompleted() const
{
    return std::all_of(listOfItems.begin(), listOfItems.end(),
                       [](const TaskOne& task) { return task.value >= task.goal; });
}

void TaskItem::Restart()
{
    for (TaskOne& task : listOfItems)
        task.Reset();
}

std::string TaskItem::complexTaskKey() const
{
    std::string keys;
    for (const TaskOne& task : listOfItems)
        keys += (keys.empty() ? "" : "_") + task.key;
    return keys;
}

std::string TaskItem::GetDescription() const
{
    std::string text;
    for (const TaskOne& task : listOfItems)
        text += text.empty() ? GoalLine(kPrefix, task.key, task.goal, true)
                             : "\n" + GoalLine("ID_sh2_cond_", task.key, task.goal, true);
    return text;
}

void TaskItem::OnStarted()
{
    MissionManager::instance().UpdateAlertIconVisible();
}

// ----------------------------------------------------------------------------------------------------------- text form

static std::string_view FlagText(bool flag)
{
    return flag ? "True" : "False";
}

std::string TaskItem::SaveString() const
{
    std::string text = Join(listOfItems.size());
    for (const TaskOne& task : listOfItems)
        text += Join(separator, task.key, separator, task.goal, separator, task.value);
    return text + Join(separator, FlagText(m_alertFlag));
}

void TaskItem::LoadFromString(std::string_view text)
{
    const auto parts = Split(text, separator);
    const std::size_t count = ToNumber<std::size_t>(parts[0]).value_or(SIZE_MAX);
    if (count > (parts.size() - 1) / 3)
        throw std::invalid_argument(Join("\"", text, "\" isn't a task"));
    for (std::size_t i = 0; i < count; ++i)
    {
        const auto goal = ToNumber<float>(parts[3 * i + 2]), value = ToNumber<float>(parts[3 * i + 3]);
        if (!goal || !value)
            throw std::invalid_argument(Join("\"", text, "\" isn't a task"));
        AddItem(parts[3 * i + 1], *goal, *value);
    }
    const std::string_view flag = parts.size() > 3 * count + 1 ? parts[3 * count + 1] : FlagText(false);
    m_alertFlag = flag == FlagText(true);
    if (!m_alertFlag && flag != FlagText(false))
        throw std::invalid_argument(Join("\"", text, "\" isn't a task"));
}

// ------------------------------------------------------------------------------------------------------- mission tasks

void TaskItemSubMission::InitWithValues(std::string_view key, float goal, float value, int skipCost, int minCup,
                                        bool alert)
{
    m_skipCost = skipCost;
    m_minCup = minCup;
    AddItem(key, goal, value);
    SetAlert(alert);
    isChecked = IsCompleted();
}

bool TaskItemSubMission::AddValue(float amount, std::string_view key, int currentCup)
{
    return currentCup >= m_minCup && AddValue(amount, key);
}

bool TaskItemSubMission::SetValue(float amount, std::string_view key, int currentCup)
{
    return currentCup >= m_minCup && SetValue(amount, key);
}

void TaskItemSubMission::ForceSkip()
{
    for (TaskOne& task : listOfItems)
        task.value = task.goal;
}

std::string TaskItemSubMission::SaveString() const
{
    return Join(m_skipCost, separator, m_minCup, separator, TaskItem::SaveString());
}

void TaskItemSubMission::LoadFromString(std::string_view text)
{
    const std::size_t first = text.find(separator), second = text.find(separator, first + 1);
    const auto skipCost = ToNumber<int>(text.substr(0, first));
    const auto minCup = second < text.size() ? ToNumber<int>(text.substr(first + 1, second - first - 1)) : std::nullopt;
    if (!skipCost || !minCup)
        throw std::invalid_argument(Join("\"", text, "\" isn't a task of a mission"));
    m_skipCost = *skipCost;
    m_minCup = *minCup;
    TaskItem::LoadFromString(text.substr(second + 1));
    isChecked = IsCompleted();
}

DESCRIBE(TaskItem, Component);
DESCRIBE(TaskItemSubMission, TaskItem);
