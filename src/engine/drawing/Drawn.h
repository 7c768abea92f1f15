#pragma once
// Meshes and levels as the graphics card holds them.
#include "engine/drawing/Gl.h"
#include "engine/drawing/Mesh.h"

Bounds Moved(const Bounds& bounds, const Matrix4& by); // still along the axes, so it may grow

struct DrawnMesh
{
    explicit DrawnMesh(const Mesh& mesh);
    GlGeometry geometry;
    std::size_t indices = 0, casters = 0;
    int parts = 1; // how many matrices its corners ask for
    Bounds bounds;
    Bounds inWorld; // of a level's square
};

// What draws the shadows of levels.
struct ShadowTools
{
    ShadowTools();
    GlTexture Take(int width, int height); // at least as large
    GlProgram heights, edges;
    GlTexture tile;
    // For large levels. Getting so much memory takes a moment, so one level leaves it to the next.
    static constexpr GlTextureForm Large{.width = 4096, .height = 4096, .format = GlFormat::Pair};
    std::vector<GlTexture> large;
};

// Everything of a level that stands still: squares of ground with the props on them, and marks on the ground.
// Its shadows are drawn into one picture, once.
class DrawnLevel
{
public:
    DrawnLevel(const std::vector<Mesh>& squares, const MarkMesh& marks);
    ~DrawnLevel();

    // Where the level lies in the world.
    void Place(const Matrix4& place);
    const Matrix4& Placed() const { return place; }
    // Called for each picture. Does the next bit of work on its shadows, if there is any: all at once would be felt.
    // There is when the level is new, or the sun falls in differently. One that is shown alone gets finer ones.
    void PrepareShadows(ShadowTools& tools, Vector3 toSun, bool isAlone);
    static constexpr float ShadowHeight = 15; // metres that the picture's values stand for; higher things count as that

    struct Ground
    {
        float height = 0;
        Vector3 up = Up;
    };
    // Of the road, the sand, and what is low enough to drive on: where the shadow of something above falls.
    bool FindGround(Vector3 below, Ground& found) const;
    bool HasWall(Vector3 at) const; // as low as those beside a road, and no ramp

    bool Covers(Vector3 place) const; // seen from above

    std::uint32_t layers = 1; // as a bit: which views show it
    std::vector<DrawnMesh> squares;
    GlGeometry marks;
    struct MarkPiece // of the marks, which are drawn in their order: it says what covers what
    {
        std::size_t end = 0; // index behind its last one
        Bounds bounds, inWorld;
    };
    std::vector<MarkPiece> markPieces;
    Bounds bounds;
    GlTexture shadows;
    Matrix4 toShadows{1}; // from the world into that picture: place in it, and height as it counts heights

private:
    void FindBounds(); // in the world
    void FindHeights(const std::vector<Mesh>& squares);
    void FindWalls(const std::vector<Mesh>& squares);
    float HeightAt(int x, int z) const;
    static constexpr float NoGround = -1e9f;
    void StartShadows(Vector3 toSun, bool isAlone);
    int DrawShadows(); // of the next tile; tells how many squares throw them
    ShadowTools* tools = nullptr;
    Matrix4 place{1}, fromWorld{1};
    Bounds casters; // of what throws shadows, and the origin; the ground reaches further
    Vector3 shadowsFrom{0, 0, 0};
    Matrix4 press{1};                              // a level flat into the picture of its shadows
    int tile = 0, tilesAcross = 0, tilesAlong = 0; // of the picture: all before `tile` are there
    int cellsWide = 0, cellsDeep = 0;              // of a metre
    std::vector<float> heights;
    std::vector<bool> walls; // four in a cell: most are thinner than that
};
