#pragma once
#include "engine/core/Component.h"
#include "profile/TestDriveOffer.h"

class Text;

// Offers the car from the test drive with its equipment: the total price, and the time left.
class SpecialMenu : public Component
{
public:
    void Init(); // does nothing without an offer
    void ButSpecialCar();
    void BuyCar();

private:
    void OnFrame() override;
    std::vector<Ref<Object>> items; // tiles, indexed by TestDriveOffer::Part
    Ref<Text> oldAllPrice, nowAllPrice, timer;
    int cost = 0; // crystals
};
