#pragma once
// What people write about a level, in data/levels/NAME.json; everything that is seen, driven on and hit grows from it.
#include "engine/core/Describe.h"
#include "engine/drawing/Recipe.h"

enum class ItemKind
{
    scenery,
    rule,     // arches, gates, places to reach
    landmark, // what players name: "left at the skull"
    sign,
    cover, // solid, whatever its size
    edge,
    danger,
    pickup,
    jump,  // a ramp: part of the ground
    paint, // flat, never in the way
    moving
};

struct LevelItem
{
    std::string prop;
    Vector3 at{0, 0, 0};
    float yaw = 0, scale = 1;
    Vector3 stretch{1, 1, 1}; // -1 along x: its mirror image
    ItemKind kind = ItemKind::scenery;
    WrittenAt written;
};

struct LevelPlace // where something starts, returns or happens
{
    Vector3 at{0, 0, 0};
    float yaw = 0;
    float width = 0, length = 0;
    int arches = 0; // over it; the builder counts them
    WrittenAt written;
};

struct LevelWayPoint
{
    Vector3 at{0, 0, 0};
    float yaw = 0;
    std::vector<int> next;
    WrittenAt written;
};

struct LevelArea // flat and open ground; either of the two
{
    std::string name;
    Vector3 disc{0, 0, 0}; // x, z, radius
    std::vector<Vector2> outline;
    float height = 0;
    float Outside(Vector2 place) const; // metres beyond it, negative within
};

struct LevelWall // a line that stops cars and is not seen
{
    std::vector<Vector2> line; // closed, unless it has only two ends
    float from = 0, to = 3;    // heights
};

struct LevelSpot // a place that the rules of a mode ask for by name
{
    std::string name;
    Vector3 at{0, 0, 0};
    float yaw = 0;
    Vector3 size{0, 0, 0}; // of a box around it, if it has one
    std::vector<int> to;   // numbers of other ones that belong to it
};

struct LevelGraph // roads of single bots, besides the way points for all
{
    std::string name;
    std::vector<LevelWayPoint> points;
};

struct LevelRecipe
{
    std::string like;            // it is that level, with what differs, and with further items
    float lanterns = 0;          // a pair beside the road every so many metres: teal on the left, red on the right
    float pennants = 0;          // the same by day, on poles that fall over
    std::string theme, ground;   // light and air; how the ground is dressed
    std::vector<Vector4> points; // of the road's middle: x, z, width, height
    bool open = false;           // the road has two ends
    Vector2 gap{0, 0};           // from and to along it: no road is built there
    std::vector<float> bends;    // their middles along the road
    std::vector<LevelArea> areas;
    std::vector<LevelWall> walls;           // besides those of the road
    std::vector<std::vector<Vector3>> rock; // x, z and height of its face; closed lines
    std::vector<Vector3> clearings;         // x, z and radius: rock beside the road leaves room, as around landmarks
    std::vector<LevelPlace> startPlaces;    // by participant; these three are made for a race track without them
    std::vector<LevelPlace> checkPoints;    // in race order, the finish is the last
    std::vector<LevelWayPoint> wayPoints;
    std::vector<LevelPlace> nitroZones;
    std::vector<LevelSpot> spots;
    std::vector<LevelGraph> graphs;
    std::vector<LevelItem> items;
    WrittenAt written;

    float OutsideAreas(Vector2 place) const;          // metres beyond all open ground
    static LevelRecipe Read(const std::string& name); // throws after a log line for each mistake
};

float OutsideOutline(const std::vector<Vector2>& outline, Vector2 place); // metres, negative within

// --- how a kind of ground is dressed, in data/tables/grounds.json

struct GroundShade
{
    Color color;
    float from = 0, to = 0, strength = 0; // metres outside the road's edge, from nothing to its full strength
};

struct GroundDunes
{
    float from = 0, to = 0, grain = 10, height = 0;
};

struct GroundRock
{
    std::vector<Color> steps; // from its foot up; none: there is no rock
    float clear = 3.4f;       // metres beside the road without it
    float atLandmark = 9;     // and around a landmark
};

struct RoadBand
{
    float from = 0; // share of the half width
    Color color;
};

struct RoadLine // painted on the road, on both sides
{
    float inset = 0; // metres from the edge; or
    float at = -1;   // share of the half width
    float width = 0.3f;
    std::vector<Color> colors; // in turns, each as long as `on`
    float on = 0, off = 0;     // metres; 0: without a gap
};

struct RoadKerb
{
    float width = 0, height = 0;
    std::vector<Color> left, right; // in turns
    float step = 4;
    float light = 0; // of its own, so that its colours hold between coloured lamps
    bool bendsOnly = false;
};

struct RoadBarrier // the wall that is seen
{
    float gap = 0.2f, height = 0, thick = 0.5f;
    std::vector<Color> top, left, right; // in turns
    Color back;
    float step = 4;
    Color neonLeft, neonRight; // a strip of light on top
    float neon = 0;            // its width
    float light = 0;           // own light of the faces, half as much on top
    Color lipColor; // keeps stripes on top apart from those painted on the road, which it hides on the near side
    float lip = 0;  // its width
};

struct GroundBank // where the ground lies beside a road on a dam
{
    float outside = 0, height = 0;
};

struct GroundRing
{
    Vector2 middle{0, 0};
    float inner = 0, outer = 0;
};

struct GroundPool // ground of another colour around places that matter; fades between two radii
{
    Color color;
    float strength = 1;
    float from = 0, to = 1;
    std::vector<Vector2> at; // x and z
};

struct GroundPatch // puddles, oil, sand that was blown onto the road
{
    Color color, mirrored; // what water shows of the sky or the lights above it
    float alpha = 0;
    float every = 17; // metres
    Vector2 radius{1.2f, 2.8f};
    bool atEdge = false, water = false;
};

struct GroundStrewn // flat props in the road: manholes, cracks, paint
{
    std::string prop;
    float every = 30;            // metres
    Vector2 within{-0.7f, 0.7f}; // shares of the half width, right is positive
    float turned = 0;            // up to so many degrees out of the road's direction
};

struct GroundDress
{
    std::string name;
    float cell = 2.2f;
    bool slabs = false; // laid in squares, not strewn
    std::vector<Color> floor;
    GroundShade beyond;
    GroundDunes dunes;
    GroundRock rock;
    float wall = 0.2f; // cars are stopped so far outside the road's edge

    std::vector<RoadBand> road;
    int bands = 8;
    float joint = 0; // between slabs of the road, metres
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
    Color paint; // of the starting grid
    float paintAlpha = 0;
    float crossings = 0; // zebra stripes every so many metres, where the road is straight
    float gloss = 0;     // wet ground shows what glows above it, so strongly
    Color soaked;        // and darkens what lies flat on it
    Color skid, chevron;
    float skidAlpha = 0, chevronAlpha = 0;

    static GroundDress Read(const std::string& name);
};
