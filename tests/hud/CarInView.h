#pragma once
// Checks that no part of the interface covers the player's car. Compares areas, without rendering.
#include <string>
#include <vector>

class CarInView
{
public:
    int looks = 0;                    // completed checks: the car was in view, and no window interrupted the round
    std::vector<std::string> covered; // elements that covered the car in two consecutive checks, without duplicates

    void Look(float moment); // call it a few times per second

private:
    std::vector<std::string> now;
};
