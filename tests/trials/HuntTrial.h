#pragma once
// Plays a whole treasure hunt, from the briefing to the results, and tells how it went.
#include <string>

struct HuntTrial
{
    enum class Who // at the player's wheel
    {
        Autopilot, // one more bot
        Nobody,
        Newcomer, // follows the arrow, and finds out what stands in his way
        Practised // knows his way, rams whoever has the treasure, and fires at him
    };
    int place = 0; // of the player, from 1
    int deliveries = 0, his = 0;
    int carriers = 0;     // all who had a treasure; again, if it came back to them
    float standing = 0;   // seconds at once, the longest time of any car but nobody's
    float lastChance = 0; // seconds that the round went on after its clock
    float time = 0;
    int knockOuts = 0, deaths = 0; // of all; the player's

    static HuntTrial Play(const std::string& map, Who who);
};
