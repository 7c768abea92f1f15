#include "profile/BlackMarketSave.h"

#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "profile/ProfileServices.h"

static std::shared_ptr<LootDropData> CardAt(int index)
{
    const auto& cards = Library::instance().lootBoxSettings.lootBoxCardsSorted;
    return index >= 0 && index < int(cards.size()) ? cards[std::size_t(index)] : nullptr;
}

static const Booster& BoosterAt(int index)
{
    return Library::instance().boosters.at(std::size_t(index));
}

LootCard BlackMarketSave::ToLootCard() const
{
    switch (itemType)
    {
    case BlackMarketItemType::card:
    {
        const auto item = std::dynamic_pointer_cast<LootDropDataShopItem>(CardAt(idValue));
        return LootCard(item ? item : std::make_shared<LootDropDataShopItem>());
    }
    case BlackMarketItemType::coins:
    {
        LootCard card(std::make_shared<LootDropDataMoney>());
        card.SetParts(idValue);
        return card;
    }
    case BlackMarketItemType::booster:
        return LootCard(std::make_shared<LootDropDataBooster>(&BoosterAt(idValue)));
    case BlackMarketItemType::box:
        return LootCard(std::make_shared<LootDropDataBox>());
    }
    LogError("Unknown black market item ", int(itemType));
    return LootCard(std::make_shared<LootDropDataShopItem>());
}

int BlackMarketSave::PriceForItem() const
{
    struct Price
    {
        int base, more; // `more` is added per purchase
    };
    constexpr Price prices[] = {{5, 1}, {5, 1}, {1000, 1000}, {8, 1}}, other{10, 1};
    const std::size_t type = std::size_t(itemType);
    const Price& price = type < std::size(prices) ? prices[type] : other;
    return price.base + price.more * step;
}

void BlackMarketSave::Recive()
{
    PlayerScript& player = PlayerScript::playerScript();
    switch (itemType)
    {
    case BlackMarketItemType::card:
        if (auto* item = dynamic_cast<LootDropDataShopItem*>(CardAt(idValue).get()))
            player.inventory().AddCraftPart(*item, 1);
        break;
    case BlackMarketItemType::coins:
        player.AddGold(idValue, false);
        break;
    case BlackMarketItemType::booster:
        player.data.AddBooster(BoosterAt(idValue).boosterType);
        break;
    case BlackMarketItemType::box:
        player.inventory().AddLootBox(0);
        ProfileServices::CheckWindows();
        break;
    default:
        LogError("Unknown black market item ", int(itemType));
    }
    ++step;
    player.Save();
}
