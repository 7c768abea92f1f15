#include "../trials/HuntTrial.h"
#include "Career.h"
#include "Cores.h"
#include "Report.h"
#include <algorithm>
#include <cstdio>

namespace
{
constexpr int Hunts = 20;
constexpr const char* Grounds[] = {"Desert_Hunt_00", "Works_Hunt_00"};
constexpr struct
{
    const char* name;
    HuntTrial::Who who;
    int rounds; // rounds played before, which determine the car
} Players[] = {{"bot", HuntTrial::Who::Autopilot, 3},
               {"nobody", HuntTrial::Who::Nobody, 3},
               {"newcomer", HuntTrial::Who::Newcomer, 3},
               {"practised", HuntTrial::Who::Practised, 20}};
}

REPORT(hunts, "deliveries, standstills and results in treasure hunt, by who drives the player's car")
{
    constexpr int Kinds = int(std::size(Players)), Rounds = Hunts * int(std::size(Grounds)) * Kinds;
    HuntTrial* const trials = NewShared<HuntTrial>(Rounds);
    OnAllCores(Rounds,
               [&](int one)
               {
                   const auto& player = Players[one / Hunts % Kinds];
                   Career career(6, 1 + one % Hunts);
                   career.PlayUntil(player.rounds);
                   trials[one] = HuntTrial::Play(Grounds[one / Hunts / Kinds], player.who);
               });

    std::printf("map             driver         deliveries  fewest  most  carriers  player's   won  top three  place  "
                "standstill  overtime  knock-outs  deaths\n");
    for (int kind = 0; kind < int(std::size(Grounds)) * Kinds; ++kind)
    {
        double deliveries = 0, carriers = 0, players = 0, won = 0, three = 0, place = 0, overtime = 0, kills = 0,
               deaths = 0;
        float standing = 0;
        int fewest = 1000, most = 0;
        for (int i = 0; i < Hunts; ++i)
        {
            const HuntTrial& trial = trials[kind * Hunts + i];
            deliveries += trial.deliveries, carriers += trial.carriers, players += trial.playersDeliveries;
            won += trial.place == 1, three += trial.place <= 3, place += trial.place;
            overtime += double(trial.overtime);
            kills += trial.knockOuts, deaths += trial.deaths;
            standing = std::max(standing, trial.standing);
            fewest = std::min(fewest, trial.deliveries), most = std::max(most, trial.deliveries);
        }
        std::printf("%-16s%-13s%12.1f%8d%6d%10.1f%10.1f%5.0f%%%10.0f%%%7.1f%12.1f%10.1f%12.1f%8.1f\n",
                    Grounds[kind / Kinds], Players[kind % Kinds].name, deliveries / Hunts, fewest, most,
                    carriers / std::max(1., deliveries), players / Hunts, 100 * won / Hunts, 100 * three / Hunts,
                    place / Hunts, double(standing), overtime / Hunts, kills / Hunts, deaths / Hunts);
    }
    std::printf(
        "\nAverages of %d rounds. carriers: cars that carried the treasure, per delivery. player's: deliveries by "
        "the player.\nstandstill: the longest of any car, in seconds. overtime: in seconds.\n",
        Hunts);
}
