#pragma once
// Drives a whole delivery, from the briefing to the results, and tells how it went.

struct DeliveryTrial
{
    enum class Who // at the player's wheel
    {
        Newcomer,  // has two arrow keys, decides late and taps
        Practised, // steers as he wants to, round fires and into water
        Reckless   // straight on, whatever lies there
    };
    float time = 0; // seconds of play
    float heat = 0; // at the end
    bool arrived = false;
    int knockOuts = 0;
    int place = 0;        // from 1
    float standing = 0;   // seconds at once, the longest time
    float fold = 0;       // degrees between truck and trailer, the most
    int gold = 0, xp = 0; // that it paid

    static DeliveryTrial Drive(Who who);
    static void TakeWheel(Who who); // of the running delivery's truck
};
