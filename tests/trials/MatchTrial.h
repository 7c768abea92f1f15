#pragma once
// Plays a whole match of football, from the kick-off to the results, and returns statistics about it.
#include <array>
#include <string>
#include <vector>

struct MatchTrial
{
    enum class Who // drives the player's car
    {
        Autopilot, // an additional bot
        Nobody,
        Newcomer, // drives towards the ball and the goal, late and inaccurately
        Practised // aims kicks, and defends when necessary
    };
    std::array<int, 2> goals{}; // of the player's team and the opponents
    int ownGoals = 0, playersGoals = 0;
    int playersOwnGoals = 0; // included in ownGoals
    std::vector<std::string> scorers;
    int possessions = 0; // how often the ball changed teams
    float ballStood = 0; // longest time that the ball was free and moved less than 3 m, seconds
    float ballLeft = 0;  // longest part of that time without a car within 8 m
    float carStood = 0;  // longest standstill of a car, seconds; not of destroyed or driverless ones
    float untouched = 0; // longest time without a car at the ball, seconds
    float crowded = 0;   // share of the time with more than three cars within 7 m of the ball
    int knockOuts = 0;
    float time = 0;         // playing time, seconds
    float playersShare = 0; // share of all touches that were the player's
    int place = 0;          // the player's, from 1

    static MatchTrial Play(const std::string& map, Who who);
};
