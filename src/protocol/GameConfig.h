#pragma once
#include "framework/core/FloatConverters.h"

#include <array>

// What game and server agree on beside the messages: the ranges into which places, angles and speeds are packed.
namespace Dromvex::Gameplay::GameConfig
{
using Vek::ShortFloatConverter;

struct MapBoundary // units, of every place
{
    static inline const ShortFloatConverter ShortConverterX{-1000, 1000}, ShortConverterY{-1000, 1000},
        ShortConverterZ{-1000, 1000};
};

namespace LinearVelocityBoundary
{
struct Object // units a second
{
    static inline const ShortFloatConverter ConverterX{-1000, 1000}, ConverterY{-1000, 1000}, ConverterZ{-1000, 1000};
};
}

namespace AngularVelocityBoundary
{
struct Object // radians a second
{
    static inline const ShortFloatConverter ConverterX{-200, 200}, ConverterY{-100, 100}, ConverterZ{-200, 200};
};
}

struct SteeringAngleBoundary // degrees
{
    static inline const ShortFloatConverter ShortConverter{-360, 720};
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
