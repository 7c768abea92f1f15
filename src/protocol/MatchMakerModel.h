#pragma once
#include "protocol/StateParams.h"

#include <optional>
#include <string>
#include <vector>

namespace Dromvex
{
enum class MatchMakerGroupStatus : std::uint8_t
{
    Gathering = 0,
    Preparation = 1, // players vote
    Starting = 2,    // the vote is over; others can still join until the last second
    Fight = 3        // never sent, because the server removes the group when the round starts
};
}

namespace Dromvex::Client
{
// State of a group in matchmaking. The server sends it after every change.
struct MatchMakerModel
{
    static constexpr int NoVote = -1;
    struct Map
    {
        int MapId = 0; // starts at 1; players vote for this id
        std::string MapName, MapPrefix;
    };
    struct Player
    {
        int UserId = 0;
        std::string Name;
        int VoteMap = NoVote, VoteDuration = NoVote;
    };
    struct Team
    {
        int Index = 0;
        std::vector<Player> Players;
    };

    std::uint8_t Status = 0; // a MatchMakerGroupStatus
    int ActiveTimer = -1;    // seconds until the round starts; -1 while there are too few players
    std::vector<Map> Maps;
    std::vector<Team> Teams;

    std::vector<Player> AllPlayers() const; // ordered by team
    int TotalPlayersCount() const;
    int VotesForMap(int mapId) const;
};

struct MatchMakerParser
{
    static std::optional<MatchMakerModel> ParseMatchMakerGroupInfo(std::span<const std::uint8_t> bytes);
    static std::vector<std::uint8_t> Write(const MatchMakerModel& model); // throws if it is too long
};
}
