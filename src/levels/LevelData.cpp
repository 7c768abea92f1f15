#include "levels/LevelData.h"
#include "engine/storage/Pack.h"

static constexpr std::uint32_t Version = 0x4C560007; // increase with every change to the format below

template <class Way>
static void Pass(Way& way, Mesh& mesh)
{
    way(mesh.name, mesh.bounds, mesh.vertices, mesh.indices, mesh.casters, mesh.ledges);
}
template <class Way>
static void Pass(Way& way, DynamicProp& prop)
{
    way(prop.model, prop.at, prop.yaw, prop.scale, prop.touch, prop.box);
}
template <class Way>
static void Pass(Way& way, LevelPlace& place)
{
    way(place.at, place.yaw, place.width, place.length, place.hasArch);
}
template <class Way>
static void Pass(Way& way, LevelWayPoint& point)
{
    way(point.at, point.yaw, point.next);
}
template <class Way>
static void Pass(Way& way, LevelGraph& graph)
{
    way(graph.name, graph.points);
}
template <class Way>
static void Pass(Way& way, LevelSpot& spot)
{
    way(spot.name, spot.at, spot.yaw, spot.size, spot.to);
}
template <class Way>
static void Pass(Way& way, LevelItem& item)
{
    way(item.prop, item.at, item.yaw);
}
template <class Way>
static void Pass(Way& way, LevelData& level)
{
    way(level.theme, level.squares, level.marks.vertices, level.marks.indices, level.ground, level.groundCorners,
        level.walls, level.solids, level.props, level.startPlaces, level.checkPoints, level.nitroZones, level.spots,
        level.graphs, level.pickUps, level.effects);
}

std::string LevelData::File(const std::string& level)
{
    return "built/" + level + ".level";
}

std::string LevelData::ToBytes()
{
    Packer packer;
    std::uint32_t version = Version;
    packer(version, *this);
    return std::move(packer.bytes);
}

bool LevelData::FromBytes(std::string_view bytes)
{
    std::uint32_t version = 0;
    Unpacker unpacker(bytes);
    unpacker(version);
    if (version != Version)
        return false;
    unpacker(*this);
    return unpacker.IsWhole();
}
