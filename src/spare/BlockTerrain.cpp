#include "spare/BlockTerrain.h"

#include "engine/drawing/Material.h"
#include "engine/drawing/Model.h"

constexpr float Chamfer = 0.05f; // metres

// --- single cell

void World_Place::Build()
{
    if (height > 0 && !std::exchange(isBuilt, true))
        BuildMesh();
}

void World_Place::SetPos(int newX, int newZ, const World_Node& newNode)
{
    x = newX, z = newZ;
    node = &newNode;
}

int World_Place::Add(const Corner& corner)
{
    cachedVertices.push_back(corner.at);
    cachedNormals.push_back(corner.normal);
    cachedUVs.push_back(corner.uv);
    return int(cachedVertices.size()) - 1;
}

Vector3 World_Place::Outward(int side)
{
    constexpr Vector3 all[] = {{-1, 0, 0}, {0, 0, 1}, {1, 0, 0}, {0, 0, -1}};
    return all[side & 3];
}

Vector3 World_Place::CornerAt(int corner, float y, float inset) const
{
    const Vector3 out = Outward(corner) + Outward(corner + 3); // away from both sides that meet at this corner
    const Vector3 middle(float(x) + PLACE_MAX_WIDTH / 2, y, float(z) + PLACE_MAX_WIDTH / 2);
    return middle + out * (PLACE_MAX_WIDTH / 2 - inset);
}

int World_Place::Neighbour(int side) const
{
    const Vector3 way = Outward(side);
    return node->GetPlaceHeight(x + int(way.x), 0, z + int(way.z));
}

// Adds a wall above each lower neighbour, from the neighbour's top to the top of this cell.
void World_Place::AddWalls(float inset, float topDrop,
                           const std::function<Vector3(int side, int corner, bool isTop)>& normal)
{
    for (const int side : SideOrder)
    {
        const int level = Neighbour(side);
        if (level >= height)
            continue;
        const float bottom = level == 0 ? inset : float(level) * Step - inset, top = Top() - topDrop;
        const int left = side + 1, right = side; // seen from outside
        const Vector3 aside = Normalized(CornerAt(right, 0) - CornerAt(left, 0)) * inset;
        const auto add = [&](int corner, bool isTop, float u)
        {
            const Vector3 at = CornerAt(corner, isTop ? top : bottom) + (corner == left ? aside : -aside);
            return Add({at, normal(side, corner, isTop), {u, (isTop ? Top() : float(level) * Step) / 2}});
        };
        const int a = add(left, false, 0), b = add(left, true, 0), c = add(right, true, 0.5f),
                  d = add(right, false, 0.5f);
        AddQuad(a, b, c, d);
    }
}

constexpr Vector2 TopUVs[] = {{0.5f, 0}, {0.5f, 0.5f}, {1, 0.5f}, {1, 0}};

void WP_Block::BuildMesh()
{
    int top[4];
    for (int corner = 0; corner < 4; ++corner)
        top[corner] = Add({CornerAt(corner, Top()), Normal(-1, corner, true), TopUVs[corner]});
    AddQuad(top[0], top[1], top[2], top[3]);
    AddWalls(0, 0, [this](int side, int corner, bool isTop) { return Normal(side, corner, isTop); });
}

Vector3 WP_Block::Normal(int side, int, bool) const
{
    return side < 0 ? Up : Outward(side);
}

Vector3 WP_Stone::Normal(int, int corner, bool isTop) const
{
    return Normalized(Outward(corner) + Outward(corner + 3) + (isTop ? Up : Vector3(0)));
}

void WP_LOD0::BuildMesh()
{
    AddTop();
    AddVerticalEdges();
    if (!Neighbour(0) && !Neighbour(1) && !Neighbour(2) && !Neighbour(3)) // a free-standing column
        AddUnderside();
    AddWalls(Chamfer, Chamfer, [](int side, int, bool) { return Outward(side); });
}

// Adds a vertex on a side, next to one of its corners.
int WP_LOD0::AddOnSide(int side, int corner, float y, Vector2 uv)
{
    const Vector3 along = Outward(corner) + Outward(corner + 3) - Outward(side); // towards the corner
    return Add({CornerAt(corner, y) - along * Chamfer, Outward(side), uv});
}

constexpr Vector2 ChamferUV{0, 0};

void WP_LOD0::AddTop()
{
    constexpr Vector2 edge{1, 0.5f};
    int top[4], before[4], after[4]; // vertices at each corner: on the top, on the previous side, on the next side
    for (int i = 0; i < 4; ++i)
        top[i] = Add({CornerAt(i, Top(), Chamfer), Up, TopUVs[i]});
    AddQuad(top[0], top[1], top[2], top[3]);
    for (int i = 0; i < 4; ++i)
    {
        before[i] = AddOnSide(i + 3, i, Top() - Chamfer, edge);
        after[i] = AddOnSide(i, i, Top() - Chamfer, edge);
    }
    for (int i = 0; i < 4; ++i)
    {
        const int next = (i + 1) & 3;
        AddTriangle(after[i], top[i], before[i]);
        AddQuad(before[next], top[next], top[i], after[i]);
    }
}

void WP_LOD0::AddVerticalEdges()
{
    for (int i = 0; i < 4; ++i)
    {
        const int a = AddOnSide(i, i, Chamfer, ChamferUV), b = AddOnSide(i, i, Top() - Chamfer, ChamferUV);
        const int c = AddOnSide(i + 3, i, Top() - Chamfer, ChamferUV), d = AddOnSide(i + 3, i, Chamfer, ChamferUV);
        AddQuad(a, b, c, d);
    }
}

void WP_LOD0::AddUnderside()
{
    int foot[4], before[4], after[4]; // vertices at each corner: below, on the previous side, on the next side
    for (int i = 0; i < 4; ++i)
    {
        before[i] = AddOnSide(i + 3, i, Chamfer, ChamferUV);
        after[i] = AddOnSide(i, i, Chamfer, ChamferUV);
        foot[i] = Add({CornerAt(i, 0, Chamfer), -Up, ChamferUV});
    }
    for (int i = 0; i < 4; ++i)
    {
        const int next = (i + 1) & 3;
        AddTriangle(after[i], before[i], foot[i]);
        AddQuad(foot[next], before[next], after[i], foot[i]);
    }
}

// --- all cells

void World_Node::InitWorldNode(World_Map& newMap, int newX, int newY, int newZ)
{
    map = newMap;
    _x = newX * NODE_SIZE, _y = newY, _z = newZ * NODE_SIZE;
    places.clear();
    places.resize(std::size_t(NODE_SIZE * NODE_SIZE));
}

int World_Node::GetPlaceHeight(int atX, int, int atZ) const
{
    if (std::min(atX, atZ) < 0 || std::max(atX, atZ) >= NODE_SIZE)
        return 0;
    const auto& place = places[std::size_t(atX * NODE_SIZE + atZ)];
    return place ? place->height : 0;
}

void World_Node::CreateMeshes()
{
    for (int x = 0; x < NODE_SIZE; ++x)
        for (int z = 0; z < NODE_SIZE; ++z)
        {
            auto& place = places[std::size_t(x * NODE_SIZE + z)] = std::make_unique<WP_LOD0>();
            place->height = Dice::Int(0, World_Place::PLACE_MAX_SEGMENT);
            place->SetPos(x, z, *this);
        }
    totalVertexes = totalTriangles = totalUVs = totalNormals = 0;
    for (const auto& place : places)
    {
        totalVertexes += place->Vertices().size();
        totalTriangles += place->Triangles().size();
        totalUVs += place->UVs().size();
        totalNormals += place->Normals().size();
    }
    BakeMesh();
    _meshFilter->SetSharedMaterial(Material::Find(map->stoneMaterial));
}

void World_Node::MeshValidation()
{
    _meshFilter = Owner().Get<Model>();
    if (!_meshFilter->SharedMesh())
        _meshFilter->SetOwnMesh({.name = "NodeMesh"});
}

void World_Node::BakeMesh()
{
    MeshValidation();
    Mesh mesh{.name = "NodeMesh"};
    mesh.vertices.reserve(totalVertexes);
    mesh.indices.reserve(totalTriangles);
    for (const auto& place : places)
    {
        const std::size_t first = mesh.vertices.size();
        for (std::size_t i = 0; i < place->Vertices().size(); ++i)
        {
            const Vector3 normal = place->Normals()[i] * 127.f;
            const bool isTop = place->UVs()[i].x >= 0.5f && place->Normals()[i].y > 0.5f;
            const auto shade = std::uint8_t(isTop ? 255 : 170 + 70 * place->UVs()[i].y);
            mesh.vertices.push_back({place->Vertices()[i],
                                     {std::int8_t(normal.x), std::int8_t(normal.y), std::int8_t(normal.z)},
                                     std::uint8_t(isTop ? ColorSlot::Paint : ColorSlot::Accent),
                                     {shade, shade, shade},
                                     0});
        }
        for (const int index : place->Triangles())
            mesh.indices.push_back(std::uint16_t(first + std::size_t(index)));
    }
    mesh.casters = std::uint32_t(mesh.indices.size());
    mesh.bounds = {{0, 0, 0}, {NODE_SIZE, World_Place::PLACE_MAX_HEIGHT, NODE_SIZE}};
    _meshFilter->SetOwnMesh(std::move(mesh));
}

void World_Map::OnStarted()
{
    Object& child = NewObject("Node", &Owner());
    child.Add<Model>();
    World_Node& node = child.Add<World_Node>();
    node.InitWorldNode(*this, 0, 0, 0);
    node.CreateMeshes();
}

DESCRIBE(World_Node, Component);
DESCRIBE(World_Map, Component, stoneMaterial);
