#pragma once

// Game modes that wins are counted for. The values are stored in profiles.
enum class GameType
{
    error, // or a mode that isn't counted
    race,
    hunt,
    trashball
};
