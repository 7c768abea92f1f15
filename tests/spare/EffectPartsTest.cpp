#include "spare/EffectParts.h"
#include "engine/core/World.h"
#include "engine/drawing/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "rendering/SelfDestroy.h"
#include <gtest/gtest.h>

struct EffectParts : testing::Test
{
    void SetUp() override
    {
        World::Reset();
        Physics::NewWorld();
    }
    void TearDown() override { World::Reset(); }
    static void Run(float seconds)
    {
        for (float time = 0; time < seconds; time += 0.02f)
            World::RunFrame(0.02f);
    }
};

TEST_F(EffectParts, WaterTowersSmokeForTenSeconds)
{
    Object &blast = NewObject("blast"), &smoke = NewObject("smoke"), &top = NewObject("top");
    top.SetPosition({3, 9, 1});
    WaterTowerExplosion& tower = NewObject("tower").Add<WaterTowerExplosion>();
    tower.explosionPrefab = blast, tower.smokeParticles = smoke;
    tower.center = tower.smokeCenter = top;
    const auto count = [&](std::string_view name)
    {
        return std::ranges::count_if(World::FindAll<SelfDestroy>(),
                                     [&](const SelfDestroy* one) { return one->Owner().Name() == name; });
    };
    tower.Explos();
    tower.StartParicles();
    EXPECT_EQ(count("smoke"), 1);
    Run(9.8f);
    EXPECT_EQ(count("smoke"), 1);
    Run(0.5f);
    EXPECT_EQ(count("smoke"), 0);
}

TEST_F(EffectParts, ParticlesAreEnabledByIndex)
{
    Object &first = NewObject("first"), &second = NewObject("second");
    EnableThisParticles& parts = NewObject("parts").Add<EnableThisParticles>();
    parts.targets = {first, {}, second};
    parts.DisableAll();
    EXPECT_FALSE(first.IsActive() || second.IsActive());
    parts.EnableObject(2);
    EXPECT_TRUE(second.IsActive());
    const int errors = LoggedErrors();
    parts.EnableObject(-1);
    parts.EnableObject(3);
    EXPECT_EQ(LoggedErrors(), errors + 2);
}

TEST_F(EffectParts, SortingLayersAreAppliedToParticles)
{
    Object& thing = NewObject("thing");
    const Particles& sparks = thing.Add<Particles>();
    thing.Add<SetSortingLayer>().layer = SortingLayers::shadow;
    Run(0.1f);
    EXPECT_EQ(sparks.sortingOrder, 4);
    EXPECT_FALSE(thing.Get<SetSortingLayer>());
}
