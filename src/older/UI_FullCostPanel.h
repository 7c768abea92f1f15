#pragma once
#include "engine/core/Component.h"

class FullCost;
class Text;

// Price in coins or crystals, plus resources. Amounts of 0 are hidden.
class UI_FullCostPanel : public Component
{
public:
    void SetFullCost(const FullCost* cost); // null: free

private:
    std::vector<Ref<Text>> texts; // money, steel, copper, titanium, uranium, gold; each with its icon
};

// Shows the player's coins and crystals as plain numbers.
class MoneyShower : public Component // not used in any scene
{
    void OnEnabled() override;
    void OnDisabled() override;
    void Show();
    Ref<Text> cointText, cryText; // either may be null
};
