#pragma once
// The description of a level that designers write in data/levels/NAME.json. The build generates meshes,
// drivable ground and walls from it.
#include "engine/core/Describe.h"
#include "engine/drawing/Recipe.h"

enum class ItemKind
{
    scenery,
    rule,     // arches, gates, targets
    landmark, // orientation for players: "left at the skull"
    sign,
    cover, // solid, even if cars could knock over or break the same prop elsewhere
    edge,
    danger,
    pickup,
    jump,  // ramps; part of the drivable ground
    paint, // flat on the ground
    moving
};

struct LevelItem
{
    std::string prop;
    Vector3 at{0, 0, 0};
    float yaw = 0, scale = 1;
    Vector3 stretch{1, 1, 1}; // x = -1 mirrors the item
    ItemKind kind = ItemKind::scenery;
    WrittenAt written;
};

// A start place, checkpoint or nitro zone.
struct LevelPlace
{
    Vector3 at{0, 0, 0};
    float yaw = 0;
    float width = 0, length = 0;
    bool hasArch = false; // set by the builder
    WrittenAt written;
};

struct LevelWayPoint
{
    Vector3 at{0, 0, 0};
    float yaw = 0;
    std::vector<int> next;
    WrittenAt written;
};

// Flat open ground, given as a disc or as an outline.
struct LevelArea
{
    std::string name;
    Vector3 disc{0, 0, 0}; // x, z, radius
    std::vector<Vector2> outline;
    float height = 0;
    float Outside(Vector2 place) const; // distance from the edge in metres, negative inside
};

// An invisible wall.
struct LevelWall
{
    std::vector<Vector2> line; // closed polygon, or a single segment if there are two points
    float from = 0, to = 3;    // bottom and top, metres
};

// A named place for the rules of a mode, for a lesson or for the garage.
struct LevelSpot
{
    std::string name;
    Vector3 at{0, 0, 0};
    float yaw = 0;
    Vector3 size{0, 0, 0}; // size of its trigger box; 0: no box. Drop places never have one
    std::vector<int> to;   // treasure places only: numbers of the drop places for treasures that land here
};

// Roads for specific bots, in addition to LevelRecipe::wayPoints for all bots.
struct LevelGraph
{
    std::string name;
    std::vector<LevelWayPoint> points;
};

struct LevelRecipe
{
    std::string like;   // base level: this recipe overrides its values and adds items to it
    float lanterns = 0; // distance in metres between pairs of lanterns: teal on the left, red on the right; 0: none
    float pennants = 0; // distance in metres between pairs of pennants, on poles that cars can knock over; 0: none
    std::string theme, ground;   // names of the theme (light and fog) and of the GroundStyle
    std::vector<Vector4> points; // centre line of the road: x, z, width, height
    bool open = false;           // false: the road is a closed loop
    Vector2 gap{0, 0};           // section without a road: start and end, metres along it
    std::vector<float> bends;    // centres of the bends, metres along the road
    std::vector<LevelArea> areas;
    std::vector<LevelWall> walls;           // if given, they replace the automatic walls along the road
    std::vector<std::vector<Vector3>> rock; // closed lines between drivable ground and rock: x, z, height
    std::vector<Vector3> clearings;         // x, z, radius: rock stays low here, as it does around landmarks
    // Races assign the start places to the participants in order, matches alternate between the two teams, and offline
    // hunts shuffle them. The build generates whichever of these three lists a race track doesn't define; for other
    // roads, only the way points.
    std::vector<LevelPlace> startPlaces;
    std::vector<LevelPlace> checkPoints; // in race order; the last one is the finish
    std::vector<LevelWayPoint> wayPoints;
    std::vector<LevelPlace> nitroZones;
    std::vector<LevelSpot> spots;
    std::vector<LevelGraph> graphs;
    std::vector<LevelItem> items;
    WrittenAt written;

    float OutsideAreas(Vector2 place) const;          // distance from the nearest area in metres, negative inside
    static LevelRecipe Read(const std::string& name); // throws if the file has mistakes, after logging them
};

float OutsideOutline(const std::vector<Vector2>& outline, Vector2 place); // metres, negative inside

// --- appearance of the ground types in data/tables/grounds.json

struct GroundShade
{
    Color color;
    // Fades in between `from` and `to`, in metres from the road or open ground.
    float from = 0, to = 0, strength = 0;
};

struct GroundDunes
{
    float from = 0, to = 0; // metres from the road or open ground: where they begin and reach their full height
    float grain = 10, height = 0;
};

struct GroundRock
{
    std::vector<Color> steps; // colours from the bottom up; empty: no rock
    float clear = 3.4f;       // metres without rock beside the road
    float atLandmark = 9;     // radius in metres around a landmark in which rock stays low
};

struct RoadBand
{
    float from = 0; // 0: centre of the road, 1: edge
    Color color;
};

// A painted line along the road. Both sides get one, unless it is the centre line.
struct RoadLine
{
    float inset = 0; // metres from the edge, used if `at` is -1
    float at = -1;   // 0: centre of the road, 1: edge
    float width = 0.3f;
    std::vector<Color> colors; // painted in turn, each `on` metres long; only the first one if `on` is 0
    float on = 0, off = 0;     // metres; `off`: gap after the last colour
};

struct RoadKerb
{
    float width = 0, height = 0;
    std::vector<Color> left, right; // alternating, each `step` metres long
    float step = 4;
    float light = 0; // emission: keeps the colours recognisable between coloured lamps
    bool bendsOnly = false;
};

// The visible wall beside the road. Cars are stopped by LevelData::walls.
struct RoadBarrier
{
    float gap = 0.2f, height = 0, thick = 0.5f;
    std::vector<Color> top, left, right; // alternating, each `step` metres long
    Color back;
    float step = 4;
    Color neonLeft, neonRight; // neon strip on top
    float neon = 0;            // width of the strip
    float light = 0;           // emission of the side that faces the road; the top has half of it
    // A lip between the stripes on top and the road. Without it, the stripes of the near wall would merge with the
    // lines painted on the road behind it.
    Color lipColor;
    float lip = 0; // width of the lip
};

// A point of the embankment's profile beside a raised road.
struct GroundBank
{
    float outside = 0, height = 0; // metres from the road's edge, and above the road
};

struct GroundRing
{
    Vector2 middle{0, 0};
    float inner = 0, outer = 0;
};

// Coloured ground around important places, fading out between two radii.
struct GroundPool
{
    Color color;
    float strength = 1;
    float from = 0, to = 1;
    std::vector<Vector2> at; // x, z
};

// Puddles, oil stains or sand on the road or in an arena.
struct GroundPatch
{
    Color color, mirrored; // `mirrored`: reflection of the sky or of lights, for water
    float alpha = 0;
    float every = 17; // metres between patches
    Vector2 radius{1.2f, 2.8f};
    bool atEdge = false, water = false;
};

// Flat props that repeat along the road or across open ground, such as manholes.
struct GroundStrewn
{
    std::string prop;
    float every = 30;            // metres between props
    Vector2 within{-0.7f, 0.7f}; // range across the road: 0 is the centre, 1 the right edge
    float turned = 0;            // maximum random rotation in degrees
};

struct GroundStyle
{
    std::string name;
    float cell = 2.2f;  // size of a square of the terrain, metres
    bool slabs = false; // regular squares instead of irregular triangles
    std::vector<Color> floor;
    GroundShade beyond;
    GroundDunes dunes;
    GroundRock rock;
    float wall = 0.2f; // distance from the road's edge to the walls that stop cars, metres

    std::vector<RoadBand> road;
    int bands = 8;   // number of strips side by side, in slightly different shades
    float joint = 0; // length of the road's slabs in metres; 0: no joints
    Color jointColor;
    std::vector<RoadLine> lines;
    RoadKerb kerb;
    RoadBarrier barrier;
    std::vector<GroundBank> banks;
    std::vector<GroundPool> pools;
    std::vector<GroundRing> rings;
    Color ringColor;
    float ringAlpha = 0;
    std::vector<GroundPatch> patches;
    std::vector<GroundStrewn> strewn;
    Color paint; // colour of the starting grid and crossings
    float paintAlpha = 0;
    float crossings = 0; // metres between zebra crossings on straight road; 0: none
    float gloss = 0;     // strength of reflections on wet ground; 0: dry
    Color soaked;        // multiplies the colour of flat props on wet ground
    Color skid, chevron;
    float skidAlpha = 0, chevronAlpha = 0;

    static GroundStyle Read(const std::string& name);
};
