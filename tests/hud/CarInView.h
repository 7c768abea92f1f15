#pragma once
// Whether the player always sees his car: asks what the interface shows there, without drawing anything.
#include <string>
#include <vector>

class CarInView
{
public:
    int looks = 0;                    // with his car in the picture
    std::vector<std::string> covered; // what lay over it at two looks in a row, each thing once

    void Look(float moment); // a few times a second

private:
    std::vector<std::string> now;
};
