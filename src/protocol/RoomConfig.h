#pragma once
#include "protocol/StateParams.h"

#include <string>
#include <vector>

namespace Dromvex::Client
{
// What a round is made of. All players get it in the same order, each with himself marked: a place in the list means
// the same driver everywhere.
struct RoomConfig
{
    struct Map
    {
        int MapId = 0;
        std::string Name, Prefix;
        int Duration = 0; // 0 short, 1 medium, 2 long
    };
    struct Player
    {
        int UserId = 0;
        std::string Name;
        Dromvex::VehicleConfig VehicleConfig;
        bool IsHero = false;
    };
    Map MapConfig;
    std::vector<Player> Players;
};

struct RoomConfigParser
{
    static RoomConfig ParseRoomConfig(std::span<const std::uint8_t> bytes);
    static std::vector<std::uint8_t> Write(const RoomConfig& config); // throws when it is too long
};
}
