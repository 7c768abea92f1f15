#include "../trials/MatchTrial.h"
#include "Career.h"
#include "Cores.h"
#include "profile/PlayerScript.h"
#include "Report.h"
#include <cstdio>
#include <cstring>

namespace
{
constexpr int Matches = 20;
constexpr const char* Grounds[] = {"Football_00", "Football_01_Hockey"};
constexpr struct
{
    const char* name;
    MatchTrial::Who who;
    int rounds; // rounds played before, which determine the car
} Players[] = {{"one more bot", MatchTrial::Who::Autopilot, 20},
               {"nobody", MatchTrial::Who::Nobody, 20},
               {"newcomer", MatchTrial::Who::Newcomer, 6},
               {"practised", MatchTrial::Who::Practised, 20}};

struct Result
{
    MatchTrial trial; // scorers is moved to the array below
    char scorers[160];
};
}

REPORT(matches, "goals, chances and standstills of football and hockey, with all kinds of players")
{
    constexpr int Kinds = int(std::size(Players)), Rounds = Matches * int(std::size(Grounds)) * Kinds;
    auto* const results = NewShared<char[sizeof(Result)]>(Rounds);
    OnAllCores(Rounds,
               [&](int one)
               {
                   const auto& player = Players[one / Matches % Kinds];
                   Career career(6, 1 + one % Matches);
                   career.PlayUntil(player.rounds);
                   // Disables the bonus for players without a win.
                   PlayerScript::playerScript().cariera.gameWins[GameType::trashball] = 1;
                   MatchTrial trial = MatchTrial::Play(Grounds[one / Matches / Kinds], player.who);
                   std::string scorers;
                   for (const std::string& scorer : trial.scorers)
                       scorers += (scorers.empty() ? "" : ", ") + scorer;
                   trial.scorers.clear();
                   auto& result = reinterpret_cast<Result&>(results[one]);
                   std::memcpy(static_cast<void*>(&result.trial), &trial, sizeof trial);
                   std::snprintf(result.scorers, sizeof result.scorers, "%s", scorers.c_str());
               });

    for (int ground = 0; ground < int(std::size(Grounds)); ++ground)
        for (int kind = 0; kind < Kinds; ++kind)
        {
            std::printf("\n%s, %s at the player's wheel\n goals  changes  ball stood  car stood  untouched  heap  out  "
                        "time  scorers\n",
                        Grounds[ground], Players[kind].name);
            double goals = 0, own = 0, his = 0, won = 0, both = 0, changes = 0, heap = 0, share = 0;
            float ball = 0, car = 0;
            for (int i = 0; i < Matches; ++i)
            {
                const auto& result = reinterpret_cast<const Result&>(results[(ground * Kinds + kind) * Matches + i]);
                const MatchTrial& trial = result.trial;
                std::printf("%3d:%-2d %8d %10.1f %10.1f %10.1f %4.0f%% %4d %5.0f  %s\n", trial.goals[0], trial.goals[1],
                            trial.possessions, double(trial.ballStood), double(trial.carStood), double(trial.untouched),
                            100 * double(trial.heap), trial.knockOuts, double(trial.time), result.scorers);
                goals += trial.goals[0] + trial.goals[1], own += trial.ownGoals, his += trial.playersGoals;
                won += trial.goals[0] > trial.goals[1], both += trial.goals[0] > 0 && trial.goals[1] > 0;
                changes += trial.possessions, heap += double(trial.heap), share += double(trial.hisShare);
                ball = std::max(ball, trial.ballStood), car = std::max(car, trial.carStood);
            }
            std::printf("%.1f goals a match, %.1f own, %.1f his; won %.0f%%, both scored in %.0f%%; %.0f changes, "
                        "%.0f%% heap, his touches %.0f%%; ball stood %.1f s, a car %.1f s\n",
                        goals / Matches, own / Matches, his / Matches, 100 * won / Matches, 100 * both / Matches,
                        changes / Matches, 100 * heap / Matches, 100 * share / Matches, double(ball), double(car));
        }
}
