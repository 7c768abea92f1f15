#pragma once
#include "engine/storage/DateTime.h"

// How long one has to wait, in the garage and its menus: 00:03:59, with days "2d 03:02:05".
std::string CountdownText(TimeSpan left);
