#include "flow/PreloaderMapSet.h"

#include "modes/GameMissionController.h"

PreloaderMapSet::PreloaderMapSet(const GameMissionController& gmc, SubContractCondition winCondition,
                                 std::vector<bool> saves)
    : gmc(gmc), winCondition(std::move(winCondition)), saves(std::move(saves))
{
}

std::string PreloaderMapSet::lobbyLevelName() const
{
    return gmc->levelName;
}

std::string PreloaderMapSet::postFix() const
{
    return gmc->environmentPrefab ? gmc->environmentPrefab->Name() : "";
}

void PreloaderMapSet::SetCampain(int cup, int contract, int subContract)
{
    lobbyCup = cup, lobbyContract = contract, lobbySubContract = subContract;
}
