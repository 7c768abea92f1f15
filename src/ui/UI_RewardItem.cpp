#include "ui/UI_RewardItem.h"

#include "app/MoneyFormater.h"
#include "engine/interface/Text.h"

void UI_RewardItem::SetValue(int count, std::string_view type)
{
    static constexpr std::pair<std::string_view, const char*> icons[] = {
        {"XP", "xp"},         {"Coins", "coin"},     {"Crystals", "crystal"}, {"Steel", "steel"},
        {"Cuprum", "copper"}, {"Titan", "titanium"}, {"Uran", "uranium"},     {"Gold", "coin"}};
    countText->SetText(MoneyFormater::IntToMoneyString(count));
    for (const auto& [name, icon] : icons)
        if (name == type)
            countText->icon = icon;
}

DESCRIBE(UI_RewardItem, Component, countText);
