#pragma once
#include "profile/TaskItem.h"
#include "profile/TaskReward.h"

// A mission of the mission chain: three tasks and a reward in XP.
class Mission : public Component
{
public:
    static constexpr char Separator = '*';
    static constexpr int kSubMissionsCount = 3;

    std::vector<TaskItemSubMission*> submissions() const; // don't store: invalid after the next change
    TaskReward& reward() { return m_reward; }
    bool IsCompleted() const;
    void SetTaskItems(std::vector<Ref<TaskItemSubMission>> tasks);
    void InitReward(int xp);

    // Counts the event for the first task that needs it. Returns false if none does.
    bool AddValue(std::string_view key, float amount, int currentCup);
    bool SetValue(std::string_view key, float amount, int currentCup);
    void Claim(); // grants the reward; removes the mission if there is a next one
    void Drop();  // destroys the mission and its tasks

    std::string SaveString() const;             // 0#XP#300*100~0~1~KillCars~10~4~False*...
    void LoadFromString(std::string_view text); // throws std::invalid_argument if a task is invalid

private:
    std::vector<Ref<TaskItemSubMission>> m_submissions;
    TaskReward m_reward;
};
