#pragma once
// Models are written as short recipes: boxes, prisms, lathes, lofts and meshes with their colours; how is told in
// data/models/README.md. This reads them and works out their faces; MeshBuilder.h makes of those what is drawn.
#include "engine/drawing/Mesh.h"
#include <map>

struct Face
{
    std::vector<Vector3> corners; // clockwise seen from outside, nearly flat
    Color color;                  // white where a slot gives it
    ColorSlot slot = ColorSlot::None;
    float ownLight = 0;       // 1: not lit by the world at all
    int mover = 0;            // 0 stands still, 1 and up: that one of the recipe's movers
    bool footShade = true;    // props are darker near the ground
    std::vector<Color> tints; // multiply the color at each corner, alpha is more light of its own; empty: none do

    Vector3 Normal() const; // zero for a face without area
    float Area() const;
};
using Faces = std::vector<Face>;

void Move(Face& face, const Matrix4& by); // keeps the front in front, also through a mirror

struct Mover // a part of a model that moves by itself: a key, a saw, a horn
{
    std::string name;
    Vector3 at{0, 0, 0};
    Vector3 axis{0, 0, 0};
    float turns = 0; // a second, while the game lets it
};

struct MountPoint // where something else belongs on a model
{
    std::string name;  // front, weapon, fire, wheel, roof ...
    std::string holds; // the model that always belongs there, mostly none
    Vector3 at{0, 0, 0};
    Vector3 turn{0, 0, 0};
    Vector3 size{1, 1, 1};
    bool mirrored = false; // there is a second one on the other side
};

struct SolidBox
{
    Vector3 at{0, 0, 0}; // its middle
    Vector3 size{1, 1, 1};
    float yaw = 0;
};

SolidBox BoxAround(const Faces& faces);

struct Lamp // lights what stands still around it
{
    Vector3 at{0, 0, 0};
    Color color;
    float radius = 1, power = 1;
};

enum class MarkKind
{
    Disc,
    Ring,
    Halo, // a disc that faces the camera
    Column,
    Chevrons,
    Sweep // light that falls through a door
};

struct Mark // lies on the ground at a prop, or floats about it
{
    MarkKind kind = MarkKind::Disc;
    Color color;
    float alpha = 0, strength = 0; // covers, or adds light; with both, light that tints what it falls on
    bool steady = false;           // its light is as strong by day as at night
    Vector3 at{0, 0, 0};
    float inner = 0, radius = 0, height = 0;
    int n = 0; // chevrons, each a step further; or corners of a ring, a part of 24
    Vector3 step{0, 0, 0};
    float width = 0, depth = 0, thick = 0;
    Vector2 from{0, 0}, to{0, 0}; // half width and distance where a sweep begins and ends
};

enum class Touch // what a car meets that drives into it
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
    Color paint, accent, accent2; // its own; the game may paint over them
    float scale = 1;              // of the whole thing in the game; the faces are not scaled
    std::vector<Mover> movers;
    std::vector<MountPoint> mounts;
    std::vector<SolidBox> boxes;
    std::vector<Lamp> lamps;
    std::vector<Mark> marks;
    Touch touch = Touch::nothing;
    std::string effect; // a template of steam or the like that rises from it
    bool prop = false;  // stands in a level
};

class RecipeBook
{
public:
    RecipeBook(); // reads all of data/models; throws after a log line for each mistake
    ~RecipeBook();
    const Recipe& Get(const std::string& name); // throws when nobody wrote it, or wrote it wrongly
    std::vector<std::string> Names() const;

private:
    struct Pages;
    std::unique_ptr<Pages> pages;
};
