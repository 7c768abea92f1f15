#pragma once
#include "engine/maths/Maths.h"
#include "framework/core/FloatConverters.h"

#include <array>

// What game and server agree on beside the messages: the ranges into which places, angles and speeds are packed.
namespace Dromvex::Gameplay::GameConfig
{
using Vek::ShortFloatConverter;

struct MapBoundary // units, of every place
{
    static constexpr Vector3 MinPosition{-1000, -1000, -1000}, MaxPosition{1000, 1000, 1000};
    static inline const ShortFloatConverter ShortConverterX{MinPosition.x, MaxPosition.x},
        ShortConverterY{MinPosition.y, MaxPosition.y}, ShortConverterZ{MinPosition.z, MaxPosition.z};
};

namespace LinearVelocityBoundary
{
struct Object // units a second
{
    static constexpr Vector3 MinValue{-1000, -1000, -1000}, MaxValue{1000, 1000, 1000};
    static inline const ShortFloatConverter ConverterX{MinValue.x, MaxValue.x}, ConverterY{MinValue.y, MaxValue.y},
        ConverterZ{MinValue.z, MaxValue.z};
};
}

namespace AngularVelocityBoundary
{
struct Object // radians a second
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

struct Round // milliseconds
{
    static constexpr int WaitForPlayersTimeout = 30000, NetworkProblemsTimeout = 500;
    static constexpr int Countdown = 4100;        // until play begins, in rounds alone, too
    static constexpr std::array Minutes{3, 5, 8}; // of its clock, by the vote
    static constexpr std::array Laps{2, 3, 4};    // of a race, which has no clock
    static constexpr int TreasureFalls = 8000;    // before anybody can catch it
};
}
