#pragma once
#include "engine/storage/DateTime.h"

// How long something takes: 0:05, 12:40, 3:02:05, with days "2 d 3:02:05". What has only begun does not count.
std::string SpanText(TimeSpan span);
