#pragma once

class ShopItemObj;

namespace BoxholdUI
{
// The actions of the garage's buttons. Upgrades and purchases are checked before the player is charged, and the payment
// is saved together with the item.
struct ClickCommands
{
    static const ShopItemObj* selectedObj();
    static void Upgrade(const ShopItemObj* item = selectedObj()); // costs gold and parts
    static void Buy(const ShopItemObj* item = selectedObj());     // decals only
    static void Use(const ShopItemObj* item = selectedObj());
    static void Recolor(const ShopItemObj* item = selectedObj()); // costs a video
    static void GoToShop();
    static void GetMoreLootBoxes();
    static void ShowLeagues();       // list of the leagues, with the items that loot boxes contain from each league on
    static void ReciveFreeLootbox(); // not called anywhere
};
}
