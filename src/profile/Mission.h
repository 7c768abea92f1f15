#pragma once
#include "profile/TaskItem.h"
#include "profile/TaskReward.h"

// One step of the mission chain: three tasks and a reward in XP.
class Mission : public Component
{
public:
    static constexpr char Separator = '*';
    static constexpr int kSubMissionsCount = 3;

    std::vector<TaskItemSubMission*> submissions() const; // good until the next change: do not keep them
    TaskReward& reward() { return m_reward; }
    bool IsCompleted() const;
    void SetTaskItems(std::vector<Ref<TaskItemSubMission>> tasks);
    void InitReward(int xp);

    // The first task that wants the event takes it.
    bool AddValue(std::string_view key, float amount, int currentCup);
    bool SetValue(std::string_view key, float amount, int currentCup);
    void Claim(); // pays, and makes room for the next one
    void Drop();  // ends it with its tasks

    std::string SaveString() const; // 0#XP#300*100~0~1~KillCars~10~4~False*...
    void LoadFromString(std::string_view text);

private:
    std::vector<Ref<TaskItemSubMission>> m_submissions;
    TaskReward m_reward;
};
