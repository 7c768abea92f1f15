#pragma once
#include "engine/core/Component.h"

// Offers what the menus can advertise, whether it is due or not.
class PromotionShow : public Component
{
public:
    void OfferTestDrive(); // and the round with that car
};
