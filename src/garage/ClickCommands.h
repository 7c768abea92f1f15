#pragma once

class ShopItemObj;

namespace BoxholdUI
{
// Actions on an item. Each one checks everything before it charges the player, and saves the whole change at once.
struct ClickCommands
{
    static const ShopItemObj* selectedObj();
    static void Upgrade(const ShopItemObj* item = selectedObj()); // costs gold and parts
    static void Buy(const ShopItemObj* item = selectedObj());     // decals only
    static void Use(const ShopItemObj* item = selectedObj());
    static void Recolor(const ShopItemObj* item = selectedObj()); // costs a video
    static void GoToShop();
    static void GetMoreLootBoxes();
    // Opens the league list, for items that boxes contain only from a higher league on.
    static void ShowLeagues();
    static void ReciveFreeLootbox(); // not on any button
};
}
