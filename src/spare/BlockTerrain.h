#pragma once
// A small landscape of blocks with random heights, merged into one mesh.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Model;
class World_Map;
class World_Node;

// One cell: a column whose height is measured in steps. The mesh is built on first use.
class World_Place
{
public:
    static constexpr float PLACE_MAX_HEIGHT = 2.4f, PLACE_MAX_WIDTH = 1; // metres
    static constexpr int PLACE_MAX_SEGMENT = 12;                         // steps at the maximum height
    static constexpr float Step = PLACE_MAX_HEIGHT / PLACE_MAX_SEGMENT;

    virtual ~World_Place() = default;
    void SetPos(int newX, int newZ, const World_Node& newNode);
    const std::vector<Vector3>& Vertices() { return Build(), cachedVertices; }
    const std::vector<int>& Triangles() { return Build(), cachedTriangles; } // three vertex indices each
    const std::vector<Vector2>& UVs() { return Build(), cachedUVs; }         // only used to choose the colours
    const std::vector<Vector3>& Normals() { return Build(), cachedNormals; }

    int type = -1;
    int height = 1; // steps; 0: empty
    int x = 0, z = 0;

protected:
    struct Corner
    {
        Vector3 at, normal;
        Vector2 uv;
    };
    virtual void BuildMesh() {}
    int Add(const Corner& corner);
    void AddTriangle(int a, int b, int c) { cachedTriangles.insert(cachedTriangles.end(), {a, b, c}); }
    void AddQuad(int a, int b, int c, int d) { AddTriangle(a, b, c), AddTriangle(a, c, d); }

    // Sides and corners are numbered in the same direction: side 0 is between corners 0 and 1.
    static constexpr int SideOrder[] = {3, 0, 2, 1}; // -z, -x, +x, +z
    static Vector3 Outward(int side);
    Vector3 CornerAt(int corner, float y, float inset = 0) const;
    int Neighbour(int side) const; // height in steps
    float Top() const { return float(height) * Step; }
    void AddWalls(float inset, float topDrop, const std::function<Vector3(int side, int corner, bool isTop)>& normal);

private:
    void Build();
    const World_Node* node = nullptr;
    bool isBuilt = false;
    std::vector<int> cachedTriangles;
    std::vector<Vector3> cachedVertices, cachedNormals;
    std::vector<Vector2> cachedUVs;
};

class WP_Block : public World_Place // plain column
{
protected:
    void BuildMesh() override;
    virtual Vector3 Normal(int side, int corner, bool isTop) const; // side -1 is the top
};

class WP_Stone : public WP_Block // column with rounded shading
{
    Vector3 Normal(int side, int corner, bool isTop) const override;
};

class WP_LOD0 : public World_Place // column with chamfered edges
{
    void BuildMesh() override;
    void AddTop();
    void AddVerticalEdges();
    void AddUnderside();
    int AddOnSide(int side, int corner, float y, Vector2 uv);
};

class World_Node : public Component
{
public:
    static constexpr int NODE_SIZE = 16; // cells per side
    void InitWorldNode(World_Map& newMap, int newX, int newY, int newZ);
    void CreateMeshes();
    int GetPlaceHeight(int atX, int atY, int atZ) const; // 0 outside
    int x() const { return _x; }
    int y() const { return _y; }
    int z() const { return _z; }
    std::vector<std::unique_ptr<World_Place>> places; // index: x * NODE_SIZE + z

private:
    void BakeMesh();
    void MeshValidation();
    Ref<Model> _meshFilter;
    Ref<World_Map> map;
    int _x = 0, _y = 0, _z = 0;
    std::size_t totalVertexes = 0, totalTriangles = 0, totalUVs = 0, totalNormals = 0;
};

class World_Map : public Component
{
public:
    std::string stoneMaterial; // the paint colour is used for tops, the accent colour for walls

private:
    void OnStarted() override;
};
