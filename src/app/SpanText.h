#pragma once
#include "engine/storage/DateTime.h"

// The one way to write a time: 0:05, 12:40, 3:02:05, with days "2 d 3:02:05", and what was driven to a hundredth:
// 1:04.85. What has only begun does not count.
std::string SpanText(TimeSpan span, bool isWithHundredths = false);
