#pragma once
#include "engine/storage/DateTime.h"

// What is left of a waiting time: 00:04:59, and with days "1 d 02:03:04". Begun seconds count as none.
std::string SpanText(TimeSpan span);
