#pragma once

// The type of a card's content. The values are stored in profiles.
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
    count // also used for "no type"
};
