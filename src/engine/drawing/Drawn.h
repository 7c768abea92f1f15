#pragma once
// Meshes and levels on the graphics card.
#include "engine/drawing/Gl.h"
#include "engine/drawing/Mesh.h"

Bounds Moved(const Bounds& bounds, const Matrix4& by); // stays axis-aligned, so the result can be larger

struct DrawnMesh
{
    explicit DrawnMesh(const Mesh& mesh);
    GlGeometry geometry;
    std::size_t indices = 0, casters = 0;
    int parts = 1; // number of part matrices that its vertices use
    Bounds bounds;
    Bounds inWorld; // only set for squares of levels
};

// Shaders and textures for shadow maps, shared by all levels.
struct ShadowTools
{
    ShadowTools();
    GlTexture Take(int width, int height); // texture of at least this size
    GlProgram heights, edges;
    int toPicture, start; // uniforms of `heights` and `edges`
    GlGeometry all = GlGeometry::WholeView();
    GlTexture tile;
    // Unused textures for large levels. Allocating one causes a stutter, so each level leaves its own to the next.
    static constexpr GlTextureForm Large{.width = 4096, .height = 4096, .format = GlFormat::Pair};
    std::vector<GlTexture> large;
};

// The static part of a level: squares of ground with static props, and marks. Its shadow map is only redrawn if the
// level moves or the direction of the sun changes.
class DrawnLevel
{
public:
    DrawnLevel(const std::vector<Mesh>& squares, const MarkMesh& marks);
    ~DrawnLevel();

    // Sets the transform from the level to the world.
    void Place(const Matrix4& place);
    const Matrix4& Placed() const { return place; }
    // Called for each view that has shadows. Each call draws the next tiles of the shadow map until it is complete,
    // because drawing all at once would cause a stutter. Small levels, and levels that are shown alone, get a finer
    // shadow map.
    void PrepareShadows(ShadowTools& tools, Vector3 toSun, bool isAlone);
    // Range of heights in the shadow map, in metres. It begins 6 m below the lowest ground; objects above the range are
    // clamped.
    static constexpr float ShadowHeight = 15;

    struct Ground
    {
        float height = 0;
        Vector3 up = Up;
    };
    // Finds the ground below or above a point: road, sand, and objects that are less than 1.2 m high there. Returns
    // false outside the level and over gaps.
    bool FindGround(Vector3 below, Ground& found) const;
    bool HasWall(Vector3 at) const; // whether there is a wall 0.6 to 1.2 m high, like those beside a road

    bool Covers(Vector3 place) const; // ignores the height

    std::uint32_t layers = 1; // bit mask: the layer of its object
    std::vector<DrawnMesh> squares;
    GlGeometry marks;
    struct MarkPiece // a range of `marks`, for culling; drawn in order, because later marks cover earlier ones
    {
        std::size_t end = 0; // index; the piece begins at the end of the previous one
        Bounds bounds, inWorld;
    };
    std::vector<MarkPiece> markPieces;
    Bounds bounds;
    GlTexture shadows;
    Matrix4 toShadows{1}; // world to shadow map: texture coordinates, and height from 0 to 1

private:
    void FindBounds();
    void FindHeights(const std::vector<Mesh>& squares);
    // Raises `heights` to the triangles between two indices of a mesh. Objects only count if they are less than `Step`
    // above the ground.
    void RaiseGround(const Mesh& mesh, std::size_t from, std::size_t to, bool areObjects);
    void FindWalls(const std::vector<Mesh>& squares);
    float HeightAt(int x, int z) const;
    static constexpr float NoGround = -1e9f;
    void StartShadows(Vector3 toSun, bool isAlone);
    int DrawShadows(); // draws `tile`; returns how many squares cast shadows in it
    ShadowTools* tools = nullptr;
    Matrix4 place{1}, fromWorld{1};
    Bounds casters;               // bounds of everything that casts shadows; always include the origin
    Vector3 shadowsFrom{0, 0, 0}; // direction to the sun in the shadow map; zero: the map has to be redrawn
    Matrix4 press{1};             // level to shadow map, flattened along the sunlight
    int tile = 0, tilesAcross = 0, tilesAlong = 0; // tiles of the shadow map; those before `tile` are finished
    int cellsWide = 0, cellsDeep = 0;              // number of cells in `heights`, 1 m each
    std::vector<float> heights;
    std::vector<bool> walls; // four per cell, because most walls are thinner than a cell
};
