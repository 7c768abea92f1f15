#pragma once
#include "protocol/StateParams.h"

#include <string>
#include <vector>

namespace Dromvex::Server
{
struct OfferedMap
{
    int id; // from 1
    std::string name;
    Gameplay::RoomType mode;
    std::string prefix;                           // "_Night": its light and weather
    std::vector<Vector3> gates;                   // of a race, in driving order; the last one is the finish
    std::vector<Vector3> starts = {}, homes = {}; // of a hunt: where cars come back to life, and treasures are wanted
};

struct Settings
{
    std::string address = "127.0.0.1"; // where the game server listens: nobody else's machine gets in
    int port = 5055;
    std::string key; // whoever has another one is turned away
    std::vector<OfferedMap> maps;
    int players = 1000;                      // at once
    int smallestGroup = 2, largestGroup = 6; // players of a round
    int voteSeconds = 10;

    // Milliseconds that the server waits for somebody
    int login = 15000;       // after that a silent connection ends; a measured one is shorter
    int firstReady = 60000;  // of a new room
    int othersReady = 25000; // after the first; each game waits 30 s from its own
};

// The maps that the game can play, from its own data.
std::vector<OfferedMap> ReadMaps(const std::string& dataFolder);
std::string ReadKey(const std::string& settingsFile);
}
