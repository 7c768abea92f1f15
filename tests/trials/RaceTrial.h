#pragma once
// Drives a whole race, from the briefing to the results, and tells how it went.
#include <string>
#include <vector>

struct RaceTrial
{
    enum class Who // at the player's wheel
    {
        Autopilot,  // one more bot
        Newcomer,   // who fires whatever has been ready for a while
        OnlySteers, // the same, before he has found the brake
        OnlyGas,    // who has not found the wheel, either
        Lost,       // a newcomer who sees only what is right before him, and finds each wall
        Learned     // who has driven some rounds
    };
    struct Lap
    {
        float seconds = 0;    // without those that deaths took
        float atTopSpeed = 0; // what it would take at the speed that the driver allowed himself
    };
    struct Racer
    {
        std::string name;
        int place = 0; // from 1
        std::vector<Lap> laps;
        float behind = 0;                          // metres behind the first one, as the player came in
        float standing = 0;                        // seconds at once, the longest time
        int knockOuts = 0, deaths = 0, rammed = 0; // rammed: deaths by another car's front
    };
    std::vector<Racer> racers; // the player leads
    float length = 0;          // of a lap, metres
    float time = 0;            // of the player's race, seconds
    // From the first bend on, along the road:
    float company = 0;   // others within 50 m of the player, on average
    float alone = 0;     // share of the time in which there was nobody
    int leadChanges = 0; // that lasted half a second
    float seen = 0;      // share of the time in which another car was in the player's picture
    float unseen = 0;    // seconds without one, the longest time

    // For whoever the profile says; a challenge brings bots to match him, not those of the map.
    static RaceTrial Drive(const std::string& map, Who who, bool isChallenge = false, int roundsPlayed = 0);
    static int PlaceAfter(float seconds, const std::string& map, Who who); // from the green light

    // He stands still for a while in the second lap, as after a mistake. How long he drives then until he sees another
    // car, in seconds; a big number if he never does.
    static float AloneAfterMistake(float standing, const std::string& map, Who who, int roundsPlayed);
};
