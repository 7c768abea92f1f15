#pragma once
#include "ai/AI_Deathmatch.h"

// Drives laps, for a bot or for a player who has finished.
class AI_Race : public AI_Deathmatch
{
};
