#pragma once
#include "protocol/StateParams.h"

#include <string>
#include <vector>

namespace Dromvex::Server
{
struct OfferedMap
{
    int id; // starts at 1
    std::string name;
    Gameplay::RoomType mode;
    std::string prefix;                           // light and weather, for example "_Night"
    std::vector<Vector3> gates;                   // for races: in driving order, ending with the finish line
    std::vector<Vector3> starts = {}, homes = {}; // for hunts: respawn points and delivery points
};

struct Settings
{
    std::string address = "127.0.0.1"; // address to listen on; by default, only this machine can connect
    int port = 5055;
    std::string key; // clients with another key are rejected
    std::vector<OfferedMap> maps;
    int players = 1000;                      // at the same time
    int smallestGroup = 2, largestGroup = 6; // players per round
    int voteSeconds = 10;

    // Timeouts in ms
    int login = 15000;       // for clients that don't log in; those that only measure their ping disconnect sooner
    int firstReady = 60000;  // for the first player to load a new round
    int othersReady = 25000; // for the others, after the first is ready; clients give up after 30 s
};

std::vector<OfferedMap> ReadMaps(const std::string& dataFolder);
std::string ReadKey(const std::string& settingsFile);
}
