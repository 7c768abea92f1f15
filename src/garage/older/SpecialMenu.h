#pragma once
#include "engine/core/Component.h"
#include "profile/TestDriveOffer.h"

class Text;

// The car that was tried out, with what was on it: what it all costs, and how long it is on offer.
class SpecialMenu : public Component
{
public:
    void Init(); // shows the offer, if there is one
    void ButSpecialCar();
    void BuyCar();

private:
    void OnFrame() override;
    std::vector<Ref<Object>> items; // tiles, by part
    Ref<Text> oldAllPrice, nowAllPrice, timer;
    int cost = 0; // crystals
};
