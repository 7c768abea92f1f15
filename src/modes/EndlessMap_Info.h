#pragma once
#include "modes/MapInfo.h"
#include "profile/CarCustomization.h"

class Rectangle;

// What the level of a delivery knows besides: which pieces its road is made of, and who else is on it.
class EndlessMap_Info : public MapInfo
{
public:
    struct Settigs // a piece of the road
    {
        int sectionIndex = 0; // its kind, in the generator's list
        int count = 0;        // of obstacles
        bool water = false;
    };
    std::vector<Settigs> LevelSettings; // in driving order, between the first piece and the depot

    float truckSpeed = 26, truckPower = 8;           // m/s, m/s²
    float truckHandling = 0.3f;                      // more makes newcomers weave into the fires
    CarCustomization taxiCust, burrelCust, fireCust; // what the cars on the road wear

    void Respawn(const Object& point); // the truck comes back at this point
    // The level's own bar, if it has one; the HUD shows how far the truck really is.
    Ref<Rectangle> progressBar;
    float nowPosition = 1; // pieces of the road
    void RecalcProgress();
};
