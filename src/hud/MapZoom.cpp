#include "hud/MapZoom.h"

#include "ai/Graph.h"
#include "engine/core/World.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Rectangle.h"
#include "hud/UI_FootballInterface.h"
#include "levels/Level.h"
#include "levels/LevelRecipe.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"

static std::vector<Vector2> MiddleOfRoad()
{
    const Graph* const roads = World::FindOne<Graph>();
    if (!roads)
        return {};
    std::vector<Vector2> way;
    for (const int index : roads->Ring())
    {
        const Vector3 place = roads->Point(index)->Owner().Position();
        way.emplace_back(place.x, place.z);
    }
    return way;
}

static std::vector<Vector2> EdgeOfArena()
{
    const Level* const level = World::FindOne<Level>();
    const LevelRecipe recipe = level ? LevelRecipe::Read(level->recipe) : LevelRecipe();
    return recipe.areas.empty() ? std::vector<Vector2>() : recipe.areas.front().outline;
}

void MapZoom::OnCreated()
{
    current = this;
}

void MapZoom::OnStarted()
{
    if (RoundView::Now().HasTeams())
        return ShowPitch();
    const MapInfo* const map = MapInfo::instance();
    const bool isRace = map && !map->checkPoints.empty();
    const std::vector<Vector2> way = isRace ? MiddleOfRoad() : EdgeOfArena();
    if (way.empty())
        return;
    view = MapView(way, Owner().Get<Rectangle>()->OwnSize());
    road->points = view(way);
    if (!isRace)
        return;
    constexpr float finishWidth = 34; // units
    const Object& line = map->checkPoints.back()->Owner();
    finish->points = view.Across({line.Position().x, line.Position().z}, line.Yaw(), finishWidth);
}

// The map of a match is wide and low, like its field.
void MapZoom::ShowPitch()
{
    constexpr Vector2 HalfField{40, 18}; // metres
    const Vector2 room{240, 104};
    for (Object* part : {&Owner(), Owner().Parent()}) // keep the upper edge
    {
        Rectangle& place = Rectangle::Of(*part);
        const Vector2 size = part == &Owner() ? room : room + Vector2(60, 56);
        place.SetAnchoredY(place.AnchoredPosition().y + (place.OwnSize().y - size.y) / 2);
        place.SetSize(size);
    }
    view = MapView({-HalfField, HalfField}, room);
    road->Owner().SetActive(false);
    pitch->Owner().SetActive(true);
    Rectangle::Of(pitch->Owner()).SetAnchors(view(-HalfField), view(HalfField));
}

void MapZoom::OnLateFrame()
{
    const CarScript* const first = RoundView::Now().LeadingCar();
    leader->SetActive(first);
    if (first)
        Rectangle::Of(*leader).SetAnchors(OnMap(first->Owner().Position()));
}

DESCRIBE(MapZoom, Component, road, finish, pitch, places, back, front, leader);
