#include "engine/core/DataFolder.h"
#include "engine/drawing/BuiltModel.h"
#include <gtest/gtest.h>

namespace
{
int Triangles(const Recipe& recipe)
{
    int count = 0;
    for (const Face& face : recipe.faces)
        count += int(face.corners.size()) - 2;
    return count;
}
}

// Detects unintended changes in how shapes are built.
TEST(Recipe, ModelsMatchTheirReferenceTriangleCountsAndSizes)
{
    RecipeBook book;
    const struct
    {
        const char* name;
        int triangles; // with street wheels
        Vector3 size;
    } cars[] = {{"car_tinker", 1824, {2.2f, 1.5f, 3.51f}},    {"car_impaler", 1407, {2, 1.6f, 4.43f}},
                {"car_kickup", 1520, {2.02f, 1.54f, 3.96f}},  {"car_maddog", 1631, {2.28f, 1.78f, 3.9f}},
                {"car_minivan", 1494, {2.24f, 2.01f, 3.9f}},  {"car_snake", 1386, {2.09f, 1.15f, 4.18f}},
                {"car_bulwark", 1852, {2.36f, 1.66f, 3.86f}}, {"car_rogue", 1721, {2.06f, 1.76f, 3.64f}},
                {"car_phantom", 1224, {2.08f, 1.42f, 4.31f}}, {"truck", 1980, {2.14f, 2.21f, 4.15f}},
                {"trailer", 1660, {2.17f, 2.49f, 4.67f}}};
    for (const auto& car : cars)
    {
        const Recipe& recipe = book.Get(car.name);
        int triangles = Triangles(recipe);
        Vector3 low(100), high(-100);
        for (const Face& face : recipe.faces)
            for (const Vector3& corner : face.corners)
                low = glm::min(low, corner), high = glm::max(high, corner);
        for (const MountPoint& mount : recipe.mounts)
            if (mount.name == "wheel")
            {
                triangles += 2 * (Triangles(book.Get(mount.holds)) + Triangles(book.Get("wheel_street")));
                for (const Face& face : book.Get(mount.holds).faces)
                    for (const Vector3& corner : face.corners)
                    {
                        const Vector3 there = mount.at + corner * mount.size;
                        low = glm::min(low, there * Vector3(-1, 1, 1)), high = glm::max(high, there);
                    }
            }
        EXPECT_EQ(triangles, car.triangles) << car.name;
        EXPECT_LT(Distance(high - low, car.size), 0.03f)
            << car.name << ' ' << (high - low).x << ' ' << (high - low).y << ' ' << (high - low).z;
    }
}

TEST(BuiltModel, ContainsMountsBoxesMoversAndShadowCasters)
{
    const BuiltModel* car = BuiltModel::Find("car_bulwark");
    ASSERT_TRUE(car);
    EXPECT_EQ(car->Mount("hub")->at, Vector3(0.86f, 0.43f, 1.35f));
    EXPECT_EQ(car->Mount("wheel")->holds, "tyre_bold");
    EXPECT_EQ(car->Mount("no such mount"), nullptr);
    EXPECT_EQ(car->boxes.size(), 3u) << "hull, cabin and nose";
    EXPECT_GT(car->mesh.casters, 0u);
    EXPECT_LT(car->mesh.casters, car->mesh.indices.size()) << "small triangles cast no shadow";

    const BuiltModel* saw = BuiltModel::Find("front_saw");
    ASSERT_EQ(saw->movers.size(), 2u) << "each blade is a separate mover";
    EXPECT_EQ(saw->movers[0].turns, -saw->movers[1].turns);

    const BuiltModel* decal = BuiltModel::Find("decal_rivets"); // a frame with an empty hole
    ASSERT_TRUE(decal);
    float area = 0;
    for (std::size_t i = 0; i < decal->mesh.indices.size(); i += 3)
    {
        const auto at = [&](std::size_t k) -> const MeshVertex&
        { return decal->mesh.vertices[decal->mesh.indices[i + k]]; };
        EXPECT_EQ(at(0).normal[1], 127);
        if (at(0).Slot() == ColorSlot::Paint)
            area += Length(Cross(at(1).place - at(0).place, at(2).place - at(0).place)) / 2;
    }
    EXPECT_NEAR(area, 0.55f, 0.03f);
    EXPECT_EQ(BuiltModel::Find("no such model"), nullptr);
}

TEST(RecipeBook, ErrorsNameTheLineAndSuggestAFix)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"("name": "car_zz", "mounts": [{"name": "front"}])", "car_zz has no mount \"hub\""},
        {R"("name": "zz", "wheels": [{"tyre": "tyre_thinn"}])",
         "there is no model \"tyre_thinn\"; write \"tyre_thin\""},
        {R"("name": "zz", "parts": [{"shape": "box", "size": [1, 1, 1], "color": "pain"}])",
         "\"pain\" isn't a color; write \"paint\""},
        {R"("name": "zz", "parts": [{"shape": "mesh", "points": [[0, 0, 0]], "faces": [[0, 1, 2]]}])",
         "a face has the point 1; write 0 to 0"},
    };
    for (const auto& [model, answer] : cases)
    {
        OverrideData("models/zz.json", Join("{\"models\": [\n{", model, "}]}"));
        RecipeBook recipes;
        try
        {
            recipes.Get(std::string_view(model).find("car_zz") < 20 ? "car_zz" : "zz");
            ADD_FAILURE() << "accepted: " << model;
        }
        catch (const std::exception& error)
        {
            EXPECT_TRUE(std::string_view(error.what()).starts_with("models/zz.json:2: ")) << error.what();
            EXPECT_NE(std::string_view(error.what()).find(answer), std::string_view::npos) << error.what();
        }
    }
    OverrideData("models/zz.json", std::nullopt);
}
