#pragma once

namespace Vek
{
// Returns the game server's clock as the game sees it, in ms since the start of year 1. It advances with each physics
// step, and stays the same during the rest of a frame. After a hitch, it is right from the first step on.
double SharedTime();
}
