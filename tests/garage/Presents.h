#pragma once
#include "../Person.h"

// Claims the free coins, crystals and box of the shop. Returns true if there was a box, whose cards have to be turned
// next.
inline bool TakePresents(Person& person)
{
    person.Tap("Menu/Shop");
    bool isThere = false;
    for (const auto& [tab, present] : {std::pair{"Tabs/CoinsTab", "FreeCoins/FreeClaim"},
                                       {"Tabs/OffersTab", "FreeCrystals/FreeClaim"},
                                       {"Tabs/BoxesTab", "FreeBox/FreeClaim"}})
    {
        person.Tap(tab);
        person.Wait(1);
        isThere = person.Sees(present);
        if (isThere)
            person.Tap(present);
    }
    return isThere;
}
