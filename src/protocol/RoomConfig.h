#pragma once
#include "protocol/StateParams.h"

#include <string>
#include <vector>

namespace Dromvex::Client
{
// The map and the players of a round. Every client gets the same list with its own player marked as IsHero, so an index
// into Players means the same driver everywhere.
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
    static std::vector<std::uint8_t> Write(const RoomConfig& config); // throws if it is too long
};
}
