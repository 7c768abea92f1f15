#pragma once
// Meshes of the world: flat-shaded triangles with vertex colors, without textures. A corner is a vertex.
#include "engine/maths/Maths.h"
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// Selects the color of the model that multiplies the vertex color, so that repainting a car doesn't change its mesh.
enum class ColorSlot : std::uint8_t
{
    None,
    Paint,
    PaintDark,
    Accent,
    Accent2,
    Sky // the vertex color alone, without fog
};
inline constexpr float DarkPaintBrightness = 0.73f; // brightness of PaintDark relative to Paint

struct MeshVertex
{
    // Largest number of parts of a model, each with its own matrix. Part 0 is static, the others can rotate, like saws.
    static constexpr int PartCount = 16;

    Vector3 place;
    std::int8_t normal[3];    // 127 is 1
    std::uint8_t slotAndPart; // slot in the lower four bits, part in the upper four
    std::uint8_t color[3];    // includes baked shading; if the slot is a paint or accent, it is only the shading
    std::uint8_t ownLight;    // 0 to 254: emission on top of the world's light; 255: unlit

    ColorSlot Slot() const { return ColorSlot(slotAndPart & 15); }
    int Part() const { return slotAndPart >> 4; }
};
static_assert(sizeof(MeshVertex) == 20 && offsetof(MeshVertex, color) == 16, "the graphics card reads it as it is");

struct Bounds
{
    Vector3 low{0, 0, 0}, high{0, 0, 0};
    Vector3 Middle() const { return (low + high) * 0.5f; }
    Vector3 Size() const { return high - low; }
};

struct Mesh
{
    std::string name;
    Bounds bounds;
    std::vector<MeshVertex> vertices;
    std::vector<std::uint16_t> indices; // three per triangle, clockwise seen from the front
    std::uint32_t casters = 0;          // this many indices, from the first one, cast shadows
    std::uint32_t ledges = 0; // this many indices after the casters only receive shadows, and are too high to drive on
};

struct MarkVertex // vertex of blended geometry: effects, and the marks of a level
{
    Vector3 place;
    std::uint8_t color[4]; // premultiplied alpha: 255 covers, 0 adds light
};
static_assert(sizeof(MarkVertex) == 16);

// The flat marks of a level, such as tyre tracks, arrows, puddles and light, blended over what is behind them.
struct MarkMesh
{
    std::vector<MarkVertex> vertices;
    std::vector<std::uint32_t> indices; // three per triangle; later marks cover earlier ones
};
