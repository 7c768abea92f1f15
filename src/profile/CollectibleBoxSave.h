#pragma once
#include "engine/storage/DateTime.h"

// A loot box earned by collecting top-three places or MVP titles. Opening it starts the next one. Only one box starts
// per day, so the next one can be delayed until tomorrow.
class CollectibleBoxSave
{
public:
    enum class Status
    {
        canOpen,
        onCollect,
        onWait // collecting starts tomorrow
    };
    CollectibleBoxSave() = default;
    CollectibleBoxSave(int need, int boxIndex);
    static CollectibleBoxSave CreateWIN() { return {10, 3}; }
    static CollectibleBoxSave CreateMVP() { return {20, 4}; }

    int count() const { return m_count; }
    int max() const { return m_needCount; }
    DateTime blockDate() const { return m_startDate; }
    int boxType() const { return m_lootBoxInex; }
    static int GetLootboxIndex() { return 3; }
    Status GetStatus() const;
    void Increment() { ++m_count; }
    bool Consume(); // passes the box to the opening screen; false if it isn't full

private:
    int m_count = 0, m_needCount = 0;
    DateTime m_startDate; // collecting starts on this day
    int m_lootBoxInex = 0;
};
