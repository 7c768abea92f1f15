#pragma once
// Drives a whole race, from the start to the results, and returns statistics about it.
#include <string>
#include <vector>

class PreloaderMapSet;

struct RaceTrial
{
    enum class Who // drives the player's car
    {
        Autopilot,  // an additional bot
        Newcomer,   // fires any weapon that has been ready for a while
        OnlySteers, // like Newcomer, but doesn't know the brake
        OnlyGas,    // never steers
        Lost,       // a newcomer who only sees 14 m ahead and reacts late
        Learned     // has driven some rounds
    };
    struct Lap
    {
        float seconds = 0;    // without the time lost by deaths
        float atTopSpeed = 0; // seconds if the car had always driven at its top speed, which bots limit
    };
    struct Racer
    {
        std::string name;
        int place = 0; // from 1
        std::vector<Lap> laps;
        float behind = 0;                          // metres behind the leader when the player finishes
        float standing = 0;                        // longest standstill, seconds
        int knockOuts = 0, deaths = 0, rammed = 0; // rammed: deaths by collisions, also with walls
    };
    std::vector<Racer> racers; // the player is the first
    float length = 0;          // of a lap, metres
    float time = 0;            // of the player's race, seconds
    // Measured from 8 s after the start, when the cars have spread out:
    float company = 0;   // average number of cars within 50 m of the player, along the road
    float alone = 0;     // share of the time without a car within 50 m
    int leadChanges = 0; // changes of the leader that lasted for at least half a second
    float seen = 0;      // share of the time with another car on the player's screen
    float unseen = 0;    // longest time without another car on the screen, seconds

    // Uses the current profile. In a challenge, the bots' cars depend on the player's trophies.
    static RaceTrial Drive(const std::string& map, Who who, bool isChallenge = false, int roundsPlayed = 0);
    static RaceTrial Drive(const PreloaderMapSet& map, Who who, int roundsPlayed); // started from the lobby
    static void Leave();                                                   // ends the round and unloads its level
    static int PlaceAfter(float seconds, const std::string& map, Who who); // seconds after the green light

    // Stops the car for a while in the second lap, as after a mistake. Returns the seconds until another car is
    // visible again, or a large number if that never happens.
    static float AloneAfterMistake(float standing, const std::string& map, Who who, int roundsPlayed);
};
