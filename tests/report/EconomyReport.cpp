#include "Report.h"

#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/storage/Preferences.h"
#include "loot/LootBoxController.h"
#include "loot/LootBoxLibrary.h"
#include "modes/RaceMissionController.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

// Players who are not there play 300 rounds each. How they drive and fight is assumed; all rules are the game's own.
namespace
{
constexpr int Rounds = 300, PlayersOfAKind = 12;
constexpr std::array Stops{10, 40, 100, 300};

struct Kind
{
    const char* name;
    int roundsADay;
};

struct Sums // over all players of a kind
{
    std::array<double, Stops.size()> day{}, level{}, league{}, cars{}, items{}, mounted{}, upgrades{}, contracts{};
    double gold = 0, pay = 0, crystals = 0, days = 0, boxes = 0, refused = 0; // pay: what rounds gave of the gold
};

class Player
{
public:
    Player(const Kind& kind, Sums& sums) : kind(kind), sums(sums)
    {
        Files::SetPrivateFolder("");
        Preferences::Load();
        World::Reset();
        Clock::SetCalendar(DateTime::Of(2024, 5, 15, 18).Milliseconds());
        player().cariera.CompleteAllTutorials();
        missions().UpdateMissions();
        PlayerScript::onMoneyChange.Add(&player(), [this] { CountIncome(); });
    }

    void Play()
    {
        const DateTime start = DateTime::Now();
        for (int round = 1; round <= Rounds; ++round)
        {
            if ((round - 1) % kind.roundsADay == 0)
                BeginDay(start + (round - 1) / kind.roundsADay * OneDay);
            PlayRound();
            Pass(4 * OneMinute);
            InTheGarage();
            World::RunFrame(0);
            if (const auto stop = std::find(Stops.begin(), Stops.end(), round); stop != Stops.end())
                Note(std::size_t(stop - Stops.begin()), 1 + (round - 1) / kind.roundsADay);
        }
        sums.days += double(Rounds) / kind.roundsADay;
    }

private:
    static PlayerScript& player() { return PlayerScript::playerScript(); }
    static Inventory& owned() { return player().inventory(); }
    static MissionManager& missions() { return MissionManager::instance(); }
    static void Pass(TimeSpan time) { Clock::SetCalendar((DateTime::Now() + time).Milliseconds()); }

    void CountIncome()
    {
        const int gold = player().GetGold(), crystals = player().GetCry();
        sums.gold += std::max(0, gold - lastGold);
        sums.crystals += std::max(0, crystals - lastCrystals);
        lastGold = gold, lastCrystals = crystals;
    }

    void BeginDay(DateTime evening)
    {
        Clock::SetCalendar(evening.Milliseconds());
        missions().EveryDayRewardCheck();
        missions().StartRoutine(missions().UpdateTimeLimitedEvents());
        InTheGarage(); // what has opened over night
    }

    void AddBox(int type)
    {
        ++sums.boxes;
        sums.refused += !owned().AddLootBox(type);
    }

    void PlayRound()
    {
        // --- how it went
        const int place = GetPlace();
        const int knockOuts = Dice::Int(0, 4), mode = Dice::Int(0, 10); // 0 to 6 races, then the others
        Dictionary<std::string, float> events;
        for (int i = 0; i < knockOuts; ++i)
        {
            const int how = Dice::Int(0, 10);
            for (const char* key : how < 5   ? std::array{"KillFireWeapon", "KillRocket"}
                                   : how < 7 ? std::array{"KillDropWeapon", "KillMine"}
                                   : how < 9 ? std::array{"KillRam", "KillMultikill"}
                                             : std::array{"KillBarrel", "KillFall"})
                ++events[key];
            ++events["KillCars"];
        }
        events["UseBuff"] = events["UseNitro"] = float(Dice::Int(2, 6));
        for (const char* key : {"CrashFences", "CrashCactus", "CrashSign"})
            events[key] = float(Dice::Int(0, 5));
        if (Dice::Chance(0.4f))
            events["NoDeath"] = 1;
        if (mode < 7)
            events["FinishRaces"] = 1, events["KillOneRace"] = float(knockOuts), events["WinRace"] = place == 0;
        else if (mode == 7)
            events["Goal"] = float(Dice::Int(0, 3));
        else if (mode == 8)
            events["FinishHunt"] = 1, events["WinHunt"] = place == 0,
            events["CollectMeteorites"] = float(Dice::Int(0, 4));
        else
            events["FinishDelivery"] = 1, events["Delivered"] = Dice::Float(0.2f, 0.9f), events["KillSmash"] = 3;
        events["FinalPlace"] = float(6 - place);

        // --- what the game makes of it
        for (const auto& [key, amount] : events)
            if (key == "FinalPlace" || key == "Delivered" || key == "KillOneRace")
                missions().SetEventAction(key, amount);
            else if (amount > 0)
                missions().AddEventAction(key, amount);
        static constexpr float trophies[] = {1, 0.8f, 0.5f, -0.5f, -0.8f, -1};
        player().cariera.AddTrophys(trophies[place]);
        if (place < 3)
        {
            AddBox(place == 0 ? 1 : 0);
            player().cariera.TryReciveWin();
        }
        player().PlayGameWithBots();
        ReceivePay(place, knockOuts);
        if (Dice::Chance(0.5f))
            EarnStars(events, place);
    }

    // Knock-outs count once for gold, and by their kind for XP: 1.5 times on average.
    void ReceivePay(int place, int knockOuts)
    {
        std::vector<const QuickRaceMap*> open;
        for (const QuickRaceMap& map : MapsHolderData::instance().quickRaceMaps)
            if (map.IsRace() && player().IsQuickRaceOpened(map.nameDecorative))
                open.push_back(&map);
        auto& round =
            *Copy(Template(open[std::size_t(Dice::Int(0, int(open.size())))]->levelName)).Get<RaceMissionController>();
        for (int i = 0; i <= place; ++i)
        {
            Driver& driver = round.ClientDriverRegistration(Driver::CreateDriver(false));
            const int power = driver.generatedPower();
            driver.LvlKillScore = knockOuts * power;
            driver.scores = 1.5f * float(knockOuts * power);
            auto result = std::make_unique<Driver>(driver.udid);
            result->CopyDriver(driver);
            round.resultPlayers.push_back(std::move(result));
        }
        round.me = place;
        sums.pay += round.GetGoldSum();
        player().AddGold(round.GetGoldSum(), false);
        player().AddRate(round.GetXPSum());
        round.Owner().Destroy();
    }

    static int GetPlace()
    {
        const float luck = Dice::Float();
        return luck < 0.32f ? 0 : luck < 0.58f ? 1 : luck < 0.77f ? 2 : Dice::Int(3, 6);
    }

    void EarnStars(const Dictionary<std::string, float>& events, int place) // on the first level that lacks some
    {
        PlayerScriptCariera& cariera = player().cariera;
        const auto& contracts = MapsHolderData::instance().cups[0].contracts;
        for (int contract = 0; contract < int(contracts.size()); ++contract)
        {
            if (!cariera.IsContractOpened(0, contract) || cariera.IsContractCompeted(0, contract))
                continue;
            int level = 0;
            for (int i = 1; i < 3; ++i)
                if (cariera.SubContractStarsCount(0, contract, i) < cariera.SubContractStarsCount(0, contract, level))
                    level = i;
            const ContractData& data = contracts[std::size_t(contract)];
            player().SetContractMapComplete(contract, level, 0, place);
            const auto& stars = data.subContracts[std::size_t(level)].completeCondition;
            for (int star = 0; star < stars.Count(); ++star)
                if (const TaskPreset& task = stars[star]->list[0]; events.Get(task.key) >= task.goal)
                    cariera.SetContractTaskComplete(0, contract, level, star);
            if (cariera.IsContractCompeted(0, contract))
            {
                player().AddGold(data.rewardMoney(), false);
                player().AddRate(data.rewardXP());
            }
            owned().IsStarCountReciveLootBox();
            return;
        }
    }

    void InTheGarage()
    {
        for (int i = owned().boxesCount() - 1; i >= 0; --i)
            if (const auto box = owned().GetBox(i); box->IsCanOpenNow())
            {
                owned().ConsumeLootBox(i);
                LootBoxController::Recive(LootBoxController::OpenBox(box->boxIndx(), box->league()));
            }
        if (owned().IsHaveBoxes() && !owned().IsAnyLootBoxInOpening())
            owned().GetBox(0)->BeginOpen();
        if (!owned().isCanAddLootBox()) // the next one would be lost: crystals help
            for (int i = 0; i < owned().boxesCount(); ++i)
                if (const auto box = owned().GetBox(i);
                    box->IsOnOpening() && player().BuyByCrystals(box->GetSkipCost()))
                {
                    box->SkipAllTime();
                    Pass(OneSecond * 2);
                    return InTheGarage();
                }
        player().cariera.GetWINbox().Consume();
        Mount();
        Upgrade();
    }

    std::vector<ShopItemObj*> Mounted()
    {
        std::vector<ShopItemObj*> items;
        for (auto type = ShopItemTypes::frontGear; type <= ShopItemTypes::powerUpBuff;
             type = ShopItemTypes(int(type) + 1))
            if (ShopItemObj* item =
                    Library::instance().GetShopItemOfTypeByIndex(type, player().GetCustomizationByType(type)))
                if (type != ShopItemTypes::color)
                    items.push_back(item);
        return items;
    }

    void Mount() // the strongest of each kind
    {
        PlayerScriptData& data = player().data;
        for (auto type = ShopItemTypes::frontGear; type <= ShopItemTypes::powerUpBuff;
             type = ShopItemTypes(int(type) + 1))
        {
            const ShopItemObj* best = nullptr;
            const auto power = [](const ShopItemObj& item)
            { return LootBoxLibrary::CalculatePower(item.rarity(), item.league(), item.GetLevel()); };
            for (const ShopItemObj* item : Library::instance().GetShopItemsByType(type))
                if (item->IsOwned() && (!best || power(*item) > power(*best)))
                    best = item;
            if (!best)
                continue;
            data.currentCustomization.SetItemCustomization(*best);
            switch (type)
            {
            case ShopItemTypes::car:
                data.currentCar = best->index;
                break;
            case ShopItemTypes::powerUpFire:
                data.weaponSkill = best->index;
                break;
            case ShopItemTypes::powerUpDrop:
                data.dropSkill = best->index;
                break;
            case ShopItemTypes::powerUpBuff:
                data.supportSkill = best->index;
                break;
            default:
                break;
            }
        }
    }

    void Upgrade() // the cheapest first, as long as there is gold
    {
        for (;;)
        {
            ShopItemObj* cheapest = nullptr;
            for (ShopItemObj* item : Mounted())
                if (item->IsCanUpgrade() && (!cheapest || item->NeedUpgradeCost() < cheapest->NeedUpgradeCost()))
                    cheapest = item;
            if (!cheapest || !cheapest->IsGoldEnothToUpgrade() || !cheapest->Upgrade())
                return;
            ++upgrades;
        }
    }

    void Note(std::size_t stop, int day)
    {
        double levels = 0;
        const auto mounted = Mounted();
        for (const ShopItemObj* item : mounted)
            levels += item->GetLevel();
        int contracts = 0;
        for (int i = 0; i < 5; ++i)
            contracts += player().cariera.IsContractCompeted(0, i);
        sums.day[stop] += day;
        sums.level[stop] += player().level();
        sums.league[stop] += player().league();
        sums.cars[stop] += double(owned().cars.size());
        sums.items[stop] += double(owned().cars.size() + owned().powerUps.size() + owned().inventotyItems.size());
        sums.mounted[stop] += levels / double(mounted.size());
        sums.upgrades[stop] += upgrades;
        sums.contracts[stop] += contracts;
    }

    const Kind& kind;
    Sums& sums;
    int upgrades = 0, lastGold = 0, lastCrystals = 0;
};

void PrintRow(const char* name, const std::array<Sums, 3>& all, auto member)
{
    std::printf("%-34s", name);
    for (const Sums& sums : all)
    {
        for (const double value : sums.*member)
            std::printf("%6.1f", value / PlayersOfAKind);
        std::printf("  ");
    }
    std::printf("\n");
}
}

REPORT(economy, "how three kinds of players get on in 300 rounds")
{
    static constexpr std::array kinds{Kind{"idle", 2}, Kind{"casual", 6}, Kind{"keen", 20}};
    std::array<Sums, 3> all;
    // The game tells what it does line by line; here only the sums count.
    std::fflush(stdout);
    const int screen = dup(STDOUT_FILENO), nowhere = open("/dev/null", O_WRONLY);
    dup2(nowhere, STDOUT_FILENO);
    for (std::size_t i = 0; i < kinds.size(); ++i)
        for (int player = 0; player < PlayersOfAKind; ++player)
        {
            Dice::Seed(std::uint64_t(player) + 1);
            Player(kinds[i], all[i]).Play();
        }
    std::fflush(stdout);
    dup2(screen, STDOUT_FILENO);

    std::printf("%-34s", "");
    for (const Kind& kind : kinds)
        std::printf("%s, %d rounds a day%*s", kind.name, kind.roundsADay, kind.roundsADay < 10 ? 5 : 4, "");
    std::printf("\n%-34s", "after rounds");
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
    PrintRow("mean level of what is mounted", all, &Sums::mounted);
    PrintRow("upgrades so far", all, &Sums::upgrades);
    PrintRow("contracts done", all, &Sums::contracts);
    for (const auto& [name, value] :
         {std::pair(
              "gold a day", +[](const Sums& sums) { return sums.gold / sums.days; }),
          std::pair(
              "of it from rounds, %", +[](const Sums& sums) { return 100 * sums.pay / sums.gold; }),
          std::pair(
              "crystals a day", +[](const Sums& sums) { return sums.crystals / sums.days; }),
          std::pair(
              "boxes refused, four waiting, %", +[](const Sums& sums) { return 100 * sums.refused / sums.boxes; })})
    {
        std::printf("%-34s", name);
        for (const Sums& sums : all)
            std::printf("%24.1f  ", value(sums));
        std::printf("\n");
    }
    std::printf(
        "\nIn it: what rounds pay, boxes, upgrades, missions, events of day and week, presents for each day, "
        "contracts, "
        "stars.\n"
        "Not in it: free things and offers of the shop, videos, challenges, the black market, new levels and the cup.\n"
        "So gold stays behind data/tables/README.md.\n");
}
