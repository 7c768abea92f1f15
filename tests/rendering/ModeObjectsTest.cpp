// Animated objects of the game modes.
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Model.h"
#include "engine/physics/Body.h"
#include "rendering/Rolling.h"
#include "rendering/TankHeat.h"
#include <gtest/gtest.h>

namespace
{
struct ModeObjects : testing::Test
{
    void SetUp() override { World::Reset(); }
    void TearDown() override { World::Reset(); }
};
} // namespace

TEST_F(ModeObjects, BallsRollInTheirDirectionOfMovement)
{
    Object& ball = Copy(Template("Football"), {0, 0, 0}, NoTurn);
    Body& body = *ball.Get<Body>();
    body.SetKinematic(false);
    body.SetGravity(false);
    Object& shape = ball.GetBelow<Rolling>()->Owner();
    World::RunFrame(0.02f);
    for (int i = 0; i < 10; ++i)
    {
        ball.SetPosition(ball.Position() + Forward * 0.1f);
        World::RunFrame(0.02f);
    }
    EXPECT_NEAR(ToEuler(shape.Rotation()).x, 1 / 1.5f * ToDegrees, 1) << "it rolls forwards";
    EXPECT_NEAR(ball.Up().y, 1, 0.001f);
    const Quaternion before = shape.Rotation();
    ball.SetPosition({0, 0, -30}); // reset for the next kick-off, which must not roll it
    World::RunFrame(0.02f);
    EXPECT_EQ(before, shape.Rotation());
}

TEST_F(ModeObjects, TankShowsItsHeat)
{
    Object& trailer = Copy(Template("Trailer"), {0, 0, 0}, NoTurn);
    TankHeat& heat = *trailer.Get<TankHeat>();
    struct Case
    {
        float heat;
        int tiles;
        bool red;
    };
    for (const Case& wanted : {Case{0, 0, false}, Case{0.1f, 1, false}, Case{0.5f, 4, false}, Case{0.9f, 8, true},
                               Case{1, 8, true}, Case{0.2f, 2, false}})
    {
        heat.tank->OwnMaterial().Set("_B", wanted.heat);
        World::RunFrame(0.02f);
        int lit = 0;
        for (const Ref<Object>& tile : heat.tiles)
            lit += tile->IsActive();
        EXPECT_EQ(lit, wanted.tiles) << wanted.heat;
        EXPECT_EQ(heat.tank->OwnMaterial().cover.a > 0, wanted.red) << wanted.heat;
    }
}
