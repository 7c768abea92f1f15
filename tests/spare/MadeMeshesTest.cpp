#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/drawing/Model.h"
#include "spare/BlockTerrain.h"
#include "spare/EffectParts.h"
#include "spare/MeshBaker.h"
#include <gtest/gtest.h>

struct MadeMeshes : testing::Test
{
    void TearDown() override { World::Reset(); }
};

// -------------------------------------------------------------------------------------------------------------- blocks

struct Blocks : MadeMeshes
{
    void SetUp() override { node.InitWorldNode(map, 0, 0, 0); }
    template <class T>
    T& Put(int x, int z, int height)
    {
        auto place = std::make_unique<T>();
        place->height = height;
        place->SetPos(x, z, node);
        T& put = *place;
        node.places[std::size_t(x * World_Node::NODE_SIZE + z)] = std::move(place);
        return put;
    }
    // Front faces are clockwise, in a left-handed coordinate system.
    static void ExpectFacesOutward(World_Place& place)
    {
        for (std::size_t i = 0; i < place.Triangles().size(); i += 3)
        {
            const int* corner = &place.Triangles()[i];
            const auto at = [&](int k) { return place.Vertices()[std::size_t(corner[k])]; };
            const Vector3 normal = place.Normals()[std::size_t(corner[0])] + place.Normals()[std::size_t(corner[1])] +
                                   place.Normals()[std::size_t(corner[2])];
            EXPECT_GT(Dot(Cross(at(1) - at(0), at(2) - at(0)), normal), 0) << "triangle " << i / 3;
        }
    }
    World_Map& map = NewObject("Map", nullptr, false).Add<World_Map>();
    World_Node& node = NewObject("Node", nullptr, false).Add<World_Node>();
};

TEST_F(Blocks, OnlyVisibleFacesAreGenerated)
{
    WP_LOD0& alone = Put<WP_LOD0>(3, 3, 3);
    EXPECT_EQ(alone.Vertices().size(), 56u);
    EXPECT_EQ(alone.Triangles().size(), 126u);
    ExpectFacesOutward(alone);
    EXPECT_TRUE(Put<WP_LOD0>(8, 8, 0).Vertices().empty());

    Put<WP_LOD0>(6, 3, 2);
    WP_LOD0& higher = Put<WP_LOD0>(5, 3, 3);
    EXPECT_EQ(higher.Vertices().size(), 28u + 4 * 4);
    int wall = 0; // between the two blocks
    for (std::size_t i = 28; i < higher.Vertices().size(); ++i)
        if (higher.Normals()[i].x > 0.5f)
        {
            ++wall;
            EXPECT_TRUE(std::abs(higher.Vertices()[i].y - 0.35f) < 1e-4f ||
                        std::abs(higher.Vertices()[i].y - 0.55f) < 1e-4f);
        }
    EXPECT_EQ(wall, 4);

    WP_Block& plain = Put<WP_Block>(0, 10, 4); // there are no neighbours outside the map
    EXPECT_EQ(plain.Triangles().size(), 6u + 4 * 6);
    ExpectFacesOutward(plain);
    ExpectFacesOutward(Put<WP_Stone>(15, 15, 4));
}

TEST_F(Blocks, MapsCombineAllCellsIntoOneMesh)
{
    map.Owner().SetActive(true);
    World::RunFrame(0.02f);
    const Model* model = map.Owner().GetBelow<Model>();
    ASSERT_TRUE(model && model->SharedMesh());
    EXPECT_GT(model->SharedMesh()->vertices.size(), 256u * 28 * 3 / 4);
    EXPECT_LE(model->SharedMesh()->vertices.size(), 14336u);
}

// ------------------------------------------------------------------------------------------------------- merged meshes

TEST_F(MadeMeshes, GroupsAreMergedIntoOneMeshInPlace)
{
    Object& group = NewObject("Group", nullptr, false);
    group.SetPose({5, 0, 2}, Turn(90, Up));
    group.Add<Model>();
    const auto add = [&](const char* material, Vector3 place)
    {
        Object& child = NewObject("Child", &group);
        child.SetLocalPosition(place);
        Model& model = child.Add<Model>();
        model.SetMesh("crate");
        model.material = material;
        return model.WorldBounds();
    };
    const Bounds first = add("Rust", {0, 0, 0});
    add("Burnt", {3, 0, 0});
    const Bounds last = add("Rust", {6, 0, 0});
    MeshBaker& baker = group.Add<MeshBaker>();
    group.SetActive(true);
    World::RunFrame(0.02f);

    EXPECT_EQ(group.GetAllBelow<Model>().size(), 1u);
    const Bounds all = group.Get<Model>()->WorldBounds();
    EXPECT_LT(Distance(all.Middle(), (first.Middle() + last.Middle()) * 0.5f), 0.05f);
    const auto& marks = baker.marks();
    ASSERT_EQ(marks.size(), group.Get<Model>()->SharedMesh()->vertices.size());
    const std::size_t each = marks.size() / 3;
    std::string found;
    for (std::size_t i = 0; i < 3; ++i)
        found += Join(int(marks[i * each].grey), " ", int(marks[i * each].material), ", ");
    EXPECT_EQ(found, "50 0, 100 1, 150 0, ");
}

TEST_F(MadeMeshes, FullScreenSpritesFillTheScreenWidth)
{
    Screen::width = 1600, Screen::height = 800;
    Object& sky = NewObject("Sky", nullptr, false);
    sky.Add<Model>().SetMesh("crate");
    sky.Add<FullScreenSprite>();
    sky.SetActive(true);
    World::RunFrame(0.02f);
    EXPECT_NEAR(sky.Get<Model>()->WorldBounds().Size().x, 20, 0.01f);
    EXPECT_FALSE(sky.Get<FullScreenSprite>());
}
