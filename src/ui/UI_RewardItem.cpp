#include "ui/UI_RewardItem.h"

#include "app/MoneyFormater.h"
#include "engine/interface/Text.h"

const char* UI_RewardItem::IconOf(std::string_view type)
{
    static constexpr std::pair<std::string_view, const char*> icons[] = {
        {"XP", "xp"},         {"Coins", "coin"},     {"Crystals", "crystal"}, {"Steel", "steel"},
        {"Cuprum", "copper"}, {"Titan", "titanium"}, {"Uran", "uranium"},     {"Gold", "coin"}};
    const auto found = std::ranges::find(icons, type, &std::pair<std::string_view, const char*>::first);
    return found != std::end(icons) ? found->second : nullptr;
}

void UI_RewardItem::SetValue(int count, std::string_view type)
{
    countText->SetText(MoneyFormater::IntToMoneyString(count));
    if (const char* icon = IconOf(type))
        countText->icon = icon;
}

DESCRIBE(UI_RewardItem, Component, countText);
