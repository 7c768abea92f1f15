#pragma once
#include "ai/AI_BotData.h"
#include "engine/core/Ref.h"
#include "profile/Campaign.h"

class GameMissionController;

// What the player chose to play. Menus make one, the loading screen starts it, the round keeps it.
class PreloaderMapSet
{
public:
    explicit PreloaderMapSet(const GameMissionController& gmc, SubContractCondition winCondition = {},
                             std::vector<bool> saves = {});

    Ref<const GameMissionController> gmc;                         // template: level and mode
    int lobbyCup = -1, lobbyContract = -1, lobbySubContract = -1; // of the campaign
    int challengeMap = -1;                                        // place among the challenges
    bool isGMP = false;                                           // an online round
    int laps = 0;                                                 // 0: as many as the map has
    SubContractCondition winCondition;                            // empty where there are no stars to win
    std::vector<bool> saves;                                      // which stars are won already

    std::string lobbyLevelName() const;                            // scene of the level
    std::string postFix() const;                                   // of its environment; empty for the plain one
    bool HasOwnBots() const { return challengeMap < 0 && !isGMP; } // else others bring them
    const BotLineUp& Bots();                                       // drawn once: the lobby shows who will drive
    void SetBots(BotLineUp others) { bots = std::move(others); }
    void SetCampain(int cup, int contract, int subContract);
    void SetChallengeMap(int index) { challengeMap = index; }
    void SetGlobalMultiplayer() { isGMP = true; }

private:
    BotLineUp bots;
};
