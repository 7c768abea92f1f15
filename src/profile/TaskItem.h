#pragma once
// Goals that count mission events, such as "destroy 10 cars". Star tasks are components of the round's object, and are
// destroyed with it. All others are components of the mission manager's object.
#include "engine/core/Component.h"
#include <string>
#include <vector>

// Formats a goal for display: "90%" of a delivery, place "1", "15 000" coins.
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
        std::string GetValueString() const; // the goal, not the progress
    };
    std::vector<TaskOne> listOfItems;

    void InitWithValues(std::string_view key, float goal, float value) { AddItem(key, goal, value); }
    void AddItem(std::string_view key, float goal, float value);

    // Counts the event for the first condition that needs it. Returns false if none does.
    virtual bool AddValue(float amount, std::string_view key);
    virtual bool SetValue(float amount, std::string_view key); // never lowers the progress
    virtual bool isCanSet(float amount, std::string_view key) const;
    virtual bool isCanAdd(float amount, std::string_view key) const;
    bool IsCompleted() const; // also true if there are no conditions
    void Restart();

    std::string primaryTaskKey() const { return listOfItems.empty() ? std::string() : listOfItems[0].key; }
    float primaryGoal() const { return listOfItems.empty() ? 0 : listOfItems[0].goal; }
    float primaryValue() const { return listOfItems.empty() ? 0 : listOfItems[0].value; }
    std::string complexTaskKey() const;
    std::string GetDescription() const;

    bool alertFlag() const { return m_alertFlag; } // shows the "new" badge until the player looks at it
    void SetAlert(bool flag) { m_alertFlag = flag; }

    // Format: 1~KillCars~10~3~True. Throws std::invalid_argument if the text is invalid.
    virtual void LoadFromString(std::string_view text);
    virtual std::string SaveString() const;

private:
    void OnStarted() override;
    bool m_alertFlag = true;
};

class TaskItemSubMission : public TaskItem
{
public:
    std::function<void()> onCompleteAction; // star tasks only: marks the star as won after the round
    bool isChecked = false;                 // completion was announced

    int skipCost() const { return m_skipCost; } // gold
    int minCup() const { return m_minCup; }     // lowest cup in which events count

    using TaskItem::InitWithValues;
    void InitWithValues(std::string_view key, float goal, float value, int skipCost, int minCup, bool alert);
    using TaskItem::AddValue;
    using TaskItem::SetValue;
    bool AddValue(float amount, std::string_view key, int currentCup);
    bool SetValue(float amount, std::string_view key, int currentCup);
    void ForceSkip(); // completes the task; doesn't charge skipCost

    void LoadFromString(std::string_view text) override; // format: 150~2~ followed by the TaskItem text
    std::string SaveString() const override;

private:
    int m_skipCost = 0, m_minCup = 0;
};
