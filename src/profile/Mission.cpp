#include "profile/Mission.h"

#include "app/TextTools.h"
#include "profile/MissionManager.h"
#include "profile/MissionPresets.h"
#include "profile/PlayerScript.h"

std::vector<TaskItemSubMission*> Mission::submissions() const
{
    std::vector<TaskItemSubMission*> tasks;
    for (const auto& task : m_submissions)
        if (task)
            tasks.push_back(task.Get());
    return tasks;
}

bool Mission::IsCompleted() const
{
    const auto tasks = submissions();
    return std::all_of(tasks.begin(), tasks.end(), [](const TaskItemSubMission* task) { return task->IsCompleted(); });
}

void Mission::SetTaskItems(std::vector<Ref<TaskItemSubMission>> tasks)
{
    for (TaskItemSubMission* task : submissions())
        Owner().Destroy(*task);
    m_submissions = std::move(tasks);
}

void Mission::InitReward(int xp)
{
    m_reward = {};
    m_reward.AddRewardItem("XP", xp);
}

bool Mission::AddValue(std::string_view key, float amount, int currentCup)
{
    for (TaskItemSubMission* task : submissions())
        if (task->AddValue(amount, key, currentCup))
            return true;
    return false;
}

bool Mission::SetValue(std::string_view key, float amount, int currentCup)
{
    for (TaskItemSubMission* task : submissions())
        if (task->SetValue(amount, key, currentCup))
            return true;
    return false;
}

void Mission::Claim()
{
    if (!IsCompleted())
        return;
    PlayerScript& player = PlayerScript::playerScript();
    m_reward.ReciveRewards(false);
    ++player.data.missionsCompleted;
    player.Save();
    if (MissionManager::instance().IsHaveNewMission())
        Drop();
}

void Mission::Drop()
{
    SetTaskItems({});
    Owner().Destroy(*this);
}

std::string Mission::SaveString() const
{
    if (m_submissions.empty())
        LogError("Mission not initialized For Save");
    std::string text = m_reward.ToString();
    for (const TaskItemSubMission* task : submissions())
        text += Separator + task->SaveString();
    return text;
}

void Mission::LoadFromString(std::string_view text)
{
    const auto parts = Split(text, Separator);
    m_reward.FromString(parts[0]);
    SetTaskItems({});
    for (std::size_t i = 1; i < parts.size(); ++i)
    {
        TaskItemSubMission& task = Owner().Add<TaskItemSubMission>();
        m_submissions.emplace_back(task);
        task.LoadFromString(parts[i]);
        if (const std::string problem = EventProblem(task.primaryTaskKey()); !problem.empty())
            throw std::invalid_argument(problem); // from another version: it could never be completed
    }
}

DESCRIBE(Mission, Component);
