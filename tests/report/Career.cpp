#include "Career.h"

#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/storage/Preferences.h"
#include "modes/RaceMissionController.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "profile/LootBoxController.h"
#include "profile/LootBoxLibrary.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "round/DriverPower.h"

static const DateTime firstEvening = DateTime::Of(2024, 5, 15, 18);

constexpr int FreeGold = 80, FreeBox = 5;           // the player claims once a day: gold, and the index of a box
constexpr int Crystals = 10, GoldForCrystals = 500; // smallest exchange in the shop
constexpr int Reserve = 5;                          // crystals saved for boxes

static PlayerScript& player()
{
    return PlayerScript::playerScript();
}

static Inventory& owned()
{
    return player().inventory();
}

static MissionManager& missions()
{
    return MissionManager::instance();
}

static void Pass(TimeSpan time)
{
    Clock::SetCalendar((DateTime::Now() + time).Milliseconds());
}

Career::Career(int roundsADay, int seed) : roundsADay(roundsADay)
{
    Dice::Seed(std::uint64_t(seed));
    Files::SetPrivateFolder("");
    Preferences::Load();
    World::Reset();
    Clock::SetCalendar(firstEvening.Milliseconds());
    player().cariera.CompleteAllTutorials();
    missions().UpdateMissions();
    PlayerScript::onMoneyChange.Add(&player(), [this] { CountIncome(); });
}

void Career::PlayUntil(int round)
{
    while (rounds < round)
        Play([this] { PlayRound(); });
}

void Career::Play(const std::function<void()>& round)
{
    if (rounds % roundsADay == 0)
    {
        if (rounds > 0)
            diary.EndDay();
        BeginDay();
    }
    ++rounds;
    round();
    Pass(4 * OneMinute);
    InTheGarage();
    World::RunFrame(0);
}

void Career::CountIncome()
{
    const int goldNow = player().GetGold(), crystalsNow = player().GetCry();
    gold += std::max(0, goldNow - lastGold);
    crystals += std::max(0, crystalsNow - lastCrystals);
    lastGold = goldNow, lastCrystals = crystalsNow;
}

void Career::BeginDay()
{
    Clock::SetCalendar((firstEvening + rounds / roundsADay * OneDay).Milliseconds());
    missions().EveryDayRewardCheck();
    missions().StartRoutine(missions().UpdateTimeLimitedEvents());
    player().AddGold(FreeGold, false); // claimed in the shop
    player().AddCry(int(float(player().league()) * 1.3f), false);
    LootBoxController::Recive(LootBoxController::OpenBox(FreeBox, player().league()));
    InTheGarage(); // opens boxes that became ready overnight
}

void Career::AddBox(int type)
{
    ++boxes;
    refused += !owned().AddLootBox(type);
}

void Career::OpenWon(const LootBoxUnopened& box)
{
    const double before = gold;
    LootBoxController::Recive(LootBoxController::OpenBox(box.boxIndx(), box.league()));
    fromBoxes += gold - before;
}

void Career::PlayRound()
{
    // --- events of the round
    const int place = GetPlace();
    const int knockOuts = Dice::Int(0, 6), mode = Dice::Int(0, 10); // mode: 0 to 6 are races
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
        events["FinishHunt"] = 1, events["WinHunt"] = place == 0, events["CollectMeteorites"] = float(Dice::Int(0, 4));
    else
        events["FinishDelivery"] = 1, events["Delivered"] = Dice::Float(0.2f, 0.9f), events["KillSmash"] = 3;
    events["FinalPlace"] = float(6 - place);

    // --- rewards and progress
    for (const auto& [key, amount] : events)
        if (key == "FinalPlace" || key == "Delivered" || key == "KillOneRace")
            missions().SetEventAction(key, amount);
        else if (amount > 0)
            missions().AddEventAction(key, amount);
    static constexpr float trophies[] = {1, 0.8f, 0.5f, -0.5f, -0.8f, -1};
    player().cariera.AddTrophys(trophies[place]);
    if (place == 0)
        player().cariera.AddGameTypeWin(mode < 7 ? GameType::race : mode == 7 ? GameType::trashball : GameType::hunt);
    if (place < 3)
    {
        AddBox(place == 0 ? 1 : 0);
        player().cariera.TryReciveWin();
    }
    if (const int today = (rounds - 1) % roundsADay; place == 0 && today < 3) // the first three are challenges
        player().cariera.TryReciveMVP(
            player().cariera.GetCurrentChallengeMaps(MapsHolderData::instance())[std::size_t(today)].mapIndex());
    if (mode < 7)
        player().cariera.CountRace(place, DriverPower::RelativePower(*Driver::CreateDriver(false)));
    player().cariera.raceForm = 0; // it belongs to the assumed results; trials of real races start with their own
    player().PlayGameWithBots();
    ReceivePay(place, knockOuts);
    if (Dice::Chance(0.5f))
        EarnStars(events, place);
}

// Knock-outs count once for gold, and for XP by their kind: 1.5 times on average.
void Career::ReceivePay(int place, int knockOuts)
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
    const GameMissionController::Pay won = round.ComputePay();
    pay += won.GoldSum();
    player().AddGold(won.GoldSum(), false);
    player().AddRate(won.XPSum());
    round.Owner().Destroy();
}

int Career::GetPlace()
{
    const float luck = Dice::Float();
    return luck < 0.32f ? 0 : luck < 0.58f ? 1 : luck < 0.77f ? 2 : Dice::Int(3, 6);
}

// Plays the level with the fewest stars in the first unfinished contract.
void Career::EarnStars(const Dictionary<std::string, float>& events, int place)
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
            if (const MissionManager::TaskPreset& task = stars[star]->list[0]; events.Get(task.key) >= task.goal)
                cariera.SetContractTaskComplete(0, contract, level, star);
        if (cariera.IsContractCompeted(0, contract))
        {
            player().AddGold(data.rewardMoney(), false);
            player().AddRate(data.rewardXP());
        }
        owned().IsStarCountReciveLootBox();
        return;
    }
    const CupData& cup = MapsHolderData::instance().cups[0];
    bool isWon = !cariera.cups[0].isCompleted;
    for (int contract = 0; contract < int(cup.contracts.size()); ++contract)
        isWon = isWon && cariera.IsContractCompeted(0, contract);
    if (!isWon)
        return;
    cariera.cups[0].isCompleted = true;
    player().AddCry(cup.rewardCry, false);
}

void Career::InTheGarage()
{
    for (int i = owned().boxesCount() - 1; i >= 0; --i)
        if (const auto box = owned().GetBox(i); box->IsCanOpenNow())
        {
            owned().ConsumeLootBox(i);
            OpenWon(*box);
        }
    if (owned().IsHaveBoxes() && !owned().IsAnyLootBoxInOpening())
        owned().GetBox(0)->BeginOpen();
    if (!owned().isCanAddLootBox()) // without a free slot the next box would be lost, so skip the wait with crystals
        for (int i = 0; i < owned().boxesCount(); ++i)
            if (const auto box = owned().GetBox(i); box->IsOnOpening() && player().BuyByCrystals(box->GetSkipCost()))
            {
                box->SkipAllTime();
                Pass(OneSecond * 2);
                return InTheGarage();
            }
    diary.boxes += player().cariera.GetWINbox().Consume();
    diary.boxes += player().cariera.GetMVPbox().Consume();
    while (lastLevel < player().level())
        player().AddCry(++lastLevel, false);
    PayForTasks();
    Mount();
    Upgrade();
}

void Career::PayForTasks() // skips the cheap ones of the remaining tasks once a task of the mission is completed
{
    const Mission* mission = missions().GetMission();
    if (rounds % std::min(5, roundsADay) != 0 || !mission)
        return;
    const auto tasks = mission->submissions();
    if (std::ranges::none_of(tasks, &TaskItemSubMission::IsCompleted))
        return;
    for (TaskItemSubMission* task : tasks)
        if (!task->IsCompleted() && 3 * task->skipCost() < player().GetGold())
        {
            player().BuyByGold(task->skipCost());
            task->ForceSkip();
        }
    missions().CheckComplete();
}

std::vector<ShopItemObj*> Career::Mounted()
{
    std::vector<ShopItemObj*> items;
    for (auto type = ShopItemTypes::frontGear; type <= ShopItemTypes::powerUpBuff; type = ShopItemTypes(int(type) + 1))
        if (ShopItemObj* item =
                Library::instance().GetShopItemOfTypeByIndex(type, player().GetCustomizationByType(type)))
            if (type != ShopItemTypes::color)
                items.push_back(item);
    return items;
}

void Career::Mount() // mounts the strongest item of each kind
{
    PlayerScriptData& data = player().data;
    for (auto type = ShopItemTypes::frontGear; type <= ShopItemTypes::powerUpBuff; type = ShopItemTypes(int(type) + 1))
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
        if (type == ShopItemTypes::car)
            data.currentCar = best->index;
        else if (IsPowerUp(type))
            data.ChosenPowerUp(type) = best->index;
    }
}

static std::vector<ShopItemObj*> Owned()
{
    std::vector<ShopItemObj*> items;
    for (auto type = ShopItemTypes::frontGear; type <= ShopItemTypes::powerUpBuff; type = ShopItemTypes(int(type) + 1))
        for (ShopItemObj* item : Library::instance().GetShopItemsByType(type))
            if (item->IsOwned())
                items.push_back(item);
    return items;
}

static ShopItemObj* Cheapest(const std::vector<ShopItemObj*>& items) // among the items whose parts are complete
{
    ShopItemObj* cheapest = nullptr;
    for (ShopItemObj* item : items)
        if (item->IsCanUpgrade() && (!cheapest || item->NeedUpgradeCost() < cheapest->NeedUpgradeCost()))
            cheapest = item;
    return cheapest;
}

// Upgrades the cheapest item first, mounted items before others, and exchanges spare crystals for missing gold.
void Career::Upgrade()
{
    for (;;)
    {
        ShopItemObj* cheapest = Cheapest(Mounted());
        if (!cheapest)
            cheapest = Cheapest(Owned());
        if (!cheapest)
            return;
        if (!cheapest->IsGoldEnothToUpgrade() && player().GetCry() > Crystals + Reserve &&
            player().BuyByCrystals(Crystals))
            player().AddGold(GoldForCrystals, false);
        if (!cheapest->IsGoldEnothToUpgrade() || !cheapest->Upgrade())
            return;
        ++upgrades;
    }
}
