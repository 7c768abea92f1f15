#pragma once

// Item types. An item is identified by its type and its index among the items of that type. The values are stored in
// profiles.
enum class ShopItemTypes
{
    error,
    frontGear,
    sideGear,
    backGear,
    car,
    decal, // identified by its car and index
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

enum class Rarity // ascending
{
    common,
    rare,
    mythic,
    count
};
