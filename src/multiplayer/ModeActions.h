#pragma once
#include "protocol/ActionInfoParam.h"

class GameMissionController;

void EndForAll(GameMissionController& round); // the server has said so: what it has told counts

// What another game decided about the ball, or a treasure. A round of another mode has none: nothing happens there, nor
// when a number names nobody.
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
