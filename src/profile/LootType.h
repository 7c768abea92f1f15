#pragma once

// What kind of thing a card holds. The numbers are stored.
enum class LootType
{
    car,
    wheel,
    decal,
    coins,
    cry,
    booster,
    powerUp,
    box,
    frontGear,
    sideGear,
    backGear,
    powerUpFire,
    powerUpDrop,
    powerUpBuff,
    count // also: none
};
