#include "modes/MapInfo.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "modes/RaceCheckpoint.h"
#include "modes/RespawnPoint.h"
#include <gtest/gtest.h>

struct MapInfoTest : testing::Test
{
    void TearDown() override { World::Reset(); }
};

// The points follow the map in the file. They must be found anyway, and be sorted by `pos`.
TEST_F(MapInfoTest, RespawnPointsAreSortedWithoutThoseOfTreasures)
{
    OverrideData("scenes/Start.txt", R"(
/Map MapInfo checkPoints=[Gate]
/Gate RaceCheckpoint racePosition=0
/Third RespawnPoint pos=2
/First RespawnPoint pos=0
/Treasure RespawnPoint pos=0 respaunTreasure=true
/Second RespawnPoint pos=1
/AlsoSecond RespawnPoint pos=1
)");
    World::Load("Start");
    World::RunFrame(0.02f);
    World::RunFrame(0.02f);
    MapInfo* map = MapInfo::instance();
    ASSERT_TRUE(map);
    std::string names;
    for (const Ref<Object>& place : map->respawns)
        names += place->Name() + " ";
    EXPECT_EQ(names, "First Second AlsoSecond Third ");
    EXPECT_EQ(map->GetCheckpointIndex(World::FindOne<RaceCheckpoint>()), 0);
}

TEST_F(MapInfoTest, FirstMapInfoStaysAndFurtherOnesAreDestroyed)
{
    MapInfo& own = NewObject("Own").Add<MapInfo>();
    NewObject("FromTheRound").Add<MapInfo>();
    World::RunFrame(0.02f);
    EXPECT_EQ(MapInfo::instance(), &own);
    EXPECT_FALSE(World::Find("FromTheRound"));
    own.Owner().Destroy();
    EXPECT_FALSE(MapInfo::instance());
}

TEST_F(MapInfoTest, EffectsAreVisibleNearTheCameraAtAnyHeight)
{
    MapInfo& map = NewObject("Map").Add<MapInfo>();
    EXPECT_TRUE(map.IsOnScreen({31, 500, 0}));
    EXPECT_FALSE(map.IsOnScreen({0, 0, 32}));
}
