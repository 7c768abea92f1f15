#pragma once
#include "engine/core/Component.h"

class Text;

// Price on a button. Red while the player can't afford it.
class PriceTag : public Component
{
public:
    static void Show(Text& label, int price, bool isCrystals);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Compare();
    int price = 0;
    bool isCrystals = false;
};
