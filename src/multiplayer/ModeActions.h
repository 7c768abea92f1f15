#pragma once
#include "protocol/ActionInfoParam.h"

class GameMissionController;

void EndForAll(GameMissionController& round); // ends the round with the kills and deaths that the server has reported

// Apply what another client decided about the ball or the treasure. They do nothing in other modes, or if an index is
// invalid.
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
