#pragma once
#include "engine/core/Component.h"

class Text;

// A price on a button. It is red as long as the player can't pay it.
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
