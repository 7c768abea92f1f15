#pragma once
// Measures how a car from the catalogue drives, with simulated players who react with a delay.
#include <vector>

struct CarTrial
{
    enum class Who
    {
        Newcomer,        // arrow keys, on the track for the first time
        Practised,       // knows the racing line
        PractisedOnNitro // also saves nitro for the straights
    };
    std::vector<float> laps; // lap times in seconds; the first lap has a flying start as well
    int wallHits = 0;

    static CarTrial Drive(int model, int level, Who who, int laps); // drives on the test track
    float Best() const;
};

struct CarStart // measured on flat ground
{
    float toHalfSpeed = 0, quarterTurn = 0; // seconds
    static CarStart Measure(int model, int level);
};
