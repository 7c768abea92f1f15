#pragma once

// Game modes that wins are counted for. The values are stored in profiles.
enum class GameType
{
    error, // also for modes that aren't counted
    race,
    hunt,
    trashball
};
