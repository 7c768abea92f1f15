#include "profile/CampaignSaves.h"

#include "engine/storage/Record.h"

int MapInfoSave::starsCount() const
{
    return int(std::count(tasksProgress.begin(), tasksProgress.end(), true));
}

bool MapInfoSave::IsTaskComplete(int star) const
{
    return star >= 0 && star < int(tasksProgress.size()) && tasksProgress[std::size_t(star)];
}

void MapInfoSave::SetTaskCompelte(int star)
{
    if (star < 0)
        return;
    if (star >= int(tasksProgress.size()))
        tasksProgress.resize(std::size_t(star) + 1);
    tasksProgress[std::size_t(star)] = true;
}

ContractSave::ContractSave(int subContractIndex, int place)
{
    GetSubContractSave(subContractIndex).bestPlace = place;
}

MapInfoSave& ContractSave::GetSubContractSave(int index)
{
    auto& save = missionComplete[std::size_t(std::clamp(index, 0, int(missionComplete.size()) - 1))];
    if (!save)
        save = std::make_unique<MapInfoSave>();
    return *save;
}

STORED(MapInfoSave, tasksProgress, bestPlace, nameOfMap, recordValue, isClosed, isSubContractCompleted);
STORED(ContractSave, missionComplete, completCount, rewardRecived);
STORED(CupSave, contractSaves, isCompleted, isOpen);
STORED(ChallengeSave, m_mapIndex, m_expireDate, m_mvpComplete);
