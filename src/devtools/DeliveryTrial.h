#pragma once
// Plays a whole delivery with a simulated player, from the briefing to the results, and measures it.

struct DeliveryTrial
{
    enum class Who // the simulated player; all but Reckless avoid fires and drive into water
    {
        Newcomer,  // steers with short presses of the arrow keys, and reacts late
        Practised, // steers directly
        Reckless   // stays in the middle of the road, whatever is in the way
    };
    float time = 0; // seconds
    float heat = 0; // at the end, 0 to 1
    bool arrived = false;
    int knockOuts = 0;
    int place = 0;      // starting at 1
    float standing = 0; // longest standstill in seconds
    float fold = 0;     // largest angle between truck and trailer in degrees
    int gold = 0, xp = 0;

    static DeliveryTrial Drive(Who who);
    static void TakeWheel(Who who); // lets the simulated player drive the truck of the current delivery
};
