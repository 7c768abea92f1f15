#include "server/Settings.h"

#include <filesystem>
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

// A map is on the list before its round is made.
static bool HasRound(const std::string& templatesFolder, const std::string& name)
{
    for (const auto& file : std::filesystem::directory_iterator(templatesFolder))
    {
        std::ifstream lines(file.path());
        for (std::string line; std::getline(lines, line);)
            if (line.starts_with("/" + name + " "))
                return true;
    }
    return false;
}

std::vector<OfferedMap> ReadMaps(const std::string& campaignFile, const std::string& templatesFolder)
{
    using Gameplay::RoomType;
    static const std::map<std::string, RoomType> modes{
        {"race", RoomType::RegularRacing}, {"hunt", RoomType::Hunting}, {"trashball", RoomType::Trashball}};
    const nlohmann::json campaign = ReadJson(campaignFile);
    std::vector<OfferedMap> maps;
    for (const nlohmann::json& map : campaign.at("quickRaceMaps"))
    {
        const auto mode = modes.find(map.at("mode")); // deliveries are driven alone
        const std::string name = map.at("levelName"), prefix = map.value("postFix", "");
        if (mode != modes.end() && HasRound(templatesFolder, name + prefix))
            maps.push_back({int(maps.size()) + 1, name, mode->second, prefix});
    }
    return maps;
}

std::string ReadKey(const std::string& settingsFile)
{
    return ReadJson(settingsFile).at("ConnectionKey");
}
}
