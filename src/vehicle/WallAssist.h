#pragma once

class CarScript;

// Helps with steering near walls. If a wall blocks the shorter turn, the car turns the other way. If the player steers
// into a wall, the car drives along it.
class WallAssist
{
public:
    float CorrectHeading(const CarScript& car, float wanted, bool isSteered); // returns the corrected heading, degrees

private:
    float barredSide = 0; // side blocked by a wall, while the player wants to turn around: -1 left, 1 right
};
