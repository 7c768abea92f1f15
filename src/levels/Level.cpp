#include "levels/Level.h"
#include "ai/Graph.h"
#include "combat/DamagerRootBarrel.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Scenery.h"
#include "engine/drawing/Sun.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "modes/RespawnPoint.h"
#include "modes/TreasureHuntDropPlace.h"
#include "round/RoundView.h"

namespace
{
constexpr float GateHeight = 5, CheckpointDepth = 2;

std::shared_ptr<LevelData> ReadLevel(const std::string& name, const std::string& variant)
{
    auto level = std::make_shared<LevelData>();
    std::optional<std::string> bytes = ReadData(LevelData::File(name + variant));
    if (!bytes) // not every level has a recipe of its own for the night or for rain
        bytes = ReadData(LevelData::File(name));
    return bytes && level->FromBytes(*bytes) ? level : nullptr;
}

void StandGate(Object& gate, float width, float depth)
{
    gate.Get<BoxCollider>()->SetBox({0, GateHeight / 2, 0}, {width, GateHeight, depth});
}
} // namespace

bool Level::OnPrepare()
{
    if (!reading.valid())
        reading = std::async(std::launch::async, ReadLevel, recipe, std::string(RoundView::Now().LevelVariant()));
    return reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void Level::OnCreated()
{
    const std::shared_ptr<LevelData> level =
        reading.valid() ? reading.get() : ReadLevel(recipe, std::string(RoundView::Now().LevelVariant()));
    if (!level)
    {
        const std::string written = Join("levels/", recipe, ".json");
        if (ReadData(written))
            LogError("level \"", recipe, "\" is missing or outdated; ./play rebuilds it");
        else
            LogError("there is no ", written);
        return;
    }
    if (lit)
        Light(level->theme);
    AddSolids(*level);
    AddDynamicProps(*level);
    AddPlaces(*level);
    AddGraphs(*level);
    Owner().Add<Scenery>().Show(std::move(level->squares), std::move(level->marks));
}

void Level::Light(const std::string& theme)
{
    Object& light = Copy(Template("LevelSun"), &Owner(), /*active=*/false);
    light.SetName("_Directional light");
    light.Get<Sun>()->theme = theme;
    light.SetActive(true);
}

Object& Level::Place(std::string_view part, Vector3 at, float yaw, Object& parent) const
{
    return Copy(Template(part), Owner().ToWorld(at), Owner().Rotation() * Turn(yaw, Up), &parent);
}

void Level::AddSolids(LevelData& level)
{
    const std::string ground = Join("LevelGround-", level.theme);
    Place(FindTemplate(ground) ? ground : "LevelGround", {0, 0, 0}, 0, Owner())
        .Get<MeshCollider>()
        ->SetTriangles(std::move(level.ground), std::move(level.groundCorners));
    Object& walls = Place("LevelWalls", {0, 0, 0}, 0, Owner());
    for (const SolidBox& wall : level.walls)
        Place("LevelWall", wall.at, wall.yaw, walls).Get<BoxCollider>()->SetBox({0, 0, 0}, wall.size);
    for (const SolidBox& solid : level.solids)
        Place("LevelSolid", solid.at, solid.yaw, Owner()).Get<BoxCollider>()->SetBox({0, 0, 0}, solid.size);
}

void Level::AddDynamicProps(const LevelData& level)
{
    int barrels = 0;
    for (const DynamicProp& prop : level.props)
    {
        static constexpr const char* Kinds[] = {"LevelProp-moves",    "",
                                                "LevelProp-falls",    "LevelProp-breaks",
                                                "LevelProp-explodes", "LevelProp-burns"}; // indexed by Touch
        const std::string own = Join("LevelProp-", prop.model); // some props have their own template
        Object& made = Place(FindTemplate(own) ? own : Kinds[int(prop.touch)], prop.at, prop.yaw, Owner());
        made.SetName(prop.model);
        made.SetLocalScale(prop.scale);
        if (Model* whole = made.GetBelow<Model>(); whole && whole->mesh.empty())
            whole->SetMesh(prop.model);
        if (BoxCollider* box = made.Get<BoxCollider>())
            box->SetBox(prop.box.at, prop.box.size);
        if (SpawnBarrel* barrel = made.Get<SpawnBarrel>())
            barrel->_networkSyncIndex = ++barrels;
        if (const Body* body = made.Get<Body>())
            Physics::PutToSleep(*body);
    }
}

void Level::AddPlaces(const LevelData& level)
{
    for (std::size_t i = 0; i < level.startPlaces.size(); ++i)
        Place("LevelStartPlace", level.startPlaces[i].at, level.startPlaces[i].yaw, Owner()).Get<RespawnPoint>()->pos =
            int(i);
    MapInfo* const map = Owner().Get<MapInfo>();
    const std::string ownCheckpoint = Join("LevelCheckpoint-", level.theme);
    for (std::size_t i = 0; i < level.checkPoints.size(); ++i)
    {
        const LevelPlace& place = level.checkPoints[i];
        Object& made = Place(FindTemplate(ownCheckpoint) ? ownCheckpoint
                             : place.hasArch             ? "LevelArch"
                                                         : "LevelCheckpoint",
                             place.at, place.yaw, Owner());
        StandGate(made, place.width, CheckpointDepth);
        RaceCheckpoint* const checkpoint = made.Get<RaceCheckpoint>();
        if (!checkpoint) // deliveries have an EndlessCheckpoint instead
            continue;
        checkpoint->racePosition = int(i);
        if (map)
            map->checkPoints.push_back(*checkpoint);
    }
    for (const LevelPlace& place : level.nitroZones)
        StandGate(Place("LevelNitroZone", place.at, place.yaw, Owner()), place.width, place.length);
    for (const bool isLinked : {false, true}) // treasure places look for their drop places
        for (const LevelSpot& spot : level.spots)
            if (spot.to.empty() != isLinked)
                AddSpot(spot);
    for (const LevelItem& item : level.pickUps)
        Place(Join("LevelPickUp-", item.prop), item.at, item.yaw, Owner());
    for (const LevelItem& effect : level.effects)
    {
        const Object& model = Template(effect.prop);
        Copy(model, Owner().ToWorld(effect.at), model.LocalRotation(), &Owner());
    }
}

// Spots of the same kind are numbered: "gate 1", "gate 2".
void Level::AddSpot(const LevelSpot& spot)
{
    const std::size_t kindEnds = std::min(spot.name.find(' '), spot.name.size());
    const std::string own = Join("LevelSpot-", spot.name.substr(0, kindEnds)); // some kinds have game logic
    const bool isBox = spot.size != Vector3(0);
    Object& made = Place(FindTemplate(own) ? own : isBox ? "LevelSpotBox" : "LevelSpot", spot.at, spot.yaw, Owner());
    made.SetName(spot.name);
    if (BoxCollider* box = made.Get<BoxCollider>(); box && isBox)
        box->SetBox({0, 0, 0}, spot.size);
    RespawnPoint* const point = made.Get<RespawnPoint>();
    if (!point)
        return;
    point->pos = std::atoi(spot.name.c_str() + kindEnds);
    for (const int number : spot.to)
        if (const Object* place = Owner().Find(Join("dropPlace ", number)))
            point->DropPlace.emplace_back(place->Get<TreasureHuntDropPlace>());
}

void Level::AddGraphs(const LevelData& level)
{
    for (const LevelGraph& roads : level.graphs)
    {
        Graph& graph = *Place("LevelGraph", {0, 0, 0}, 0, Owner()).Get<Graph>();
        graph.Owner().SetName(roads.name);
        for (const LevelWayPoint& place : roads.points)
        {
            WayPoint& point = *Place("LevelWayPoint", place.at, place.yaw, graph.Owner()).Get<WayPoint>();
            point.parentGraph = graph;
            point.myIndex = graph.AddPoint(&point);
            for (const int next : place.next)
                point.AddWay(next, Distance(place.at, roads.points.at(std::size_t(next)).at));
        }
    }
}

DESCRIBE(Level, Component, recipe, lit);
