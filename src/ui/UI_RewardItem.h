#pragma once
#include "engine/core/Component.h"
#include <string_view>

class Text;

// Row for one reward: amount and icon.
class UI_RewardItem : public Component
{
public:
    // type: "XP", "Coins", "Crystals", "Steel", "Cuprum", "Titan", "Uran" or "Gold". Any other keeps the current icon.
    void SetValue(int count, std::string_view type);
    static const char* IconOf(std::string_view type); // null for any other type

private:
    Ref<Text> countText;
};
