#include "engine/drawing/Renderer.h"
#include "engine/app/Window.h"
#include "engine/drawing/MeshBuilder.h"
#include "engine/drawing/Picture.h"
#include <glm/gtc/matrix_transform.hpp>
#include <gtest/gtest.h>

namespace
{
constexpr int Size = 120; // pixels; the camera shows 12 m of ground from above, at 10 pixels per metre

Face Flat(float x, float y, float z, float half, Color color)
{
    Face face;
    face.corners = {{x - half, y, z - half}, {x - half, y, z + half}, {x + half, y, z + half}, {x + half, y, z - half}};
    face.color = color;
    return face;
}

// Grey ground, the sun in the west, and a plate that hangs 2 m above x = -4.
class RendererTest : public testing::Test
{
protected:
    void SetUp() override
    {
        window = Window::Open({.width = Size, .height = Size, .shown = false});
        ASSERT_TRUE(window);
        renderer = std::make_unique<Renderer>();
        theme.toSun = Normalized(Vector3(-1, 1, 0));
        theme.fogFrom = 1000;
        theme.fogTo = 2000;
        const Faces plate{Flat(-4, 2, 0, 1, {1, 0, 0})}, ground{Flat(0, 0, 0, 10, {0.6f, 0.6f, 0.6f})};
        level = std::make_unique<DrawnLevel>(std::vector{BuildSquare("square", plate, ground)}, MarkMesh{});
        plateMesh = std::make_unique<DrawnMesh>(BuildModel("plate", {Flat(0, 0, 0, 1, {0, 0, 1})}));
    }

    Picture Draw(const std::vector<DrawnModel>& models, Quality quality = Quality::Medium, DrawnLevel* next = nullptr)
    {
        View view;
        view.viewpoint = {{0, 10, 0}, Right, Forward, -Up};
        view.toCamera = glm::lookAtLH(view.viewpoint.eye, Vector3(0), Forward);
        view.projection = Parallel(12, 1, 1, 20);
        view.pixels = {0, 0, Size, Size};
        view.background = &theme.background;
        std::vector<DrawnLevel*> levels;
        for (DrawnLevel* const one : {level.get(), next})
            if (one)
                levels.push_back(one);
        view.quality = quality;
        renderer->Draw(view, theme, levels, models, nullptr);
        return Picture::OfScreen(Size, Size);
    }
    DrawnModel Plate(float x, float height) const
    {
        DrawnModel model;
        model.mesh = plateMesh.get();
        model.place = glm::translate(Matrix4(1), {x, height, 0});
        return model;
    }
    static int Light(const Picture& picture, float x, float z) // brightness at a ground position
    {
        return picture.At(int(60 + x * 10), int(60 - z * 10))[0];
    }

    std::unique_ptr<Window> window;
    std::unique_ptr<Renderer> renderer;
    std::unique_ptr<DrawnLevel> level;
    std::unique_ptr<DrawnMesh> plateMesh;
    Theme theme;
};
}

TEST_F(RendererTest, LevelAndModelShadowsMatchInDirectionAndDarkness)
{
    const Picture picture = Draw({Plate(2, 1), Plate(2.1f, 1)});
    const int lit = Light(picture, 0, 3), still = Light(picture, -2, 0), moving = Light(picture, 3.4f, 0);
    EXPECT_LT(still, lit * 2 / 3) << "the level's plate, 2 m up, darkens the ground 2 m further east";
    EXPECT_NEAR(moving, still, 12) << "overlapping model shadows are as dark as the level's shadow";
    EXPECT_NEAR(Light(picture, -5.5f, 0), lit, 3) << "no shadow on the side of the sun";
    EXPECT_NEAR(Light(Draw({Plate(2, 1)}, Quality::Low), 3.4f, 0), lit, 3) << "low quality has no shadows";

    EXPECT_NEAR(Light(Draw({Plate(-8, 3)}), -5.2f, 0), still, 12) << "cast by a model outside the screen";

    DrawnModel inShade = Plate(-3.5f, 0.5f); // its shadow overlaps the level's shadow
    EXPECT_NEAR(Light(Draw({inShade}), -2.2f, 0), still, 3) << "shadows don't darken the ground twice";
}

TEST_F(RendererTest, ModelShadowsStayShortBesideRocks)
{
    const Faces ground{Flat(0, 0, 0, 10, {0.6f, 0.6f, 0.6f}), Flat(-4, 0.9f, 0, 4, {0.6f, 0.6f, 0.6f})};
    level = std::make_unique<DrawnLevel>(std::vector{BuildSquare("square", {}, ground)}, MarkMesh{});
    const Picture picture = Draw({Plate(0.6f, 0.6f)}); // at the eastern side of the rock
    EXPECT_NEAR(Light(picture, -5, 0), Light(picture, 5, 0), 3);
}

TEST_F(RendererTest, ModelsCastShadowsOnEachOtherAtHighQuality)
{
    const auto lightOnLower = [&](Quality quality, bool casts)
    {
        DrawnModel upper = Plate(0, 2);
        upper.castsShadow = casts;
        return Draw({Plate(1.5f, 1), upper}, quality).At(60 + 14, 60)[2]; // next to the upper one, seen from above
    };
    const int lit = lightOnLower(Quality::High, false);
    EXPECT_LT(lightOnLower(Quality::High, true), lit * 4 / 5);
    EXPECT_NEAR(lightOnLower(Quality::Medium, true), lit, 3);
    EXPECT_GT(lit, 100) << "a model casts no shadow on itself";
}

TEST_F(RendererTest, ModelsWithoutALevelAreFullyLit)
{
    level = nullptr;
    const int lit = Draw({Plate(0, 1)}, Quality::Low).At(60, 60)[2];
    EXPECT_NEAR(Draw({Plate(0, 1)}, Quality::Medium).At(60, 60)[2], lit, 1);
}

TEST_F(RendererTest, ModelsDissolveByCutoffAndFadeByAlpha)
{
    const auto blue = [&](float cutoff, float alpha) // number of pixels in which the plate is still blue
    {
        DrawnModel model = Plate(3, 1);
        model.cutoff = cutoff;
        model.alpha = alpha;
        model.castsShadow = false;
        const Picture picture = Draw({model});
        int count = 0;
        for (int y = 50; y < 70; y++)
            for (int x = 80; x < 100; x++)
                count += picture.At(x, y)[2] > picture.At(x, y)[0] + 20;
        return count;
    };
    EXPECT_EQ(blue(0, 1), 400);
    EXPECT_NEAR(blue(0.5f, 1), 160, 80); // the rim glows instead of being blue
    EXPECT_EQ(blue(1.01f, 1), 0);
    EXPECT_EQ(blue(0, 0.05f), 0) << "nearly all of the ground shows through";
}

TEST_F(RendererTest, PolishedFloorsReflectModels)
{
    View view;
    view.viewpoint.eye = {0, 3, -8};
    view.toCamera = glm::lookAtLH(view.viewpoint.eye, Vector3(0), Up);
    view.projection = Perspective(60, 1, 1, 40);
    view.pixels = {0, 0, Size, Size};
    view.background = &theme.background;
    const Vector4 seen = view.projection * view.toCamera * Vector4(0, 0, -2, 1); // mirror image of the plate
    const Vector2 at = (Vector2(seen) / seen.w * Vector2(0.5f, -0.5f) + 0.5f) * float(Size);
    const DrawnModel plate = Plate(0, 1);
    DrawnLevel* levels[] = {level.get()};
    const auto blue = [&](float shine)
    {
        view.shine = shine;
        renderer->Draw(view, theme, levels, std::span(&plate, 1), nullptr);
        const Picture picture = Picture::OfScreen(Size, Size);
        const std::uint8_t* const pixel = picture.At(int(at.x), int(at.y));
        return pixel[2] - pixel[0];
    };
    EXPECT_GT(blue(1), blue(0) + 40);
}

TEST_F(RendererTest, ModelShadowsCoverGroundMarksAndHaveSoftEdges)
{
    const Faces ground{Flat(0, 0, 0, 10, {0.6f, 0.6f, 0.6f})};
    const MarkMesh white{
        {{{2, 0, -3}, {255, 255, 255, 255}}, {{2, 0, 3}, {255, 255, 255, 255}}, {{8, 0, 0}, {255, 255, 255, 255}}},
        {0, 1, 2}};
    level = std::make_unique<DrawnLevel>(std::vector{BuildSquare("square", {}, ground)}, white);
    const Picture picture = Draw({Plate(2, 1)}, Quality::High);
    const int lit = Light(picture, 4.5f, 0), dark = Light(picture, 3.5f, 0);
    EXPECT_LT(dark, lit * 2 / 3);
    int between = 0;
    for (float x = 3.5f; x < 4.5f; x += 0.1f)
        between += Light(picture, x, 0) > dark + 10 && Light(picture, x, 0) < lit - 10;
    EXPECT_GE(between, 1) << "though the edge runs exactly between two pixels";
    EXPECT_LE(between, 3);
}

TEST_F(RendererTest, MovingALevelMovesItsMarksShadowsAndGround)
{
    const MarkMesh white{
        {{{3, 0, -3}, {255, 255, 255, 255}}, {{3, 0, -2}, {255, 255, 255, 255}}, {{4, 0, -2}, {255, 255, 255, 255}}},
        {0, 1, 2}};
    const Faces plate{Flat(-4, 2, 0, 1, {1, 0, 0})}, ground{Flat(0, 0, 0, 10, {0.6f, 0.6f, 0.6f})};
    level = std::make_unique<DrawnLevel>(std::vector{BuildSquare("square", plate, ground)}, white);
    const Matrix4 moved = glm::translate(Matrix4(1), {1, 0, 2});
    level->Place(moved);
    const Picture picture = Draw({});
    EXPECT_GT(Light(picture, 4.2f, -0.2f), Light(picture, 3, -3) + 30) << "the mark";
    EXPECT_LT(Light(picture, -1, 2), Light(picture, 3, -3) * 2 / 3) << "the plate's shadow";
    DrawnLevel::Ground below;
    EXPECT_TRUE(level->FindGround({10.5f, 1, 0}, below));
    EXPECT_FALSE(level->FindGround({-9.5f, 1, 0}, below));
}

TEST_F(RendererTest, AdjacentLevelsKeepTheirOwnShadows)
{
    DrawnLevel next({BuildSquare("next", {}, {Flat(0, 0, 0, 3, {0.6f, 0.6f, 0.6f})})}, MarkMesh{}); // casts no shadows
    next.Place(glm::translate(Matrix4(1), {3, 0.01f, 0}));
    // The model on the second level is drawn before both levels, and uses the shadows of the second one.
    const Picture picture = Draw({Plate(5, 1)}, Quality::Medium, &next);
    for (float x = 0.5f; x < 4; x += 0.25f)
        EXPECT_NEAR(Light(picture, x, 0), Light(picture, x, 2.5f), 6) << x;
}

TEST_F(RendererTest, FindsTheGroundBelowAPosition)
{
    DrawnLevel::Ground ground;
    ASSERT_TRUE(level->FindGround({1.3f, 5, 2.7f}, ground));
    EXPECT_NEAR(ground.height, 0, 1e-4f);
    ASSERT_TRUE(level->FindGround({-4, 5, 0}, ground));
    EXPECT_NEAR(ground.height, 0, 1e-4f) << "a plate high above the ground doesn't count";
    EXPECT_FALSE(level->FindGround({30, 0, 0}, ground));

    const Faces floor{Flat(0, 0, 0, 10, {1, 1, 1})}, ledge{Flat(0, 1, 0, 3, {1, 1, 1})};
    const DrawnLevel rocky({BuildSquare("square", {}, floor, ledge)}, MarkMesh{});
    ASSERT_TRUE(rocky.FindGround({0, 5, 0}, ground));
    EXPECT_NEAR(ground.height, 0, 0.01f) << "ledges don't count as ground";
}

TEST_F(RendererTest, FindsLowWallsOfAnyThickness)
{
    const Faces floor{Flat(0, 0, 0, 10, {1, 1, 1})};
    for (const float x : {0.f, 0.25f, 0.5f, 0.75f})
    {
        const Faces tops{Flat(x, 1, 0, 0.2f, {1, 1, 1}), Flat(x + 4, 0.5f, 0, 0.2f, {1, 1, 1}),
                         Flat(x - 4, 3, 0, 0.2f, {1, 1, 1})};
        const DrawnLevel walled({BuildSquare("square", tops, floor)}, MarkMesh{});
        EXPECT_TRUE(walled.HasWall({x, 0, 0})) << x;
        EXPECT_FALSE(walled.HasWall({x + 1, 0, 0})) << "next to the wall";
        EXPECT_FALSE(walled.HasWall({x + 4, 0, 0})) << "a ramp is not a wall";
        EXPECT_FALSE(walled.HasWall({x - 4, 0, 0})) << "too high: light passes below it";
    }
}

TEST_F(RendererTest, ShadowResolutionDoesNotDependOnTheGroundsSize)
{
    ShadowTools tools;
    const auto texels = [&](float ground)
    {
        const Faces tops{Flat(0, 1, 0, 1, {1, 1, 1})}, floor{Flat(0, 0, 0, ground, {1, 1, 1})};
        DrawnLevel level({BuildSquare("square", tops, floor)}, MarkMesh{});
        level.PrepareShadows(tools, Up, true);
        return level.shadows.Form().width;
    };
    EXPECT_EQ(texels(20), texels(5)) << "the same objects cast shadows";
}

TEST_F(RendererTest, SlantedEdgesAreAntialiased)
{
    DrawnModel model = Plate(3, 1);
    model.place = glm::rotate(model.place, 8 * ToRadians, Up);
    model.castsShadow = false;
    const auto highestStep = [&](Quality quality) // from pixel to pixel, in the rows that an edge runs through
    {
        const Picture picture = Draw({model}, quality);
        int highest = 0;
        for (int y = 48; y < 53; y++)
            for (int x = 84; x < 96; x++)
                highest = std::max(highest, std::abs(picture.At(x, y)[0] - picture.At(x - 1, y)[0]));
        return highest;
    };
    const int contrast = highestStep(Quality::Low);
    EXPECT_GT(contrast, 100);
    EXPECT_LT(highestStep(Quality::Medium), contrast / 3);
}

TEST_F(RendererTest, VignetteDarkensSkyAndGroundAlike)
{
    Faces ground; // the sky is right of it
    for (float x = -1; x > -8; x -= 2)
        for (float z = -7; z < 8; z += 2)
            ground.push_back(Flat(x, 0, z, 1, {1, 1, 1}));
    level = std::make_unique<DrawnLevel>(std::vector{BuildSquare("square", {}, ground)}, MarkMesh{});
    for (const auto& [edge, brightness] : {std::pair{0.5f, 0.5f}, {1.3f, 0.2f}}) // 1.3: the car was hit hard
    {
        theme.grading.edge = edge;
        const Picture picture = Draw({});
        const auto share = [&](int x)
        { return float(picture.At(x, 2)[0]) / float(picture.At(x < 60 ? 55 : 65, 60)[0]); };
        EXPECT_NEAR(share(117), brightness, 0.04f);
        EXPECT_NEAR(share(2), brightness, 0.04f);
    }
}

TEST_F(RendererTest, LevelShadowsStayWhileCarsMoveApartAndTogether)
{
    for (const float apart : {1.f, 11.f, 1.f, 11.f})
    {
        DrawnModel one = Plate(4, 0.3f), other = one;
        one.place[3].z = -apart / 2;
        other.place[3].z = apart / 2;
        const Picture picture = Draw({one, other}, Quality::High);
        EXPECT_LT(Light(picture, -2, 0), Light(picture, 0, 3) * 2 / 3) << apart << " m";
    }
}
