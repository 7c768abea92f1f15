#pragma once
#include "modes/MapInfo.h"
#include "profile/CarCustomization.h"

class Rectangle;

// MapInfo of a delivery level: also lists the sections of its road and the looks of the other cars.
class EndlessMap_Info : public MapInfo
{
public:
    struct Settigs // a section of the road
    {
        int sectionIndex = 0; // index into Generator::_listOfSectionPrafab
        int count = 0;        // number of obstacles
        bool water = false;
    };
    std::vector<Settigs> LevelSettings; // in driving order, between the first section and the depot

    float truckSpeed = 26, truckPower = 8;           // m/s, m/s²
    float truckHandling = 0.3f;                      // fraction of the steering angle that is left at top speed
    CarCustomization taxiCust, burrelCust, fireCust; // looks of the cars on the road

    void Respawn(const Object& point); // sets where the truck respawns
    // Progress bar in the level itself. No level has one: the HUD shows the truck's progress.
    Ref<Rectangle> progressBar;
    float nowPosition = 1; // in sections of the road
    void RecalcProgress();
};
