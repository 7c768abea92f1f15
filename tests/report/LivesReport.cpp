#include "../trials/RaceTrial.h"
#include "Career.h"
#include "Cores.h"
#include "modes/GameMissionController.h"
#include "modes/PreloaderMapSet.h"
#include "profile/PlayerScript.h"
#include "Report.h"
#include <atomic>
#include <cstdio>

namespace
{
constexpr int Rounds = 100, Quarters = 4, LivesOfAKind = 8;

struct Kind
{
    const char* driver;
    RaceTrial::Who who;
    int skill; // for RaceTrial::Who::Learned: driving experience at the beginning, in rounds
};
constexpr Kind Kinds[] = {
    {"weak", RaceTrial::Who::Lost, 0}, {"average", RaceTrial::Who::Learned, 5}, {"good", RaceTrial::Who::Learned, 200}};

struct Results // of all drivers of a kind
{
    std::atomic<int> races, won, amongThree;
};
struct Quarter
{
    Results quick, campaign;
    std::atomic<int> trophies; // at its end
};

// One of the unlocked maps in turn.
PreloaderMapSet QuickRace(int round)
{
    std::vector<const QuickRaceMap*> open;
    for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
        if (map.IsRace() && PlayerScript::playerScript().IsQuickRaceOpened(map.nameDecorative))
            open.push_back(&map);
    const QuickRaceMap& map = *open[std::size_t(round) % open.size()];
    return PreloaderMapSet(*GameMissionController::GetQuickRace(map.levelName, map.postFix));
}

// The races of a contract in turn.
PreloaderMapSet ContractRace(int contract, int round)
{
    const MapsHolderData& maps = MapsHolderData::instance();
    const auto& levels = maps.cups[0].contracts[std::size_t(contract)].subContracts;
    int level = round % int(levels.size());
    while (!maps.Find(levels[std::size_t(level)].missionController)->IsRace())
        level = (level + 1) % int(levels.size());
    return PreloaderMapSet::OfCampaign(0, contract, level);
}

void Live(const Kind& kind, int seed, Quarter* quarters)
{
    const int contracts = int(MapsHolderData::instance().cups[0].contracts.size());
    Career career(6, seed);
    for (int round = 0; round < Rounds; ++round)
    {
        const auto race = [&]
        {
            const bool isCampaign = career.Day() % 2 == 0;
            const PreloaderMapSet map = isCampaign ? ContractRace(round * contracts / Rounds, round) : QuickRace(round);
            const int place = RaceTrial::Drive(map, kind.who, kind.skill + round).racers[0].place;
            Quarter& quarter = quarters[round * Quarters / Rounds];
            Results& results = isCampaign ? quarter.campaign : quarter.quick;
            ++results.races, results.won += place == 1, results.amongThree += place <= 3;
            RaceTrial::Leave();
        };
        career.Play(race);
        if ((round + 1) % (Rounds / Quarters) == 0)
            quarters[round * Quarters / Rounds].trophies += PlayerScript::playerScript().cariera.trophies();
    }
}
}

REPORT(lives, "results of a weak, an average and a good driver during their first 100 races")
{
    constexpr int kinds = int(std::size(Kinds));
    Quarter* const quarters = NewShared<Quarter>(kinds * Quarters);
    OnAllCores(kinds * LivesOfAKind,
               [&](int life) { Live(Kinds[life % kinds], 1 + life / kinds, quarters + life % kinds * Quarters); });
    std::printf("                      quick races           campaign\n"
                "driver   races     won  top three     won  top three  trophies\n");
    for (int row = 0; row < kinds * Quarters; ++row)
    {
        const int first = row % Quarters * Rounds / Quarters;
        std::printf("%-8s %2d-%3d", Kinds[row / Quarters].driver, first + 1, first + Rounds / Quarters);
        for (const Results* results : {&quarters[row].quick, &quarters[row].campaign})
            std::printf("%8.0f%%%10.0f%%", 100. * results->won / results->races,
                        100. * results->amongThree / results->races);
        std::printf("%10d\n", quarters[row].trophies / LivesOfAKind);
    }
    std::printf(
        "\ntrophies: at the end of these races. A day of quick races is followed by a day of campaign races, with a "
        "new\ncontract every %d races.\n",
        Rounds / int(MapsHolderData::instance().cups[0].contracts.size()));
}
