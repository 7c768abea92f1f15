// The tiles of the shop as rows of a table, for setting prices. The game itself neither reads nor writes such a table.
#include "app/TextTools.h"
#include "garage/UI_ShopItem.h"

std::string UI_ShopItem::GetSaveHeader()
{
    if (Columns().empty())
        return "comments";
    std::string row = HasId() ? "ID\t" : "";
    for (const Column& column : Columns())
        row += Join(column.title, "\t");
    return row + "comments";
}

std::string UI_ShopItem::GetSaveString()
{
    if (Columns().empty())
        return {};
    std::string row = HasId() ? uID() + "\t" : "";
    for (const Column& column : Columns())
    {
        if (const auto* number = std::get_if<int*>(&column.value))
            row += Join(**number);
        else if (const auto* words = std::get_if<std::string*>(&column.value))
            row += **words;
        else
            row += Describing::enumNames<ShopItemTypes>[std::size_t(*std::get<ShopItemTypes*>(column.value))];
        row += '\t';
    }
    return row;
}

using Value = std::variant<int, std::string, ShopItemTypes>;

static std::optional<Value> Read(std::string_view cell, const auto& as)
{
    if (std::holds_alternative<std::string*>(as))
        return std::string(cell);
    if (std::holds_alternative<int*>(as))
    {
        const std::optional<int> number = ToNumber<int>(cell);
        return number.value_or(-1) < 0 ? std::nullopt : std::optional<Value>(*number);
    }
    constexpr const auto& kinds = Describing::enumNames<ShopItemTypes>;
    const auto kind = std::ranges::find(kinds, cell);
    return cell.empty() || kind == kinds.end() ? std::nullopt
                                               : std::optional<Value>(ShopItemTypes(kind - kinds.begin()));
}

bool UI_ShopItem::SetConfig(std::vector<std::string_view> cells)
{
    if (!HasId())
        cells.insert(cells.begin(), uID());
    const std::vector<Column> columns = Columns();
    if (cells.size() <= columns.size() || cells[0] != uID())
        return false;
    std::vector<Value> values;
    for (std::size_t i = 0; i < columns.size(); ++i)
        if (const auto value = Read(cells[i + 1], columns[i].value))
            values.push_back(*value);
        else
            return false;
    for (std::size_t i = 0; i < columns.size(); ++i)
        std::visit([&](auto* own) { *own = std::get<std::decay_t<decltype(*own)>>(values[i]); }, columns[i].value);
    return true;
}

// Puts an item's own columns before those of its base class.
static auto Then(auto own, auto others)
{
    own.insert(own.end(), others.begin(), others.end());
    return own;
}

std::vector<UI_ShopItem::Column> UI_TimeCoins::Columns()
{
    return Then(std::vector<Column>{{"CoinsCount", &coinsCount}}, UI_ShopFreeItem::Columns());
}

std::vector<UI_ShopItem::Column> UI_TimeCrys::Columns()
{
    return Then(std::vector<Column>{{"Cry Count", &cryCount}}, UI_ShopFreeItem::Columns());
}

std::vector<UI_ShopItem::Column> UI_BuyGoldItem::Columns()
{
    return Then(std::vector<Column>{{"Money Recive", &moneyRecive}}, UI_BuyByCryItem::Columns());
}

std::vector<UI_ShopItem::Column> UI_BuyBoxCryItem::Columns()
{
    return Then(std::vector<Column>{{"BoxIndx", &boxIndx}}, UI_BuyByCryItem::Columns());
}

std::vector<UI_ShopItem::Column> UI_InAppPurchaseItem::Columns()
{
    return {{"Second offer", &inAppItemKeyIOS}, {"Offer", &inAppItemKeyAndroid}};
}

std::vector<UI_ShopItem::Column> UI_InAppPurchaseCrystals::Columns()
{
    return Then(std::vector<Column>{{"Recive Cry Count", &reciveCryCount}}, UI_InAppPurchaseItem::Columns());
}

std::vector<UI_ShopItem::Column> UI_InAppBuyBoxesSetReal::Columns()
{
    return Then(std::vector<Column>{{"Box ID", &boxType}, {"Coins Bonus", &bonusCoins}},
                UI_InAppPurchaseItem::Columns());
}

std::vector<UI_ShopItem::Column> UI_InAppPurchaseItemPack::Columns()
{
    return Then(std::vector<Column>{{"Item Type", &itemType},
                                    {"Item Index", &itemIndex},
                                    {"Cards Count", &cardsCount},
                                    {"Bonus Coins", &bonusCoins}},
                UI_InAppPurchaseItem::Columns());
}
