#include "modes/PreloaderMapSet.h"

#include "ai/AI_Generator.h"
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
    return gmc->postFix();
}

void PreloaderMapSet::SetCampain(int cup, int contract, int subContract)
{
    lobbyCup = cup, lobbyContract = contract, lobbySubContract = subContract;
}

// A campaign level whose stars are all won counts as a quick round. Its own bots might be beginners, although the
// reward is the same as against strong opponents.
bool PreloaderMapSet::IsQuickRound() const
{
    return lobbyCup < 0 || (!saves.empty() && std::ranges::count(saves, false) == 0);
}

const BotLineUp& PreloaderMapSet::Bots()
{
    if (!bots.bots.empty())
        return bots;
    if (IsQuickRound())
        return bots = AI_Generator::ForQuickRace(gmc->GameType());
    const MapsHolderData& maps = MapsHolderData::instance();
    const ContractData& contract = maps.cups.at(std::size_t(lobbyCup)).contracts.at(std::size_t(lobbyContract));
    const int lineUp = contract.subContracts.at(std::size_t(lobbySubContract)).bots;
    return bots = AI_Generator::ForCampaign(gmc->GameType(), lineUp);
}
