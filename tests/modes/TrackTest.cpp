// Every car on every track, driven by bots alone: ./test races. Takes too long for each change.
#include "devtools/RaceTrial.h"
#include "modes/RaceMissionController.h"
#include "profile/Campaign.h"
#include "Rounds.h"
#include <set>

struct DISABLED_Races : WithRound, testing::WithParamInterface<std::string>
{
};

static std::vector<std::string> Tracks()
{
    std::vector<std::string> names;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.IsRace())
            names.push_back(map.levelName);
    return names;
}

TEST_P(DISABLED_Races, AreDrivenToTheEndByEveryCar)
{
    std::set<std::string> winners;
    std::set<int> places;
    for (int car = 0; car < int(Catalogue().shop_Cars.size()); ++car)
    {
        Restart();
        Player().data.currentCar = car;
        Player().cariera.gameWins[GameType::race] = 1; // no newcomer's mercy
        const int gold = Player().GetGold(), xp = Player().GetRate();
        const RaceTrial trial = RaceTrial::Drive(GetParam(), RaceTrial::Who::Autopilot);
        const auto& race = dynamic_cast<const RaceMissionController&>(*GameMissionController::Instance());
        EXPECT_EQ(Player().GetGold() - gold, race.GetGoldSum());
        EXPECT_EQ(Player().GetRate() - xp, race.GetXPSum());

        ASSERT_EQ(trial.racers.size(), 6u);
        for (const RaceTrial::Racer& racer : trial.racers)
        {
            const std::string who = Join(racer.name, ", the player in car ", car);
            EXPECT_GT(racer.place, 0) << who;
            EXPECT_LT(racer.standing, 5) << who << " was stuck";
            for (const RaceTrial::Lap& lap : racer.laps)
            {
                EXPECT_GT(lap.seconds, 0.9f * lap.atTopSpeed) << who;
                EXPECT_LT(lap.seconds, 1.6f * lap.atTopSpeed) << who;
            }
            if (racer.place == 1)
                winners.insert(racer.name);
        }
        places.insert(trial.racers[0].place);
    }
    EXPECT_GT(winners.size(), 1u) << "always the same one wins";
    EXPECT_GT(places.size(), 1u);
}
INSTANTIATE_TEST_SUITE_P(On, DISABLED_Races, testing::ValuesIn(Tracks()),
                         [](const auto& track) { return track.param; });
