#pragma once

class CarScript;

// Helps players to steer near walls. A car that turns around takes the longer turn if a wall blocks the shorter one.
// Otherwise, a car that the player steers into a wall drives along it.
class WallAssist
{
public:
    float CorrectHeading(const CarScript& car, float wanted, bool isSteered); // returns the corrected heading, degrees

private:
    float barredSide = 0; // side blocked by a wall, while the player wants to turn around: -1 left, 1 right
};
