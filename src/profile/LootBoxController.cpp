#include "profile/LootBoxController.h"

#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include <numeric>

static LootBoxSave& Drawn()
{
    return PlayerScript::playerScript().inventory().lootBoxSaves();
}

// ------------------------------------------------------------------------------------------------------------- chances

int LootBoxController::GetRandom(const std::vector<double>& weights)
{
    std::vector<double> sums(weights.size());
    std::partial_sum(weights.begin(), weights.end(), sums.begin());
    const double wanted = sums.back() * double(Dice::Next()) / 4294967296.0;
    return int(std::lower_bound(sums.begin(), sums.end(), wanted) - sums.begin());
}

float LootBoxController::summOfRars()
{
    const std::vector<int>& values = LootBoxLibrary::instance().rarityValues();
    return float(std::accumulate(values.begin(), values.end(), 0));
}

float LootBoxController::NeedRarityProbablity(Rarity rarity)
{
    return float(LootBoxLibrary::instance().rarityValues().at(std::size_t(rarity))) / summOfRars();
}

Rarity LootBoxController::RandomizeRarity()
{
    std::vector<double> weights;
    for (const Rarity rarity : {Rarity::common, Rarity::rare, Rarity::mythic})
        weights.push_back(1 / double(Drawn().GetRarityProbablity(rarity)));
    return Rarity(GetRandom(weights));
}

// --------------------------------------------------------------------------------------------------------------- cards

LootBoxController::Cards LootBoxController::GetLootList()
{
    const auto& all = LootBoxLibrary::instance().listOfAll();
    return {all.begin(), all.end()};
}

LootBoxController::Cards LootBoxController::GetPossibleList(const LootMask* mask, Rarity minRar, int league)
{
    Cards cards = GetLootList();
    std::erase_if(cards, [&](const auto& card)
                  { return card->league() > league || card->rarity() < minRar || !CheckMask(*card, mask); });
    return cards;
}

bool LootBoxController::CheckFullStack(const LootDropData* drop)
{
    const auto* item = dynamic_cast<const LootDropDataShopItem*>(drop);
    return !item || PlayerScript::playerScript().inventory().IsCanReciveLootBoxItems(*item);
}

// Returns the drawn rarity if there are such cards, otherwise the next lower one, otherwise the next higher one.
static Rarity NearestRarity(Rarity wanted, const LootBoxController::Cards& cards)
{
    const auto isThere = [&](int rarity)
    {
        return std::any_of(cards.begin(), cards.end(), [=](const auto& card) { return int(card->rarity()) == rarity; });
    };
    for (int rarity = int(wanted); rarity >= 0; --rarity)
        if (isThere(rarity))
            return Rarity(rarity);
    for (int rarity = int(wanted) + 1; rarity < int(Rarity::count); ++rarity)
        if (isThere(rarity))
            return Rarity(rarity);
    return wanted;
}

std::shared_ptr<LootDropData> LootBoxController::GenerateLoot(Cards& from)
{
    Cards cards = std::exchange(from, {});
    const Rarity rarity = NearestRarity(RandomizeRarity(), cards);
    std::erase_if(cards, [&](const auto& card) { return card->rarity() != rarity; });

    std::vector<LootType> types;
    std::vector<double> weights;
    for (const auto& card : cards)
        if (std::find(types.begin(), types.end(), card->lootType()) == types.end())
        {
            types.push_back(card->lootType());
            weights.push_back(1 / double(Drawn().GetTypeProbablity(card->lootType())));
        }
    const LootType type = types[std::size_t(GetRandom(weights))];
    std::erase_if(cards, [&](const auto& card) { return card->lootType() != type; });
    return cards[std::size_t(Dice::Int(0, int(cards.size())))];
}

// --------------------------------------------------------------------------------------------------------------- boxes

// True if the player owns all parts that the item needs up to its highest level.
static bool HasAllParts(const std::shared_ptr<LootDropData>& card)
{
    const auto* drop = dynamic_cast<const LootDropDataShopItem*>(card.get());
    if (!drop || !drop->target()->IsOwned())
        return false;
    int needed = 0;
    for (int level = drop->target()->GetLevel(); level < drop->target()->GetMaxLevel(); ++level)
        needed += drop->CountToUpgrade(level);
    return drop->hasCount() >= needed;
}

static void PreferUseful(LootBoxController::Cards& cards)
{
    if (!std::ranges::all_of(cards, HasAllParts))
        std::erase_if(cards, HasAllParts);
}

std::vector<LootCard> LootBoxController::OpenBox(int boxID, int league)
{
    return OpenBox(Library::instance().lootBoxSettings.boxes.at(std::size_t(boxID)), league);
}

static LootCard DrawCoins(const LootboxData& box, int league)
{
    auto coins = std::make_shared<LootDropDataMoney>();
    coins->assetName = "coins";
    coins->InitWithValues(box.minimalCoins() + box.perLeagueDeltha() * (league - 1),
                          box.maximalCoins() - box.minimalCoins());
    return LootCard(coins);
}

// Draws one card per slot, without duplicates. Returns the number of parts that are left to distribute.
static int DrawCards(std::vector<LootCard>& result, const std::vector<PossibleCard>& slots, int parts, int league)
{
    LootBoxController::Cards used;
    bool hadCommon = false; // the first slot always holds a common card
    for (const PossibleCard& slot : slots)
    {
        LootBoxController::Cards cards = LootBoxController::GetPossibleList(nullptr, slot.minCardQuality, league);
        if (slot.minCardQuality == Rarity::common && !std::exchange(hadCommon, true))
            std::erase_if(cards, [](const auto& card) { return card->rarity() != Rarity::common; });
        std::erase_if(cards, [&](const auto& card) { return std::find(used.begin(), used.end(), card) != used.end(); });

        PreferUseful(cards);
        std::shared_ptr<LootDropData> drawn;
        if (!cards.empty())
        {
            drawn = LootBoxController::GenerateLoot(cards);
            used.push_back(drawn);
            // A guaranteed rarity doesn't affect the statistics of random rarities.
            Drawn().SaveLoot(*drawn, true,
                             slot.minCardQuality == Rarity::common || drawn->rarity() != slot.minCardQuality);
        }
        else
        {
            const auto same = std::find_if(result.begin(), result.end(),
                                           [&](const LootCard& card) { return card.rarity() == slot.minCardQuality; });
            if (same != result.end())
            {
                same->AddParts(slot.minCount);
                continue;
            }
            drawn = std::make_shared<LootDropDataFake>();
        }
        result.emplace_back(drawn).SetParts(std::max(1, slot.minCount));
        parts -= result.back().count();
    }
    return parts;
}

// Distributes the remaining parts among the drawn cards.
static void DealOut(int parts, std::vector<LootCard>& result)
{
    LootBoxController::Cards pool;
    for (const LootCard& card : result)
        if (card.lootType() != LootType::coins)
            pool.push_back(card.data());
    PreferUseful(pool);
    for (; parts > 0 && !pool.empty(); --parts)
    {
        LootBoxController::Cards cards = pool;
        const auto drawn = LootBoxController::GenerateLoot(cards);
        std::find_if(result.begin(), result.end(), [&](const LootCard& card) { return card.data() == drawn; })
            ->AddParts(1);
        Drawn().SaveLoot(*drawn, true, true);
    }
}

static void LogCards(const std::vector<LootCard>& result, int league)
{
    std::string text = "<color=red>RESULT</color> cards count: ";
    for (const LootCard& card : result)
    {
        const std::string_view rarity = Describing::enumNames<Rarity>[std::size_t(card.rarity())];
        LogInfo(card.lootName(), "\t", rarity);
        text += Join("\n", league, "\t", rarity, "\t", card.data()->assetName, "\t", card.count());
    }
    LogInfo(text);
}

std::vector<LootCard> LootBoxController::OpenBox(const LootboxData& box, int league)
{
    std::vector<LootCard> result{DrawCoins(box, league)};
    const int left = DrawCards(result, box.GetCardSlots(league), box.GetPartsCount(league), league);
    DealOut(left, result);
    LogCards(result, league);
    return result;
}

std::vector<LootCard> LootBoxController::Recive(std::vector<LootCard> cards)
{
    for (LootCard& card : cards)
        card.Recive();
    return cards;
}
