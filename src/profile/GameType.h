#pragma once

// The kinds of rounds that wins are counted for.
enum class GameType // stored in profiles
{
    error, // also: not counted
    race,
    hunt,
    trashball
};
