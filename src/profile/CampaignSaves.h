#pragma once
// The player's progress in the campaign, the challenges and other rounds, stored in PlayerScriptCariera.
#include "engine/storage/DateTime.h"
#include <array>
#include <deque>
#include <memory>
#include <string>
#include <vector>

// Progress on one level of a contract, or the results on one map outside the campaign.
class MapInfoSave
{
public:
    static constexpr int NoPlace = 1000;
    std::deque<bool> tasksProgress; // one flag per star: earned or not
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
    MapInfoSave& GetSubContractSave(int index); // index is clamped to 0..2; created if missing
};

class CupSave
{
public:
    std::vector<std::unique_ptr<ContractSave>> contractSaves; // by contract; null if no level of it was finished
    bool isCompleted = false, isOpen = false;
};

class ChallengeSave // one of the three current challenges
{
public:
    ChallengeSave() = default;
    ChallengeSave(std::string mapName, DateTime expireDate) : m_mapIndex(std::move(mapName)), m_expireDate(expireDate)
    {
    }
    const std::string& mapIndex() const { return m_mapIndex; } // level name
    DateTime expireDate() const { return m_expireDate; }
    bool isMvpComplete() const { return m_mvpComplete; }
    // Marks the MVP as earned. Returns true only the first time.
    bool ReciveMVP() { return !std::exchange(m_mvpComplete, true); }

private:
    std::string m_mapIndex;
    DateTime m_expireDate;
    bool m_mvpComplete = false;
};
