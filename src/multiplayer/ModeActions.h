#pragma once
#include "protocol/ActionInfoParam.h"

class GameMissionController;

// Ends the round, unless a goal has just levelled the score. The results have the kills and deaths counted from the
// server's messages, which are the same on all clients.
void EndForAll(GameMissionController& round);

// Apply actions about the ball or the treasure. Most come from other clients, but the server also returns some to their
// sender. They do nothing in other modes, or if the driver is unknown or has no car. Goals count even without a known
// scorer.
void HandleFootballGoal(GameMissionController& round, const Dromvex::Network::FootballGoalParam& action);
void HandleFootballKickExplosion(GameMissionController& round,
                                 const Dromvex::Network::FootballKickExplosionParam& action);
void HandleFootballKick(GameMissionController& round, const Dromvex::Network::FootballKickParam& action);
void HandleFootballCatch(GameMissionController& round, const Dromvex::Network::FootballCatchParam& action);

void HandleHuntingEndGame(GameMissionController& round);
void HandleHuntingSpawn(GameMissionController& round, const Dromvex::Network::HuntingSpawnParam& action);
void HandleHuntingCatch(GameMissionController& round, const Dromvex::Network::HuntingCatchParam& action);
void HandleHuntingDeathDrop(GameMissionController& round, const Dromvex::Network::HuntingDeathDropParam& action);
void HandleHuntingOwnerChange(GameMissionController& round, const Dromvex::Network::HuntingOwnerChangeParam& action);
void HandleHuntingCollect(GameMissionController& round, const Dromvex::Network::HuntingCollectParam& action);
