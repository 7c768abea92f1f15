#pragma once
#include "protocol/ActionInfoParam.h"

// What another game decided about the ball, or a treasure. A round of another mode has none: nothing happens there, nor
// when a number names nobody.
void HandleFootball(const Dromvex::Network::ActionInfoParam::MainParam& action);
void HandleHunt(const Dromvex::Network::ActionInfoParam::MainParam& action);
