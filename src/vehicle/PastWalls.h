#pragma once

class CarScript;

// Helps the player past walls: round by the other side where one bars the shorter turn, and along it where he would
// only push against it.
class PastWalls
{
public:
    float Lead(const CarScript& car, float wanted, bool isSteered); // the heading that the car gets instead, degrees

private:
    float barredSide = 0; // while he points behind the car: -1 left, 1 right
};
