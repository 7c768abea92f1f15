#pragma once
// What the world is drawn from: flat triangles that carry their own colours, hardly any pictures.
#include "engine/maths/Maths.h"
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

// Which of a renderer's colours multiplies a corner's own. So repainting a car touches no corner.
enum class ColorSlot : std::uint8_t
{
    None,
    Paint,
    PaintDark,
    Accent,
    Accent2,
    Sky // white, and no air lies before it
};

struct MeshCorner
{
    static constexpr int PartCount = 16; // matrices of one draw: wheels, weapon and whatever else moves by itself

    Vector3 place;
    std::int8_t normal[3];    // 127 is one
    std::uint8_t slotAndPart; // slot in the lower four bits, part in the upper four
    std::uint8_t color[3];    // corner shade is in it already; with a slot it holds only that shade, in grey
    std::uint8_t ownLight;    // 0 to 254: light of its own, in 254ths, on top of the world's; 255: the color as it is

    ColorSlot Slot() const { return ColorSlot(slotAndPart & 15); }
    int Part() const { return slotAndPart >> 4; }
};
static_assert(sizeof(MeshCorner) == 20 && offsetof(MeshCorner, color) == 16, "the graphics card reads it as it is");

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
    std::vector<MeshCorner> corners;    // shared within a face only
    std::vector<std::uint16_t> indices; // three a triangle, clockwise is the front, large triangles first
    std::uint32_t casters = 0;          // so many indices from the first one cast shadows
    std::uint32_t ledges = 0;           // so many behind them only take shadows, and are too high to be driven on
};

// Rings, chevrons, cracks and discs of light that lie on a level or float over it, blended over what is below.
struct MarkCorner
{
    Vector3 place;
    std::uint8_t color[4]; // multiplied by its alpha already; alpha 0 adds light, 255 covers
};
static_assert(sizeof(MarkCorner) == 16);

struct MarkMesh
{
    std::vector<MarkCorner> corners;
    std::vector<std::uint32_t> indices; // from far to near for the camera that looks along +z
};
