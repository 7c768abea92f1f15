#pragma once
#include "protocol/ActionInfoParam.h"

// What another game decided about the ball, or a treasure. A round of another mode has none: nothing happens there, nor
// when a number names nobody.
void HandleFootballGoal(const Dromvex::Network::FootballGoalParam& action);
void HandleFootballKickExplosion(const Dromvex::Network::FootballKickExplosionParam& action);
void HandleFootballKick(const Dromvex::Network::FootballKickParam& action);
void HandleFootballCatch(const Dromvex::Network::FootballCatchParam& action);

void HandleHuntingEndGame();
void HandleHuntingSpawn(const Dromvex::Network::HuntingSpawnParam& action);
void HandleHuntingCatch(const Dromvex::Network::HuntingCatchParam& action);
void HandleHuntingDeathDrop(const Dromvex::Network::HuntingDeathDropParam& action);
void HandleHuntingOwnerChange(const Dromvex::Network::HuntingOwnerChangeParam& action);
void HandleHuntingCollect(const Dromvex::Network::HuntingCollectParam& action);
