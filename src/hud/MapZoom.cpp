#include "hud/MapZoom.h"

#include "ai/Graph.h"
#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Rectangle.h"
#include "modes/GameMissionController.h"
#include "modes/Level.h"
#include "modes/LevelRecipe.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "vehicle/CarScript.h"

static std::vector<Vector2> MiddleOfRoad()
{
    std::vector<Vector2> way;
    const Graph* const roads = World::FindOne<Graph>();
    for (int index = 0; roads && int(way.size()) < roads->Count();)
    {
        const WayPoint* const point = roads->Point(index);
        if (!point)
            break;
        way.emplace_back(point->Owner().Position().x, point->Owner().Position().z);
        index = point->OutWays().empty() ? 0 : point->OutWays().front().bIndex;
        if (index == 0)
            break;
    }
    return way;
}

static std::vector<Vector2> EdgeOfArena()
{
    const Level* const level = World::FindOne<Level>();
    const LevelRecipe recipe = level ? LevelRecipe::Read(level->recipe) : LevelRecipe();
    return recipe.walls.empty() ? std::vector<Vector2>() : recipe.walls.front().line;
}

void MapZoom::OnCreated()
{
    current = this;
}

void MapZoom::OnStarted()
{
    const MapInfo* const map = MapInfo::instance();
    way = map && !map->checkPoints.empty() ? MiddleOfRoad() : EdgeOfArena();
    if (way.empty())
        return;
    view = MapView(way, Owner().Get<Rectangle>()->OwnSize());
    maxsize = view.size;
}

void MapZoom::OnFrame()
{
    if (width != Screen::width && !way.empty())
        Draw();
}

// Cars on a small screen would lie on one another at the edges of a map that fills its room.
void MapZoom::Draw()
{
    constexpr int Ordinary = 1000, Wide = 1350; // pixels
    width = Screen::width;
    view.size = width != Ordinary && width < Wide ? std::max(100000.f / float(width), maxsize) : maxsize;
    road->points = view(way);
    const MapInfo* const map = MapInfo::instance();
    if (!map || map->checkPoints.empty())
        return;
    const Object& line = map->checkPoints.back()->Owner();
    finish->points = view.Across({line.Position().x, line.Position().z}, line.Yaw(), 20);
}

void MapZoom::OnLateFrame()
{
    GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const first = round ? round->LeadingCar() : nullptr;
    leader->SetActive(first);
    if (first)
        Rectangle::Of(*leader).SetAnchors(OnMap(first->Owner().Position()));
}

DESCRIBE(MapZoom, Component, road, finish, back, front, leader);
