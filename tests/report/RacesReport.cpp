#include "Career.h"
#include "devtools/RaceTrial.h"
#include "engine/core/World.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"
#include "Report.h"
#include <cstdio>

namespace
{
constexpr int PlayersOfAKind = 6;

struct Row
{
    std::string map, level;
    bool isChallenge = false;
    int rounds = 0;
    std::string places;
    double races = 0, amongThree = 0, knockOuts = 0, deaths = 0, lap = 0, company = 0, last = 0;

    void Add(const RaceTrial& trial)
    {
        const RaceTrial::Racer& player = trial.racers[0];
        places += Join(player.place);
        ++races;
        amongThree += player.place <= 3;
        knockOuts += player.knockOuts;
        deaths += player.deaths;
        lap += trial.time / double(player.laps.size());
        float furthest = 0;
        for (const RaceTrial::Racer& racer : trial.racers)
            furthest = std::max(furthest, racer.behind);
        last += furthest;
        company += trial.company;
    }
    void Print() const
    {
        std::printf("%6d  %-16s%-9s%6.0f%%%9.1f%8.1f%8.1f%9.1f%9.0f\n", rounds, map.c_str(), places.c_str(),
                    100 * amongThree / races, lap / races, knockOuts / races, deaths / races, company / races,
                    last / races);
    }
};

std::vector<Row> PlayAfter(int rounds)
{
    std::vector<Row> rows;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.IsRace())
            rows.push_back({map.levelName, map.levelName, false, rounds});
    rows.push_back({"a challenge", "Desert_Race_04", true, rounds});
    for (int seed = 1; seed <= PlayersOfAKind; ++seed)
        for (Row& row : rows)
        {
            Career career(6, seed);
            career.PlayUntil(rounds);
            const QuickRaceMap& map = *MapsHolderData::instance().Find(row.level);
            if (PlayerScript::playerScript().IsQuickRaceOpened(map.nameDecorative))
                row.Add(RaceTrial::Drive(row.level, RaceTrial::Who::Newcomer, row.isChallenge));
        }
    std::erase_if(rows, [](const Row& row) { return row.races == 0; });
    return rows;
}
}

REPORT(races, "where a newcomer comes in, by how long he has played")
{
    std::vector<Row> all;
    {
        const Silence silence;
        for (const int rounds : {0, 10, 40, 100, 300})
            for (Row& row : PlayAfter(rounds))
                all.push_back(std::move(row));
    }
    std::printf("rounds  map             places   top three  lap s   kills  deaths  company  last, m\n");
    for (const Row& row : all)
        row.Print();
}
