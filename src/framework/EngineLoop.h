#pragma once

namespace Vek
{
// The game server's clock as the game sees it, in ms since the start of year 1: it stands still within a frame, and
// goes on with the physics steps in it. After a hitch it is right from the first step on.
double SharedTime();
}
