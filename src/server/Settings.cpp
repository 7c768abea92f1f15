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

// None where the game's build makes them: then laps cannot be checked here.
static std::vector<Vector3> ReadGates(const std::string& recipeFile)
{
    std::vector<Vector3> gates;
    const nlohmann::json recipe = ReadJson(recipeFile);
    for (const nlohmann::json& gate : recipe.value("checkPoints", nlohmann::json::array()))
        gates.push_back({gate.at("at").at(0), gate.at("at").at(1), gate.at("at").at(2)});
    return gates;
}

std::vector<OfferedMap> ReadMaps(const std::string& dataFolder)
{
    using Gameplay::RoomType;
    static const std::map<std::string, RoomType> modes{
        {"race", RoomType::RegularRacing}, {"hunt", RoomType::Hunting}, {"trashball", RoomType::Trashball}};
    const nlohmann::json campaign = ReadJson(dataFolder + "/tables/campaign.json");
    std::vector<OfferedMap> maps;
    for (const nlohmann::json& map : campaign.at("quickRaceMaps"))
    {
        const auto mode = modes.find(map.at("mode")); // deliveries are driven alone
        const std::string name = map.at("levelName"), prefix = map.value("postFix", "");
        if (mode == modes.end() || !HasRound(dataFolder + "/templates", name + prefix))
            continue;
        std::vector<Vector3> gates;
        if (mode->second == RoomType::RegularRacing)
        {
            gates = ReadGates(dataFolder + "/levels/" + std::string(map.at("track")) + ".json");
            if (gates.empty())
                continue;
        }
        maps.push_back({int(maps.size()) + 1, name, mode->second, prefix, std::move(gates)});
    }
    return maps;
}

std::string ReadKey(const std::string& settingsFile)
{
    return ReadJson(settingsFile).at("ConnectionKey");
}
}
