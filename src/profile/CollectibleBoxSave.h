#pragma once
#include "engine/storage/DateTime.h"

// A box that is earned by collecting wins or MVP titles. Whoever opens one that he began on an earlier day may fill
// another one on the same day; after that one the next begins tomorrow.
class CollectibleBoxSave
{
public:
    enum class Status
    {
        canOpen,
        onCollect,
        onWait // the next one begins tomorrow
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
    bool Consume(); // hands the box to the opening screen

private:
    int m_count = 0, m_needCount = 0;
    DateTime m_startDate; // collecting counts from that day on
    int m_lootBoxInex = 0;
};
