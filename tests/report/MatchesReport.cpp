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
} Players[] = {{"bot", MatchTrial::Who::Autopilot, 20},
               {"nobody", MatchTrial::Who::Nobody, 20},
               {"newcomer", MatchTrial::Who::Newcomer, 6},
               {"practised", MatchTrial::Who::Practised, 20}};

struct Result
{
    MatchTrial trial; // without the vector of scorers, because heap memory isn't shared between processes
    char scorers[160];
};
}

REPORT(matches, "goals, possession and standstills in football and hockey, by who drives the player's car")
{
    constexpr int Kinds = int(std::size(Players)), Rounds = Matches * int(std::size(Grounds)) * Kinds;
    auto* const results = NewShared<char[sizeof(Result)]>(Rounds);
    OnAllCores(Rounds,
               [&](int one)
               {
                   const auto& player = Players[one / Matches % Kinds];
                   Career career(6, 1 + one % Matches);
                   career.PlayUntil(player.rounds);
                   // Disables the protection for players without a win.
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
            std::printf("\n%s, driver of the player's car: %s\n goals turnovers ball still  car still  untouched crowd "
                        "kills  time  scorers\n",
                        Grounds[ground], Players[kind].name);
            double goals = 0, own = 0, players = 0, won = 0, both = 0, turnovers = 0, crowd = 0, share = 0;
            float ball = 0, car = 0;
            for (int i = 0; i < Matches; ++i)
            {
                const auto& result = reinterpret_cast<const Result&>(results[(ground * Kinds + kind) * Matches + i]);
                const MatchTrial& trial = result.trial;
                std::printf("%3d:%-2d %9d %10.1f %10.1f %10.1f %4.0f%% %5d %5.0f  %s\n", trial.goals[0], trial.goals[1],
                            trial.possessions, double(trial.ballStood), double(trial.carStood), double(trial.untouched),
                            100 * double(trial.crowded), trial.knockOuts, double(trial.time), result.scorers);
                goals += trial.goals[0] + trial.goals[1], own += trial.ownGoals;
                players += trial.playersGoals;
                won += trial.goals[0] > trial.goals[1], both += trial.goals[0] > 0 && trial.goals[1] > 0;
                turnovers += trial.possessions, crowd += double(trial.crowded), share += double(trial.playersShare);
                ball = std::max(ball, trial.ballStood), car = std::max(car, trial.carStood);
            }
            std::printf("Average: %.1f goals, including %.1f own goals and %.1f by the player; %.0f turnovers; %.0f%% "
                        "crowded; %.0f%% of touches by the player.\n"
                        "Won %.0f%%, both teams scored in %.0f%%. Longest standstill: ball %.1f s, car %.1f s.\n",
                        goals / Matches, own / Matches, players / Matches, turnovers / Matches, 100 * crowd / Matches,
                        100 * share / Matches, 100 * won / Matches, 100 * both / Matches, double(ball), double(car));
        }
    std::printf(
        "\nball still, car still, untouched: the longest time in the match, in seconds. untouched: without a car at "
        "the ball.\ncrowd: share of the time with more than three cars near the ball. Scorers with a + carried the "
        "ball into the goal.\n");
}
