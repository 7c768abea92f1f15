#pragma once
// Plays a whole treasure hunt, from the start to the results, and returns statistics about it.
#include <string>

struct HuntTrial
{
    enum class Who // drives the player's car
    {
        Autopilot, // an additional bot
        Nobody,
        Newcomer, // follows the arrow and runs into obstacles
        Practised // knows the map, and rams and shoots the carrier of the treasure
    };
    int place = 0; // the player's, from 1
    int deliveries = 0, playersDeliveries = 0;
    int carriers = 0;              // how often a treasure was picked up or taken over
    float standing = 0;            // longest standstill of any car in seconds, except a car without a driver
    float time = 0, overtime = 0;  // seconds
    int knockOuts = 0, deaths = 0; // knock-outs of all players; deaths of the player

    static HuntTrial Play(const std::string& map, Who who);
};
