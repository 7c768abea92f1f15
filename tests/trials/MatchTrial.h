#pragma once
// Plays a whole match of football, from the kick-off to the results, and tells how it went.
#include <array>
#include <string>
#include <vector>

struct MatchTrial
{
    enum class Who // at the player's wheel
    {
        Autopilot, // one more bot
        Nobody,    // the car stands where it was put
        Newcomer,  // drives at the ball and toward the goal, late and crooked
        Practised  // aims his kicks, and goes home when he has to
    };
    std::array<int, 2> goals{}; // of the player's team, and of the other one
    int ownGoals = 0, playersGoals = 0;
    int playersOwnGoals = 0; // among them
    std::vector<std::string> scorers;
    int possessions = 0; // times that the ball went from one team to the other
    float ballStood = 0; // seconds at once, free and within 3 m, the longest time
    float ballLeft = 0;  // of that time, with nobody within 8 m
    float carStood = 0;  // the same for a car that is not dead; the player's doesn't count when nobody drives it
    float untouched = 0; // seconds without anybody at the ball, the longest time
    float heap = 0;      // share of the time with more than three cars within 7 m of the ball
    int knockOuts = 0;
    float time = 0;     // of play, seconds
    float hisShare = 0; // of the touches that the player had
    int place = 0;      // of the player, from 1

    static MatchTrial Play(const std::string& map, Who who);
};
