#pragma once
#include "engine/storage/Dictionary.h"
#include <string>
#include <string_view>

// Named amounts that are granted to the player once: "XP", "Coins", "Crystals".
class TaskReward
{
public:
    static constexpr char Separator = '#';

    bool recived() const { return m_recived; }
    void AddRewardItem(const std::string& key, int amount) { rewardItems[key] = amount; }
    int ToXP() const { return rewardItems.Get("XP"); }
    int ToCoins() const { return rewardItems.Get("Coins"); }
    int ToCrystals() const { return rewardItems.Get("Crystals"); }
    Dictionary<std::string, int> ToDictionary() const; // amounts above 0, for display

    // Rewards from the shop are shared by all who get them, and are granted again and again.
    void ReciveRewards(bool isFromShop);

    std::string ToString() const;           // 0#XP#150#Coins#500
    void FromString(std::string_view text); // a name without its amount changes nothing

private:
    Dictionary<std::string, int> rewardItems;
    bool m_recived = false;
};
