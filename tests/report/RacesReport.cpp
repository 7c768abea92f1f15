#include "Career.h"
#include "devtools/RaceTrial.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"
#include "Report.h"
#include <cstdio>
#include <sys/wait.h>
#include <unistd.h>

namespace
{
constexpr int PlayersOfAKind = 12;

struct Player // drives with the car and the upgrades that such a career brings
{
    const char* name;
    RaceTrial::Who who;
    int rounds; // that he has played
    int skill;  // rounds that he drives like
};
constexpr Player Players[] = {
    {"first race", RaceTrial::Who::Newcomer, 0, 0}, {"sixth race", RaceTrial::Who::Newcomer, 5, 0},
    {"learning", RaceTrial::Who::Learned, 20, 20},  {"at home", RaceTrial::Who::Learned, 60, 60},
    {"good", RaceTrial::Who::Learned, 200, 200},    {"the best", RaceTrial::Who::Learned, 300, 2000}};

struct Row
{
    const Player& player;
    std::string map, level;
    bool isChallenge = false;
    double races = 0, won = 0, amongThree = 0, leadChanges = 0, alone = 0, knockOuts = 0, deaths = 0, rammed = 0,
           lap = 0;

    void Add(const RaceTrial& trial)
    {
        const RaceTrial::Racer& racer = trial.racers[0];
        ++races;
        won += racer.place == 1;
        amongThree += racer.place <= 3;
        leadChanges += trial.leadChanges;
        alone += double(trial.alone);
        knockOuts += racer.knockOuts;
        deaths += racer.deaths;
        for (const RaceTrial::Racer& one : trial.racers)
            rammed += one.rammed;
        lap += double(trial.time) / double(racer.laps.size());
    }
    void Print() const
    {
        std::printf("%-11s%-16s%5.0f%%%9.0f%%%9.1f%9.0f%%%8.1f%8.1f%8.1f%8.1f\n", player.name, map.c_str(),
                    100 * won / races, 100 * amongThree / races, leadChanges / races, 100 * (1 - alone / races),
                    knockOuts / races, deaths / races, rammed / races, lap / races);
    }
};

void Drive(const Player& player)
{
    std::vector<Row> rows;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.IsRace())
            rows.push_back({player, map.levelName, map.levelName});
    rows.push_back({player, "a challenge", "Desert_Race_04", true});
    {
        const Silence silence;
        for (int seed = 1; seed <= PlayersOfAKind; ++seed)
            for (Row& row : rows)
            {
                Career career(6, seed);
                career.PlayUntil(player.rounds);
                const QuickRaceMap& map = *MapsHolderData::instance().Find(row.level);
                if (PlayerScript::playerScript().IsQuickRaceOpened(map.nameDecorative))
                    row.Add(RaceTrial::Drive(row.level, player.who, row.isChallenge, player.skill));
            }
    }
    for (const Row& row : rows)
        if (row.races > 0)
            row.Print();
}
}

// A process for each kind of player; their tables come one after the other.
REPORT(races, "how close races are on the maps that are open by then, for newcomers and for who has learned to drive")
{
    std::printf("player     map               won  top three  leads  company  kills  deaths   rams   lap s\n");
    std::fflush(stdout);
    std::vector<std::pair<pid_t, std::FILE*>> running;
    for (const Player& player : Players)
    {
        std::FILE* table = std::tmpfile();
        const pid_t process = fork();
        if (process == 0)
        {
            dup2(fileno(table), STDOUT_FILENO);
            Drive(player);
            std::fflush(stdout);
            _exit(0);
        }
        running.emplace_back(process, table);
    }
    for (const auto& [process, table] : running)
    {
        waitpid(process, nullptr, 0);
        std::rewind(table);
        for (int letter = std::fgetc(table); letter != EOF; letter = std::fgetc(table))
            std::putchar(letter);
        std::fclose(table);
    }
}
