#pragma once
// Measures how a car of the catalogue drives, with the hands and eyes of people.
#include <vector>

struct CarTrial
{
    enum class Who
    {
        Newcomer,        // arrow keys, on the road for the first time
        Practised,       // knows the line
        PractisedOnNitro // and saves it for the straights
    };
    std::vector<float> laps; // seconds; the first one is flying too
    int wallHits = 0;

    static CarTrial Drive(int model, int level, Who who, int laps); // on the test track
    float Best() const;
};

struct CarStart // on flat ground
{
    float toHalfSpeed = 0, quarterTurn = 0; // seconds
    static CarStart Measure(int model, int level);
};
