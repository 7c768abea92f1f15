#include "profile/TaskReward.h"

#include "app/TextTools.h"
#include "profile/PlayerScript.h"

Dictionary<std::string, int> TaskReward::ToDictionary() const
{
    Dictionary<std::string, int> shown;
    for (const auto& [key, amount] : rewardItems)
        if (amount > 0)
            shown[key] = amount;
    return shown;
}

void TaskReward::ReciveRewards(bool isFromShop)
{
    if (m_recived && !isFromShop)
    {
        LogError("Reward Already Recived");
        return;
    }
    m_recived = true; // set this first: gold triggers mission events, which may grant further rewards
    PlayerScript& player = PlayerScript::playerScript();
    for (const auto& [key, amount] : rewardItems)
        if (key == "XP")
            player.AddRate(amount);
        else if (key == "Coins")
            player.AddGold(amount, isFromShop);
        else if (key == "Crystals")
            player.AddCry(amount, isFromShop);
}

std::string TaskReward::ToString() const
{
    std::string text = m_recived ? "1" : "0";
    for (const auto& [key, amount] : rewardItems)
        text += Join(Separator, key, Separator, amount);
    return text;
}

void TaskReward::FromString(std::string_view text)
{
    const auto parts = Split(text, Separator);
    if (parts.size() % 2 == 0)
        return;
    m_recived = parts[0] == "1";
    rewardItems.clear();
    for (std::size_t i = 1; i < parts.size(); i += 2)
        rewardItems[std::string(parts[i])] = ToNumber<int>(parts[i + 1]).value_or(0);
}
