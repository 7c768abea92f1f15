#pragma once

class ShopItemObj;

namespace BoxholdUI
{
// What can be done with an item. Everything is asked before anything is taken, and all of it is saved at once.
struct ClickCommands
{
    static const ShopItemObj* selectedObj();                      // what the garage looks at
    static void Upgrade(const ShopItemObj* item = selectedObj()); // for gold and parts
    static void Buy(const ShopItemObj* item = selectedObj());     // a decal
    static void Use(const ShopItemObj* item = selectedObj());
    static void Recolor(const ShopItemObj* item = selectedObj()); // for a video
    static void GoToShop();
    static void GetMoreLootBoxes();
    static void ShowLeagues();       // for what boxes hold only later on
    static void ReciveFreeLootbox(); // no button does
};
}
