#pragma once

// The kinds of items. An item is named everywhere by its kind and its index among them; the numbers are stored in
// profiles and sent to other players.
enum class ShopItemTypes
{
    error,
    frontGear,
    sideGear,
    backGear,
    car,
    decal, // named together with its car
    color,
    wheels,
    powerUpFire,
    powerUpDrop,
    powerUpBuff,
    special
};
inline bool IsGear(ShopItemTypes type)
{
    return type >= ShopItemTypes::frontGear && type <= ShopItemTypes::backGear;
}
inline bool IsPowerUp(ShopItemTypes type)
{
    return type >= ShopItemTypes::powerUpFire && type <= ShopItemTypes::powerUpBuff;
}

enum class Rarity // a higher one is a better card
{
    common,
    rare,
    mythic,
    count
};
