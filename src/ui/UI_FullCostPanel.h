#pragma once
#include "engine/core/Component.h"

class FullCost;
class Text;

// A price: coins or crystals, and whatever resources it takes. Parts of it that are 0 are not shown.
class UI_FullCostPanel : public Component
{
public:
    void SetFullCost(const FullCost* cost); // none: nothing to pay

private:
    std::vector<Ref<Text>> texts; // the money; then steel, copper, titanium, uranium, gold. Each has its icon.
};

// The player's own money, as plain numbers.
class MoneyShower : public Component // placed by nobody
{
    void OnEnabled() override;
    void OnDisabled() override;
    void Show();
    Ref<Text> cointText, cryText; // either may be missing
};
