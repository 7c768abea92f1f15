#pragma once
#include "engine/storage/DateTime.h"

// Formats a remaining time: "00:03:59", or "2d 03:02:05" with days.
std::string CountdownText(TimeSpan left);
