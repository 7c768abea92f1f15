#include "modes/PreloaderMapSet.h"

#include "ai/AI_Generator.h"
#include "engine/core/Templates.h"
#include "modes/GameMissionController.h"
#include "profile/PlayerScript.h"

PreloaderMapSet::PreloaderMapSet(const GameMissionController& gmc, SubContractCondition winCondition,
                                 std::vector<bool> saves)
    : gmc(gmc), winCondition(std::move(winCondition)), saves(std::move(saves))
{
}

PreloaderMapSet PreloaderMapSet::OfCampaign(int cup, int contract, int subContract)
{
    const SubContract& level = MapsHolderData::instance().Level(cup, contract, subContract);
    std::vector<bool> won;
    for (int star = 0; star < level.completeCondition.Count(); ++star)
        won.push_back(PlayerScript::playerScript().cariera.IsSubContractTaskComplete(cup, contract, subContract, star));
    PreloaderMapSet map(Template<GameMissionController>(level.missionController), level.completeCondition, won);
    map.SetCampain(cup, contract, subContract);
    return map;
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

const BotLineUp& PreloaderMapSet::Bots()
{
    if (!bots.bots.empty())
        return bots;
    // Once all stars of a campaign level are won, its bots match the player, too. Its own might be beginners, although
    // the reward is the same as against strong opponents.
    if (lobbyCup < 0 || (!saves.empty() && std::ranges::count(saves, false) == 0))
        return bots = AI_Generator::ForQuickRace(gmc->GameType());
    const SubContract& level = MapsHolderData::instance().Level(lobbyCup, lobbyContract, lobbySubContract);
    return bots = AI_Generator::ForCampaign(gmc->GameType(), level.bots);
}
