#pragma once

namespace Vek
{
// Returns the time of the current physics step or frame on the game server's clock, in ms since the start of year 1.
// Use it for the states of moving objects, because TimeInfo::GlobalTimestamp() also advances while a frame is computed.
double SharedTime();
}
