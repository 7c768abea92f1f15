// Every car on every track, driven by bots alone: ./test races. Takes too long for each change.
#include "engine/physics/Body.h"
#include "modes/MapInfo.h"
#include "modes/RaceCheckpoint.h"
#include "modes/RaceMissionController.h"
#include "Rounds.h"
#include "vehicle/CarScript.h"

namespace
{
constexpr const char* Tracks[] = {"Desert_Race_03", "Desert_Race_04", "City_Race_01",
                                  "City_Race_02",   "Prom_Race_00",   "Prom_Race_02"};
constexpr int Cars = 9;

float TrackLength() // from checkpoint to checkpoint, so a little short
{
    float length = 0;
    const auto& gates = MapInfo::instance()->checkPoints;
    for (std::size_t i = 0; i < gates.size(); ++i)
        length += Distance(gates[i]->Owner().Position(), gates[(i + 1) % gates.size()]->Owner().Position());
    return length;
}
}

struct DISABLED_Races : WithRound, testing::WithParamInterface<std::tuple<const char*, int>>
{
};

TEST_P(DISABLED_Races, AreDrivenToTheEnd)
{
    const auto& [track, car] = GetParam();
    Player().data.currentCar = car;
    RaceMissionController& race = Start<RaceMissionController>(track);
    ASSERT_EQ(race.players.size(), 6u);
    const int gold = Player().GetGold();
    race.FirstTap();
    RunUntil([&] { return race.IsPlay(); }, 10);
    RaceMissionController::PlayerReciveAI();

    const float length = TrackLength();
    std::vector<float> lapBegan(6, 0), standing(6, 0), longest(6, 0);
    std::vector<int> laps(6, 0);
    const auto watch = [&]
    {
        for (std::size_t i = 0; i < 6; ++i)
        {
            const Driver& driver = *race.players[i];
            const CarScript& car = *driver.currentCar;
            const bool isStanding = !car.isDestroyed && Length(car.cachedRigidBody()->Velocity()) < 2;
            standing[i] = isStanding ? standing[i] + 1 / 60.f : 0;
            longest[i] = std::max(longest[i], standing[i]);
            if (driver.laps <= laps[i])
                continue;
            const float lap = race.gamePlayeTime() - lapBegan[i], atTopSpeed = length / car.MaxSpeed();
            EXPECT_GT(lap, 0.9f * atTopSpeed) << driver.name << ", lap " << driver.laps;
            EXPECT_LT(lap, 1.6f * atTopSpeed) << driver.name << ", lap " << driver.laps;
            lapBegan[i] = race.gamePlayeTime();
            laps[i] = driver.laps;
        }
        return race.gameState == GameMissionController::GameState::EndGame;
    };
    const float time = RunUntil(watch, 300);
    EXPECT_LT(time, 300);
    EXPECT_EQ(race.resultPlayers.size(), 6u);
    EXPECT_LT(*std::ranges::max_element(longest), 5) << "somebody was stuck";
    EXPECT_EQ(Player().GetGold() - gold, race.GetGoldSum());
    RecordProperty("place", race.GetMyFinishPosition() + 1);
}
INSTANTIATE_TEST_SUITE_P(All, DISABLED_Races, testing::Combine(testing::ValuesIn(Tracks), testing::Range(0, Cars)),
                         [](const auto& info)
                         { return Join(std::get<0>(info.param), "_car", std::get<1>(info.param)); });
