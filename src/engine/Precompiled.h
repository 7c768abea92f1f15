// Headers that nearly every file uses. The only library that belongs here is GLM.
#include <algorithm>
#include <array>
#include <cassert>
#include <cmath>
#include <cstdint>
#include <cstring>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Actions.h"
#include "engine/core/Log.h"
#include "engine/core/Signal.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/maths/Curve.h"
#include "engine/maths/Dice.h"
#include "engine/maths/Maths.h"
