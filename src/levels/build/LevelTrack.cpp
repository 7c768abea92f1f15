#include "levels/build/LevelTrack.h"
#include "engine/core/Log.h"

namespace
{
constexpr float WayPointsApart = 10, CheckPointsApart = 69;

// Start places: metres behind the start line, and to the right of the centre. Offline, the player gets the first entry,
// which is in the middle of the field.
constexpr std::pair<float, float> Grid[] = {{18, 3.4f}, {6, -3.4f}, {10, 3.4f}, {14, -3.4f}, {22, -3.4f}, {26, 3.4f}};

LevelPlace PlaceOn(const RoadSample& road)
{
    return {.at = road.at, .yaw = Heading(road.forward), .width = 2 * road.half};
}

// Returns an arch near this point of the road, or null. Checkpoints are moved to such arches.
const LevelItem* ArchNear(const LevelRecipe& recipe, const LevelRoad& road, float along, float reach)
{
    for (const LevelItem& item : recipe.items)
        if (item.prop.ends_with("-arch"))
        {
            const RoadNearness near = road.Nearest({item.at.x, item.at.z});
            const float ahead = Repeat(near.along - along + road.Length() / 2, road.Length()) - road.Length() / 2;
            if (near.outside < 0 && std::abs(ahead) < reach)
                return &item;
        }
    return nullptr;
}
}

static std::vector<LevelPlace> MakeGrid(const LevelRoad& road)
{
    std::vector<LevelPlace> places;
    for (const auto& [behind, aside] : Grid)
    {
        const RoadSample at = road.At(-behind);
        places.push_back({.at = at.Aside(aside), .yaw = Heading(at.forward)});
    }
    return places;
}

static std::vector<LevelPlace> MakeCheckPoints(const LevelRecipe& recipe, const LevelRoad& road)
{
    std::vector<LevelPlace> places;
    const int count = int(std::lround(road.Length() / CheckPointsApart));
    const float apart = road.Length() / float(count);
    for (int i = 1; i <= count; ++i) // the last checkpoint is the start line
    {
        const float along = apart * float(i % count);
        const LevelItem* const arch = ArchNear(recipe, road, along, apart / 2);
        places.push_back({.at = arch ? arch->at : road.At(along).at});
    }
    return places;
}

static std::vector<LevelWayPoint> MakeWay(const LevelRoad& road)
{
    std::vector<LevelWayPoint> way;
    const int steps = int(std::lround(road.Length() / WayPointsApart)), count = road.IsOpen() ? steps + 1 : steps;
    for (int i = 0; i < count; ++i)
    {
        const LevelPlace place = PlaceOn(road.At(road.Length() * float(i) / float(steps)));
        way.push_back({.at = place.at, .yaw = place.yaw});
        if (!road.IsOpen() || i < steps)
            way.back().next = {(i + 1) % count};
    }
    return way;
}

void AddRacePlaces(LevelRecipe& recipe, const LevelRoad& road)
{
    if (recipe.points.empty())
        return;
    if (recipe.wayPoints.empty())
        recipe.wayPoints = MakeWay(road);
    if (recipe.open || !recipe.areas.empty()) // not a race track
        return;
    if (recipe.startPlaces.empty())
        recipe.startPlaces = MakeGrid(road);
    if (recipe.checkPoints.empty())
        recipe.checkPoints = MakeCheckPoints(recipe, road);
    for (LevelPlace& gate : recipe.checkPoints)
        if (gate.width <= 0) // the recipe only defines the position
        {
            const LevelPlace across = PlaceOn(road.At(road.Nearest({gate.at.x, gate.at.z}).along));
            gate.yaw = across.yaw;
            gate.width = across.width + 2 * Length(Flat(gate.at - across.at)); // covers both sides of the road
        }
}

int CheckPlaces(const LevelRecipe& recipe, const LevelRoad& road, const std::vector<std::string>& models)
{
    int mistakes = 0;
    const auto complain = [&](const auto&... words)
    {
        LogError(words...);
        ++mistakes;
    };
    for (const LevelItem& item : recipe.items)
        if (std::ranges::find(models, item.prop) == models.end())
            complain(item.written, ": there is no model \"", item.prop, "\"",
                     Instead(item.prop, models, [](const std::string& name) { return std::string_view(name); }));

    std::vector<LevelGraph> graphs = recipe.graphs;
    graphs.push_back({"", recipe.wayPoints});
    for (const LevelGraph& graph : graphs)
        for (std::size_t i = 0; i < graph.points.size(); ++i)
            for (const int next : graph.points[i].next)
                if (next < 0 || next >= int(graph.points.size()))
                    complain(graph.points[i].written, ": way point ", i, " leads to ", next, "; write 0 to ",
                             graph.points.size() - 1);

    if (recipe.points.empty())
        return mistakes;
    const std::size_t count = recipe.points.size();
    for (std::size_t i = recipe.open ? 1 : 0; i + (recipe.open ? 1 : 0) < count; ++i)
    {
        const Vector4 &from = recipe.points[(i + count - 1) % count], &at = recipe.points[i],
                      &to = recipe.points[(i + 1) % count];
        const Vector2 in = Vector2(at) - Vector2(from), out = Vector2(to) - Vector2(at);
        if (glm::dot(in, out) < -0.5f * glm::length(in) * glm::length(out)) // a turn of more than 120 degrees
        {
            complain(recipe.written, ": the road reverses at point [", at.x, ", ", at.y,
                     "]; write the points in driving order");
            break; // report only one: two swapped points cause two such turns
        }
    }
    const auto checkOnRoad = [&](const std::vector<LevelPlace>& places, std::string_view kind)
    {
        for (std::size_t i = 0; i < places.size(); ++i)
        {
            const Vector2 at{places[i].at.x, places[i].at.z};
            if (const float outside = std::min(road.Nearest(at).outside, recipe.OutsideAreas(at)); outside > 0)
                complain(places[i].written, ": ", kind, " ", i, " is ", std::ceil(outside), " m off the road");
        }
    };
    checkOnRoad(recipe.startPlaces, "start place");
    checkOnRoad(recipe.checkPoints, "checkpoint");
    if (!recipe.open)
        for (std::size_t i = 1; i < recipe.checkPoints.size(); ++i)
        {
            const auto along = [&](std::size_t which)
            { return road.Nearest({recipe.checkPoints[which].at.x, recipe.checkPoints[which].at.z}).along; };
            if (Repeat(along(i) - along(i - 1), road.Length()) > road.Length() * 0.6f)
                complain(recipe.checkPoints[i].written, ": checkpoint ", i,
                         " comes before the one above it; write them in driving order, the finish last");
        }
    return mistakes;
}
