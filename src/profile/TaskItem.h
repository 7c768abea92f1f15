#pragma once
// Counted goals, each a mission event with a goal and the progress toward it. They live on the mission manager's
// object, or on the round's and end with it.
#include "engine/core/Component.h"
#include <string>
#include <vector>

// A goal as players read it: "90%" of a delivery, place "1", "15 000" coins.
std::string GoalText(std::string_view key, float goal, bool grouped);
std::string GoalLine(std::string_view prefix, std::string_view key, float goal, bool grouped); // "Score goals: 2"

class TaskItem : public Component
{
public:
    static constexpr char separator = '~';
    static constexpr const char *kLocList = "Tasks", *kPrefix = "id_star_";

    struct TaskOne
    {
        std::string key;
        float goal = 0, value = 0;
        bool IsCanAdd(std::string_view event) const { return key == event && value < goal; }
        bool isCanSet(float amount, std::string_view event) const { return IsCanAdd(event) && value < amount; }
        void Reset() { value = 0; }
        std::string GetValueString() const; // of the goal, as players read it
    };
    std::vector<TaskOne> listOfItems;

    void InitWithValues(std::string_view key, float goal, float value) { AddItem(key, goal, value); }
    void AddItem(std::string_view key, float goal, float value);

    // The first condition that still wants the event takes it, and tells so.
    virtual bool AddValue(float amount, std::string_view key);
    virtual bool SetValue(float amount, std::string_view key); // never lowers what is reached
    virtual bool isCanSet(float amount, std::string_view key) const;
    virtual bool isCanAdd(float amount, std::string_view key) const;
    bool IsCompleted() const; // also without conditions
    void Restart();

    std::string primaryTaskKey() const { return listOfItems.empty() ? std::string() : listOfItems[0].key; }
    float primaryGoal() const { return listOfItems.empty() ? 0 : listOfItems[0].goal; }
    float primaryValue() const { return listOfItems.empty() ? 0 : listOfItems[0].value; }
    std::string complexTaskKey() const;
    std::string GetDescription() const;

    bool alertFlag() const { return m_alertFlag; } // new, until the player has looked at it
    void SetAlert(bool flag) { m_alertFlag = flag; }

    // 1~KillCars~10~3~True. Texts that are none throw std::invalid_argument.
    virtual void LoadFromString(std::string_view text);
    virtual std::string SaveString() const;

private:
    void OnStarted() override;
    bool m_alertFlag = true;
};

class TaskItemSubMission : public TaskItem
{
public:
    std::function<void()> onCompleteAction; // of a contract task, when the round's progress is saved
    bool isChecked = false;                 // its completion was announced

    int skipCost() const { return m_skipCost; } // gold
    int minCup() const { return m_minCup; }     // events count from that cup on

    using TaskItem::InitWithValues;
    void InitWithValues(std::string_view key, float goal, float value, int skipCost, int minCup, bool alert);
    using TaskItem::AddValue;
    using TaskItem::SetValue;
    bool AddValue(float amount, std::string_view key, int currentCup);
    bool SetValue(float amount, std::string_view key, int currentCup);
    void ForceSkip(); // whoever calls it has been paid

    void LoadFromString(std::string_view text) override; // 150~2~ and a task's text
    std::string SaveString() const override;

private:
    int m_skipCost = 0, m_minCup = 0;
};
