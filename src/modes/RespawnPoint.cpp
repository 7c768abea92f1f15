#include "modes/RespawnPoint.h"

DESCRIBE(RespawnPoint, Component, pos, respaunTreasure);
