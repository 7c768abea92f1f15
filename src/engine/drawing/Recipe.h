#pragma once
// Models are written as short recipes of boxes, prisms, lathes, lofts and meshes with colors, see
// data/models/README.md. This reads the recipes and builds their faces, which MeshBuilder.h turns into meshes.
#include "engine/drawing/Mesh.h"
#include <map>

struct Face
{
    std::vector<Vector3> corners; // clockwise seen from outside, nearly flat
    Color color;                  // white if a slot defines the color
    ColorSlot slot = ColorSlot::None;
    float ownLight = 0;       // emission; 1: unlit
    int mover = 0;            // 0: static; otherwise the number of its mover, from 1
    bool footShade = true;    // props only: darker near the ground
    std::vector<Color> tints; // multiplied with the color at each corner, alpha adds emission; can be empty

    Vector3 Normal() const; // zero for a face without area
    float Area() const;
};
using Faces = std::vector<Face>;

void Move(Face& face, const Matrix4& by); // also correct for a matrix that mirrors

struct Mover // part of a model that can rotate, such as a wind-up key, a saw blade or gun barrels
{
    std::string name;
    Vector3 at{0, 0, 0};
    Vector3 axis{0, 0, 0};
    float turns = 0; // per second, at full speed
};

struct MountPoint // where another model is attached; "hub" only marks the front right wheel, and "fire" the muzzle
{
    std::string name;  // front, weapon, fire, wheel, roof ...
    std::string holds; // model that is always attached here; usually empty
    Vector3 at{0, 0, 0};
    Vector3 turn{0, 0, 0};
    Vector3 size{1, 1, 1};
    bool mirrored = false; // there is a second mount on the other side
};

struct SolidBox
{
    Vector3 at{0, 0, 0}; // center
    Vector3 size{1, 1, 1};
    float yaw = 0;
};

SolidBox BoxAround(const Faces& faces);

// A lamp's light is baked into the static objects of a level. On a model that can move, a lamp only lights the ground
// below.
struct Lamp
{
    Vector3 at{0, 0, 0};
    Color color;
    float radius = 1, power = 1;
};

enum class MarkKind
{
    Disc,
    Ring,
    Halo, // a soft disc that faces the camera; in a level's mesh, it has a fixed tilt instead
    Column,
    Chevrons,
    Sweep // light on the ground that fades with the distance, such as the light from an open door
};

struct Mark // flat shape or light, on the ground or in the air
{
    MarkKind kind = MarkKind::Disc;
    Color color;
    float alpha = 0, strength = 0; // alpha covers, strength adds light; with both, the light tints what it falls on
    bool steady = false;           // as bright by day as at night
    Vector3 at{0, 0, 0};
    float inner = 0, radius = 0, height = 0;
    int n = 0; // number of chevrons, each moved by `step`; or corners of a ring, a divisor of 24
    Vector3 step{0, 0, 0};
    float width = 0, depth = 0, thick = 0;
    Vector2 from{0, 0}, to{0, 0}; // half width and distance at the start and end of a sweep
};

enum class Touch // what happens when a car drives into the object
{
    nothing,
    solid,
    falls,
    breaks,
    explodes,
    burns
};

struct Recipe
{
    std::string name;
    Faces faces;
    Color paint, accent, accent2; // defaults; materials can override them
    float scale = 1;              // size of a loot box in its window; other models ignore it
    std::vector<Mover> movers;
    std::vector<MountPoint> mounts;
    std::vector<SolidBox> boxes;
    std::vector<Lamp> lamps;
    std::vector<Mark> marks;
    Touch touch = Touch::nothing;
    std::string effect; // template of an effect that rises from the model, such as steam
    bool prop = false;  // whether it is from data/models/props
};

class RecipeBook
{
public:
    RecipeBook(); // reads all of data/models; throws if a file has mistakes
    ~RecipeBook();
    const Recipe& Get(const std::string& name); // throws if it is missing or has mistakes
    std::vector<std::string> Names() const;

private:
    struct Pages;
    std::unique_ptr<Pages> pages;
};
