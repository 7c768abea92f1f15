#pragma once
#include "engine/core/Component.h"

// Offers what the menus can advertise, whether it is due or not.
class PromotionShow : public Component
{
public:
    void OfferTestDrive(); // in the middle of a race, which then begins anew with that car
    void HideList();       // under a lobby

private:
    Routine Drive();
};
