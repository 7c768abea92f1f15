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
} Players[] = {{"one more bot", HuntTrial::Who::Autopilot, 3},
               {"nobody", HuntTrial::Who::Nobody, 3},
               {"newcomer", HuntTrial::Who::Newcomer, 3},
               {"practised", HuntTrial::Who::Practised, 20}};
}

REPORT(hunts, "deliveries, carriers and standstills of the treasure hunt, with all kinds of players")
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

    std::printf("ground          player        brought  fewest  most  carriers  his   won  top three  place  stood  "
                "overtime  knock-outs  deaths\n");
    for (int kind = 0; kind < int(std::size(Grounds)) * Kinds; ++kind)
    {
        double brought = 0, carriers = 0, his = 0, won = 0, three = 0, place = 0, over = 0, kills = 0, deaths = 0;
        float stood = 0;
        int fewest = 1000, most = 0;
        for (int i = 0; i < Hunts; ++i)
        {
            const HuntTrial& trial = trials[kind * Hunts + i];
            brought += trial.deliveries, carriers += trial.carriers, his += trial.his, won += trial.place == 1;
            three += trial.place <= 3, place += trial.place, over += double(trial.lastChance);
            kills += trial.knockOuts, deaths += trial.deaths;
            stood = std::max(stood, trial.standing);
            fewest = std::min(fewest, trial.deliveries), most = std::max(most, trial.deliveries);
        }
        std::printf("%-16s%-13s%8.1f%8d%6d%10.1f%5.1f%5.0f%%%10.0f%%%7.1f%7.1f%10.1f%12.1f%8.1f\n",
                    Grounds[kind / Kinds], Players[kind % Kinds].name, brought / Hunts, fewest, most,
                    carriers / std::max(1., brought), his / Hunts, 100 * won / Hunts, 100 * three / Hunts,
                    place / Hunts, double(stood), over / Hunts, kills / Hunts, deaths / Hunts);
    }
}
