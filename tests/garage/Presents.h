#pragma once
#include "../Person.h"

// Claims what the shop gives away. True when a box was among it: its cards wait to be turned.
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
