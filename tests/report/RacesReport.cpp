#include "../trials/RaceTrial.h"
#include "Career.h"
#include "Cores.h"
#include "engine/core/World.h"
#include "modes/GameMissionController.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"
#include "Report.h"
#include "round/DriverPower.h"
#include <cstdio>

namespace
{
constexpr int PlayersOfAKind = 40;

struct Player
{
    const char* name;
    RaceTrial::Who who;
    int rounds;      // rounds played before, which determine the car and its upgrades
    int skill;       // driving experience in rounds, for RaceTrial::Who::Learned
    int defeats = 0; // races that the player has just finished in fourth place

    void Become(Career& career) const
    {
        career.PlayUntil(rounds);
        for (int defeat = 0; defeat < defeats; ++defeat)
            PlayerScript::playerScript().cariera.CountRace(3, DriverPower::RelativePower(*Driver::CreateDriver(false)));
    }
};
constexpr Player Players[] = {
    {"struggling", RaceTrial::Who::Lost, 0, 0},     {"after defeats", RaceTrial::Who::Lost, 0, 0, 4},
    {"first race", RaceTrial::Who::Newcomer, 0, 0}, {"sixth race", RaceTrial::Who::Newcomer, 5, 0},
    {"beginner", RaceTrial::Who::Learned, 5, 5},    {"learning", RaceTrial::Who::Learned, 20, 20},
    {"practised", RaceTrial::Who::Learned, 60, 60}, {"good", RaceTrial::Who::Learned, 200, 200},
    {"expert", RaceTrial::Who::Learned, 300, 2000}};

struct Sums
{
    double races, won, amongThree, leadChanges, alone, seen, unseen, knockOuts, deaths, rammed, lap;

    void Add(const RaceTrial& trial)
    {
        const RaceTrial::Racer& racer = trial.racers[0];
        ++races;
        won += racer.place == 1;
        amongThree += racer.place <= 3;
        leadChanges += trial.leadChanges;
        alone += double(trial.alone);
        seen += double(trial.seen);
        unseen += double(trial.unseen);
        knockOuts += racer.knockOuts;
        deaths += racer.deaths;
        for (const RaceTrial::Racer& one : trial.racers)
            rammed += one.rammed;
        lap += double(trial.time) / double(racer.laps.size());
    }
    void operator+=(const Sums& other)
    {
        for (double Sums::* sum :
             {&Sums::races, &Sums::won, &Sums::amongThree, &Sums::leadChanges, &Sums::alone, &Sums::seen, &Sums::unseen,
              &Sums::knockOuts, &Sums::deaths, &Sums::rammed, &Sums::lap})
            this->*sum += other.*sum;
    }
    void Print(const char* player, const std::string& map) const
    {
        std::printf("%-14s%-16s%5.0f%%%9.0f%%%14.1f%6.0f%%%8.0f%%%8.0f%8.1f%8.1f%8.1f%8.1f\n", player, map.c_str(),
                    100 * won / races, 100 * amongThree / races, leadChanges / races, 100 * (1 - alone / races),
                    100 * seen / races, unseen / races, knockOuts / races, deaths / races, rammed / races, lap / races);
    }
};

struct Map
{
    std::string name, level;
    bool isChallenge = false;
};

std::vector<Map> Maps()
{
    std::vector<Map> maps;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.IsRace() && map.postFix.empty())
            maps.push_back({map.levelName, map.levelName});
    maps.push_back({"a challenge", "Desert_Race_04", true});
    return maps;
}

void Drive(const Player& player, int seed, const std::vector<Map>& maps, Sums* sums) // adds to one element for each map
{
    constexpr int Careers = 6; // attempts until a career has unlocked the map
    for (const Map& map : maps)
    {
        const std::string& name = MapsHolderData::instance().Find(map.level)->nameDecorative;
        for (int i = 0; i < Careers && sums->races == 0; ++i)
        {
            Career career(6, seed + i * PlayersOfAKind);
            player.Become(career);
            if (PlayerScript::playerScript().IsQuickRaceOpened(name))
                sums->Add(RaceTrial::Drive(map.level, player.who, map.isChallenge, player.skill));
        }
        ++sums;
    }
}
}

static constexpr const char* Legend =
    "\nnear, visible: share of the time with another car within 50 m, and with one on "
    "the player's screen.\n";

REPORT(races, "results and closeness of races on each unlocked map, for newcomers to experts")
{
    const std::vector<Map> maps = Maps();
    constexpr int players = int(std::size(Players)) * PlayersOfAKind;
    Sums* const sums = NewShared<Sums>(players * maps.size()); // by player, then by map
    const auto drive = [&](int one)                            // longest careers first
    {
        Drive(Players[std::size(Players) - 1 - std::size_t(one / PlayersOfAKind)], 1 + one % PlayersOfAKind, maps,
              sums + std::size_t(one) * maps.size());
    };
    OnAllCores(players, drive);

    std::printf(
        "player        map               won top three  lead changes   near  visible  hidden   kills  deaths  rammed"
        "     lap\n");
    for (std::size_t kind = 0; kind < std::size(Players); ++kind)
        for (std::size_t map = 0; map < maps.size(); ++map)
        {
            Sums all{};
            for (std::size_t one = 0; one < PlayersOfAKind; ++one)
                all += sums[((std::size(Players) - 1 - kind) * PlayersOfAKind + one) * maps.size() + map];
            if (all.races > PlayersOfAKind / 2.) // otherwise at most half of the players have unlocked it by then
                all.Print(Players[kind].name, maps[map].name);
        }
    std::printf("%shidden: longest time without a visible car, in seconds. kills, deaths: the player's.\n"
                "rammed: cars that were destroyed by ramming, of all players. lap: average time in seconds.\n",
                Legend);
}

REPORT(years, "share of races and challenges won after 20 to 2,500 rounds, by an average and a good driver")
{
    constexpr int ages[] = {2500, 1500, 700, 300, 100, 20}; // rounds played
    constexpr std::pair<const char*, int> drivers[] = {{"average", 40}, {"good", 200}};
    const std::vector<Map> maps = Maps();
    constexpr int LivesOfAnAge = 12; // the longest careers have 2,500 rounds
    constexpr std::size_t lives = std::size(ages) * LivesOfAnAge, kinds = std::size(drivers);
    Sums* const sums = NewShared<Sums>(lives * kinds * 2); // races, then challenges
    const auto live = [&](int life)
    {
        Career career(6, 1 + life % LivesOfAnAge);
        career.PlayUntil(ages[life / LivesOfAnAge]);
        PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
        const auto trophies = cariera.GetTrophySet();
        for (std::size_t driver = 0; driver < kinds; ++driver)
        {
            cariera.raceForm = 0;
            for (const bool isCounted : {false, true}) // the first pass only lets the bots adapt to the driver
                for (const Map& map : maps)
                {
                    if (!PlayerScript::playerScript().IsQuickRaceOpened(
                            MapsHolderData::instance().Find(map.level)->nameDecorative))
                        continue;
                    // A single challenge per career would be too few.
                    const int rounds = map.isChallenge ? 4 * isCounted : 1;
                    for (int round = 0; round < rounds; ++round)
                    {
                        cariera.SetTrophys(trophies); // keeps the player in the same league
                        const RaceTrial trial = RaceTrial::Drive(map.level, RaceTrial::Who::Learned, map.isChallenge,
                                                                 drivers[driver].second);
                        if (isCounted)
                            sums[(std::size_t(life) * kinds + driver) * 2 + map.isChallenge].Add(trial);
                        RaceTrial::Leave();
                    }
                }
        }
    };
    OnAllCores(int(lives), live);
    std::printf("rounds  driver    won  top three     near  visible  challenges won\n");
    for (std::size_t age = std::size(ages); age-- > 0;)
        for (std::size_t driver = 0; driver < kinds; ++driver)
        {
            Sums races{}, challenges{};
            for (std::size_t player = 0; player < LivesOfAnAge; ++player)
            {
                const Sums* const life = sums + ((age * LivesOfAnAge + player) * kinds + driver) * 2;
                races += life[0], challenges += life[1];
            }
            std::printf("%6d  %-8s%4.0f%%%10.0f%%%8.0f%%%8.0f%%%15.0f%%\n", ages[age], drivers[driver].first,
                        100 * races.won / races.races, 100 * races.amongThree / races.races,
                        100 * (1 - races.alone / races.races), 100 * races.seen / races.races,
                        100 * challenges.won / challenges.races);
        }
    std::fputs(Legend, stdout);
}

REPORT(mistakes, "time until another car is visible again after the player has stopped for 5 seconds")
{
    constexpr int races = 24;
    constexpr float standing = 5, patience = 35; // seconds
    const auto maps = Maps();
    std::vector<std::pair<const Player*, const Map*>> rows;
    for (const Player& player : Players)
        for (const Map& map : maps)
            if (!map.isChallenge)
                rows.emplace_back(&player, &map);
    float* const alone = NewShared<float>(rows.size() * races);
    OnAllCores(int(rows.size()) * races,
               [&](int one)
               {
                   const auto& [player, map] = rows[std::size_t(one / races)];
                   Career career(6, 1 + one % races);
                   player->Become(career);
                   alone[one] = PlayerScript::playerScript().IsQuickRaceOpened(
                                    MapsHolderData::instance().Find(map->level)->nameDecorative)
                                    ? RaceTrial::AloneAfterMistake(standing, map->level, player->who, player->skill)
                                    : -1;
               });
    std::printf("player        map             races    median time over %.0f s\n", double(patience));
    for (std::size_t row = 0; row < rows.size(); ++row)
    {
        std::vector<float> all;
        std::copy_if(alone + row * races, alone + (row + 1) * races, std::back_inserter(all),
                     [](float seconds) { return seconds >= 0; });
        if (all.size() < races / 3)
            continue;
        std::ranges::sort(all);
        std::printf("%-14s%-16s%5zu%13.0f s%9.0f%%\n", rows[row].first->name, rows[row].second->name.c_str(),
                    all.size(), double(all[all.size() / 2]),
                    100. * double(std::ranges::count_if(all, [&](float one) { return one > patience; })) /
                        double(all.size()));
    }
}
