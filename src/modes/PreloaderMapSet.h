#pragma once
#include "ai/AI_BotData.h"
#include "engine/core/Ref.h"
#include "profile/Campaign.h"

class GameMissionController;

// The choice of a round: its template, and its place in the campaign or among the challenges. The loading screen shows
// it, and the round keeps it.
class PreloaderMapSet
{
public:
    explicit PreloaderMapSet(const GameMissionController& gmc, SubContractCondition winCondition = {},
                             std::vector<bool> saves = {});
    static PreloaderMapSet OfCampaign(int cup, int contract, int subContract); // with the player's stars

    Ref<const GameMissionController> gmc;                         // template of the round; online, the round itself
    int lobbyCup = -1, lobbyContract = -1, lobbySubContract = -1; // position in the campaign, or -1
    int challengeMap = -1;                                        // index of the challenge, or -1
    bool isGMP = false;                                           // online round
    int laps = 0;                                                 // shown in the lobby; 0: the map's default
    SubContractCondition winCondition;                            // empty if there are no stars to win
    std::vector<bool> saves;                                      // true for each star that has already been won

    std::string lobbyLevelName() const; // name of the level's scene
    std::string postFix() const;        // of the environment; empty for the default one
    // Returns whether StartLoadingLevel applies Bots(). For challenges, UI_ChallengePanel does that. Online rounds have
    // no bots.
    bool HasOwnBots() const { return challengeMap < 0 && !isGMP; }
    // Drawn once, so that the lobby can show them.
    const BotLineUp& Bots();
    void SetBots(BotLineUp others) { bots = std::move(others); }
    void SetCampain(int cup, int contract, int subContract);
    void SetChallengeMap(int index) { challengeMap = index; }
    void SetGlobalMultiplayer() { isGMP = true; }

private:
    BotLineUp bots;
};
