// Only includes: what nearly every file reads. Nothing of a library but GLM belongs here.
#include <algorithm>
#include <array>
#include <cassert>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Dice.h"
#include "engine/maths/Maths.h"
