#include "Career.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"
#include "Report.h"
#include <array>
#include <cstdio>

namespace
{
constexpr int PlayersOfAKind = 40;
constexpr std::array Stops{10, 40, 100, 300};

struct Kind
{
    const char* name;
    int roundsADay;
};

struct Sums // summed over all players of a kind
{
    std::array<double, Stops.size()> day{}, level{}, league{}, cars{}, items{}, mounted{}, upgrades{}, contracts{},
        purse{};
    double gold = 0, pay = 0, fromBoxes = 0, crystals = 0, days = 0, boxes = 0, refused = 0;
    double emptyAmongFirst = 0, emptyDays = 0;
    int longestEmpty = 0;
};

void Play(const Kind& kind, int seed, Sums& sums)
{
    Career career(kind.roundsADay, seed);
    for (std::size_t stop = 0; stop < Stops.size(); ++stop)
    {
        career.PlayUntil(Stops[stop]);
        PlayerScript& player = PlayerScript::playerScript();
        const Inventory& owned = player.inventory();
        double levels = 0;
        const auto mounted = Career::Mounted();
        for (const ShopItemObj* item : mounted)
            levels += item->GetLevel();
        for (int i = 0; i < 5; ++i)
            sums.contracts[stop] += player.cariera.IsContractCompeted(0, i);
        sums.day[stop] += career.Day();
        sums.level[stop] += player.level();
        sums.league[stop] += player.league();
        sums.cars[stop] += double(owned.cars.size());
        sums.items[stop] += double(owned.cars.size() + owned.powerUps.size() + owned.inventotyItems.size());
        sums.mounted[stop] += levels / double(mounted.size());
        sums.upgrades[stop] += career.upgrades;
        sums.purse[stop] += player.GetGold();
    }
    sums.gold += career.gold, sums.pay += career.pay, sums.fromBoxes += career.fromBoxes;
    sums.crystals += career.crystals;
    sums.days += double(Stops.back()) / kind.roundsADay;
    sums.boxes += career.boxes, sums.refused += career.refused;
    sums.emptyAmongFirst += career.diary.EmptyAmong(10);
    sums.emptyDays += career.diary.EmptyAmong(int(career.diary.days.size()));
    sums.longestEmpty = std::max(sums.longestEmpty, career.diary.LongestEmpty());
}

void PrintRow(const char* name, const std::array<Sums, 3>& all, auto member)
{
    std::printf("%-34s", name);
    for (const Sums& sums : all)
    {
        for (const double value : sums.*member)
        {
            const double average = value / PlayersOfAKind;
            std::printf("%6.*f", average < 1000 ? 1 : 0, average); // large numbers have no room for decimals
        }
        std::printf("  ");
    }
    std::printf("\n");
}
}

REPORT(economy, "progress and income of three kinds of players over 300 rounds")
{
    static constexpr std::array kinds{Kind{"idle", 2}, Kind{"casual", 6}, Kind{"keen", 20}};
    std::array<Sums, 3> all;
    {
        const Silence silence;
        for (std::size_t i = 0; i < kinds.size(); ++i)
            for (int player = 1; player <= PlayersOfAKind; ++player)
                Play(kinds[i], player, all[i]);
    }

    std::printf("%-34s", "");
    for (const Kind& kind : kinds)
        std::printf("%-8s%2d rounds per day ", kind.name, kind.roundsADay);
    std::printf("\n%-34s", "after this number of rounds");
    for (std::size_t i = 0; i < kinds.size(); ++i)
    {
        for (const int stop : Stops)
            std::printf("%6d", stop);
        std::printf("  ");
    }
    std::printf("\n");
    PrintRow("day", all, &Sums::day);
    PrintRow("player level", all, &Sums::level);
    PrintRow("league", all, &Sums::league);
    PrintRow("cars", all, &Sums::cars);
    PrintRow("items owned", all, &Sums::items);
    PrintRow("average level of mounted items", all, &Sums::mounted);
    PrintRow("upgrades so far", all, &Sums::upgrades);
    PrintRow("contracts completed", all, &Sums::contracts);
    PrintRow("unspent gold", all, &Sums::purse);
    for (const auto& [name, value] :
         {std::pair(
              "gold per day", +[](const Sums& sums) { return sums.gold / sums.days; }),
          std::pair(
              "gold from rounds, %", +[](const Sums& sums) { return 100 * sums.pay / sums.gold; }),
          std::pair(
              "gold from boxes won in rounds, %", +[](const Sums& sums) { return 100 * sums.fromBoxes / sums.gold; }),
          std::pair(
              "crystals per day", +[](const Sums& sums) { return sums.crystals / sums.days; }),
          std::pair(
              "boxes lost to full slots, %", +[](const Sums& sums) { return 100 * sums.refused / sums.boxes; }),
          std::pair(
              "uneventful days among the first 10",
              +[](const Sums& sums) { return sums.emptyAmongFirst / PlayersOfAKind; }),
          std::pair(
              "uneventful days, %", +[](const Sums& sums) { return 100 * sums.emptyDays / sums.days; }),
          std::pair("longest series of uneventful days", +[](const Sums& sums) { return double(sums.longestEmpty); })})
    {
        std::printf("%-34s", name);
        for (const Sums& sums : all)
            std::printf("%24.1f  ", value(sums));
        std::printf("\n");
    }
    std::printf("\nOn uneventful days, players get no new item, map, level or league, and complete no mission or "
                "contract.\n"
                "Income includes rounds, boxes, missions, daily and weekly events, daily rewards, contracts, the cup, "
                "stars,\nchallenges, new levels and free items in the shop. Offers, videos and the black market are "
                "missing, so gold and\ncrystals are a little lower than in data/tables/README.md.\n");
}
