#include "server/Settings.h"

#include <fstream>
#include <map>
#include <nlohmann/json.hpp>

namespace Dromvex::Server
{
static nlohmann::json ReadJson(const std::string& path)
{
    std::ifstream file(path);
    if (!file)
        throw std::runtime_error("cannot read " + path);
    return nlohmann::json::parse(file, nullptr, true, true); // with comments
}

std::vector<OfferedMap> ReadMaps(const std::string& campaignFile)
{
    using Gameplay::RoomType;
    static const std::map<std::string, RoomType> modes{
        {"race", RoomType::RegularRacing}, {"hunt", RoomType::Hunting}, {"trashball", RoomType::Trashball}};
    const nlohmann::json campaign = ReadJson(campaignFile);
    std::vector<OfferedMap> maps;
    for (const nlohmann::json& map : campaign.at("quickRaceMaps"))
        if (const auto mode = modes.find(map.at("mode")); mode != modes.end()) // deliveries are driven alone
            maps.push_back({int(maps.size()) + 1, map.at("levelName"), mode->second});
    return maps;
}

std::string ReadKey(const std::string& settingsFile)
{
    return ReadJson(settingsFile).at("ConnectionKey");
}
}
