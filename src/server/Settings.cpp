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
        throw std::runtime_error("can't read " + path);
    return nlohmann::json::parse(file, nullptr, true, true); // ignores comments
}

// Returns the positions in a list of the recipe, limited to entries whose names start with `name`.
static std::vector<Vector3> ReadPlaces(const nlohmann::json& recipe, const char* list, const std::string& name = "")
{
    std::vector<Vector3> places;
    for (const nlohmann::json& place : recipe.value(list, nlohmann::json::array()))
        if (place.value("name", "").starts_with(name))
            places.push_back({place.at("at").at(0), place.at("at").at(1), place.at("at").at(2)});
    return places;
}

// Returns the name of the level file from which a scene is built.
static std::string RecipeOf(const std::string& sceneFile)
{
    std::ifstream words(sceneFile);
    constexpr std::string_view recipe = "recipe=";
    for (std::string word; words >> word;)
        if (word.starts_with(recipe))
            return word.substr(recipe.size());
    throw std::runtime_error(sceneFile + " has no level");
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
        const auto mode = modes.find(map.at("mode")); // not found for deliveries, which are single-player
        const std::string name = map.at("levelName"), prefix = map.value("postFix", "");
        if (mode == modes.end())
            continue;
        OfferedMap offered{int(maps.size()) + 1, name, mode->second, prefix, {}};
        const auto read = [&](const std::string& level) { return ReadJson(dataFolder + "/levels/" + level + ".json"); };
        const auto readRecipe = [&](const std::string& track)
        {
            nlohmann::json recipe = read(track);
            if (!recipe.contains("like"))
                return recipe;
            nlohmann::json whole = read(recipe["like"]); // a variation only lists its differences
            whole.update(recipe);
            return whole;
        };
        if (mode->second == RoomType::RegularRacing)
        {
            offered.gates = ReadPlaces(readRecipe(map.at("track")), "checkPoints");
            if (offered.gates.empty()) // the build generates these gates, but the server only reads recipes
                continue;
        }
        if (mode->second == RoomType::Hunting)
        {
            const nlohmann::json recipe = readRecipe(RecipeOf(dataFolder + "/scenes/" + name + ".txt"));
            offered.starts = ReadPlaces(recipe, "startPlaces");
            offered.homes = ReadPlaces(recipe, "spots", "dropPlace ");
            if (offered.homes.empty() || offered.starts.empty())
                continue;
        }
        maps.push_back(std::move(offered));
    }
    return maps;
}

std::string ReadKey(const std::string& settingsFile)
{
    return ReadJson(settingsFile).at("ConnectionKey");
}
}
