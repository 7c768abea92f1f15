#pragma once
#include "engine/maths/Maths.h"
#include "framework/core/FloatConverters.h"

#include <array>

// Constants shared by the game and the server: ranges for packing numbers, and the timing of rounds.
namespace Dromvex::Gameplay::GameConfig
{
using Vek::ShortFloatConverter;

struct MapBoundary // metres
{
    static constexpr Vector3 MinPosition{-1000, -1000, -1000}, MaxPosition{1000, 1000, 1000};
    static inline const ShortFloatConverter ShortConverterX{MinPosition.x, MaxPosition.x},
        ShortConverterY{MinPosition.y, MaxPosition.y}, ShortConverterZ{MinPosition.z, MaxPosition.z};
};

namespace LinearVelocityBoundary
{
struct Object // metres per second
{
    static constexpr Vector3 MinValue{-1000, -1000, -1000}, MaxValue{1000, 1000, 1000};
    static inline const ShortFloatConverter ConverterX{MinValue.x, MaxValue.x}, ConverterY{MinValue.y, MaxValue.y},
        ConverterZ{MinValue.z, MaxValue.z};
};
}

namespace AngularVelocityBoundary
{
struct Object // radians per second
{
    static constexpr Vector3 MinValue{-200, -100, -200}, MaxValue{200, 100, 200};
    static inline const ShortFloatConverter ConverterX{MinValue.x, MaxValue.x}, ConverterY{MinValue.y, MaxValue.y},
        ConverterZ{MinValue.z, MaxValue.z};
};
}

struct SteeringAngleBoundary // degrees
{
    static constexpr float MinValue = -360, MaxValue = 720;
    static inline const ShortFloatConverter ShortConverter{MinValue, MaxValue};
};

struct Round // times in milliseconds, except for Minutes
{
    static constexpr int WaitForPlayersTimeout = 30000, NetworkProblemsTimeout = 500;
    static constexpr int Countdown = 4100;        // before a round, also in single-player
    static constexpr std::array Minutes{3, 5, 8}; // length of a round; index: the voted duration
    static constexpr std::array Laps{2, 3, 4}; // length of a race, which has no time limit; index: the voted duration
    static constexpr int TreasureFalls = 8000; // a treasure can't be caught while it falls
};
}
