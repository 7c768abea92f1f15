#pragma once
#include "engine/storage/Dictionary.h"
#include <string>
#include <string_view>

// A reward for the player: amounts by name, "XP", "Coins" and "Crystals".
class TaskReward
{
public:
    static constexpr char Separator = '#';

    bool recived() const { return m_recived; }
    void AddRewardItem(const std::string& key, int amount) { rewardItems[key] = amount; }
    int ToXP() const { return rewardItems.Get("XP"); }
    int ToCoins() const { return rewardItems.Get("Coins"); }
    int ToCrystals() const { return rewardItems.Get("Crystals"); }
    Dictionary<std::string, int> ToDictionary() const; // only amounts above 0, for display

    // Grants the reward once. With `isFromShop`, as for bundles and daily rewards, it can be granted repeatedly.
    void ReciveRewards(bool isFromShop);

    std::string ToString() const;           // format: 0#XP#150#Coins#500
    void FromString(std::string_view text); // ignored if an amount is missing

private:
    Dictionary<std::string, int> rewardItems;
    bool m_recived = false;
};
