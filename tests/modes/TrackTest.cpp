// Bots drive every car on every track: ./test races. Takes too long to run for each change.
#include "../trials/RaceTrial.h"
#include "ai/Graph.h"
#include "combat/DamagerRootNode.h"
#include "devtools/TestDrivers.h"
#include "engine/physics/Body.h"
#include "modes/RaceMissionController.h"
#include "profile/Campaign.h"
#include "Rounds.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"
#include <set>

struct DISABLED_Races : WithRound, testing::WithParamInterface<std::string>
{
};

static std::vector<std::string> Tracks()
{
    std::vector<std::string> names;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.IsRace() && map.postFix.empty())
            names.push_back(map.levelName);
    return names;
}

TEST_P(DISABLED_Races, AreFinishedByEveryCar)
{
    std::set<std::string> winners;
    std::set<int> places;
    for (int car = 0; car < int(Catalogue().shop_Cars.size()); ++car)
    {
        Restart();
        Player().data.currentCar = car;
        Player().cariera.gameWins[GameType::race] = 1; // disables the protection for new players
        const int gold = Player().GetGold(), xp = Player().GetRate();
        const RaceTrial trial = RaceTrial::Drive(GetParam(), RaceTrial::Who::Autopilot);
        const auto& race = dynamic_cast<const RaceMissionController&>(*GameMissionController::Instance());
        EXPECT_EQ(Player().GetGold() - gold, race.pay.GoldSum());
        EXPECT_EQ(Player().GetRate() - xp, race.pay.XPSum());

        ASSERT_EQ(trial.racers.size(), 6u);
        for (const RaceTrial::Racer& racer : trial.racers)
        {
            const std::string who = Join(racer.name, ", the player in car ", car);
            EXPECT_GT(racer.place, 0) << who;
            EXPECT_LT(racer.standing, 5) << who << " was stuck";
            for (const RaceTrial::Lap& lap : racer.laps)
            {
                EXPECT_GT(lap.seconds, 0.9f * lap.atTopSpeed) << who;
                EXPECT_LT(lap.seconds, 1.7f * lap.atTopSpeed) << who;
            }
            if (racer.place == 1)
                winners.insert(racer.name);
        }
        places.insert(trial.racers[0].place);
    }
    EXPECT_GT(winners.size(), 1u) << "the same racer always wins";
    EXPECT_GT(places.size(), 1u);
}

// Bots must get away from such a car, and hitting walls must cost more time than steering.
TEST_P(DISABLED_Races, AreNotLedByCarsThatNeverSteer)
{
    int led = 0;
    for (int seed = 1; seed <= 100; ++seed)
    {
        Restart();
        Dice::Seed(std::uint64_t(seed));
        led += RaceTrial::PlaceAfter(15, GetParam(), RaceTrial::Who::OnlyGas) == 1;
    }
    EXPECT_LE(led, 2) << "now and then all opponents may be destroyed";
}

// New players have automatic gas, and only find the brake later.
TEST_P(DISABLED_Races, CanBeDrivenBySteeringAlone)
{
    int held = 0; // races in which the car was stuck for more than 3 s
    for (int seed = 1; seed <= 8; ++seed)
    {
        Restart();
        Dice::Seed(std::uint64_t(seed));
        held += RaceTrial::Drive(GetParam(), RaceTrial::Who::OnlySteers).racers[0].standing > 3;
    }
    EXPECT_LE(held, 1) << "of 8 races";
}

// Even players who see little of the track and react late must have opponents to race against.
TEST_P(DISABLED_Races, KeepOpponentsNearSlowPlayers)
{
    constexpr int races = 24;
    float alone = 0;
    for (int seed = 1; seed <= races; ++seed)
    {
        Restart();
        Dice::Seed(std::uint64_t(seed));
        alone += RaceTrial::Drive(GetParam(), RaceTrial::Who::Lost).alone / races;
    }
    EXPECT_LT(alone, 0.4f);
}

// Cars that drive along a wall must slide past arches and corners.
TEST_P(DISABLED_Races, HaveNoSpotsWhereCarsGetStuck)
{
    constexpr float lean = 14, still = 1.5f; // degrees toward the wall; m/s
    for (const float side : {-1.f, 1.f})
    {
        Restart();
        auto& race = Start<RaceMissionController>(GetParam());
        race.PreFirstTap();
        RunUntil([&] { return race.IsPlay(); }, 20);
        CarScript& car = *race.MyCar();
        PlayerInputReciver::instance->SetOn(false);
        car.GetRootNode()->SetMaxHP(1e7f);
        for (const auto& driver : race.players)
            if (!(driver->currentCar == &car))
                driver->currentCar->Owner().SetActive(false);
        const TestRoad road(*World::FindOne<Graph>());
        float stands = 0, longest = 0;
        RunUntil(
            [&]
            {
                const Vector3 at = car.Owner().Position();
                const Vector3 along = road.Ahead(at, 8, /*fastLine=*/false) - road.Ahead(at, 0, /*fastLine=*/false);
                car.SetTargetAngle(Heading(along) + side * lean);
                car.SetAcceleration(true, false);
                stands = Length(car.cachedRigidBody()->Velocity()) < still ? stands + 1 / 60.f : 0;
                longest = std::max(longest, stands);
                return stands > 5;
            },
            110);
        EXPECT_LT(longest, 2) << "at " << car.Owner().Position().x << ' ' << car.Owner().Position().z;
    }
}
INSTANTIATE_TEST_SUITE_P(On, DISABLED_Races, testing::ValuesIn(Tracks()),
                         [](const auto& track) { return track.param; });
