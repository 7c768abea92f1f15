#pragma once
// What the player has reached, kept in the career record.
#include "engine/storage/DateTime.h"
#include <array>
#include <deque>
#include <memory>
#include <string>
#include <vector>

class MapInfoSave // of one level of a contract, or of a quick race
{
public:
    static constexpr int NoPlace = 1000;
    std::deque<bool> tasksProgress; // earned stars
    int bestPlace = NoPlace;        // lower is better
    std::string nameOfMap;
    int recordValue = 0; // higher is better
    bool isClosed = false;
    bool isSubContractCompleted = false;

    MapInfoSave Clone() const { return *this; }
    int starsCount() const;
    bool IsTaskComplete(int star) const;
    void SetTaskCompelte(int star);
};

class ContractSave
{
public:
    std::array<std::unique_ptr<MapInfoSave>, 3> missionComplete;
    int completCount = 0;
    bool rewardRecived = false;

    ContractSave() = default;
    ContractSave(int subContractIndex, int place);
    MapInfoSave& GetSubContractSave(int index); // clamped to 0 .. 2, made when missing
};

class CupSave
{
public:
    std::vector<std::unique_ptr<ContractSave>> contractSaves; // by contract; none where none was played
    bool isCompleted = false, isOpen = false;
};

class ChallengeSave // one of the three challenges on offer
{
public:
    ChallengeSave() = default;
    ChallengeSave(std::string mapName, DateTime expireDate) : m_mapIndex(std::move(mapName)), m_expireDate(expireDate)
    {
    }
    const std::string& mapIndex() const { return m_mapIndex; } // level name
    DateTime expireDate() const { return m_expireDate; }
    bool isMvpComplete() const { return m_mvpComplete; }
    bool ReciveMVP() { return !std::exchange(m_mvpComplete, true); } // true the first time

private:
    std::string m_mapIndex;
    DateTime m_expireDate;
    bool m_mvpComplete = false;
};
