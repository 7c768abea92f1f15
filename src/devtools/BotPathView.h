#pragma once
#include "engine/drawing/Effect.h"

// A debug view of bots and invisible level objects. A yellow line leads from each bot to its next point. In races and
// treasure hunts, the rest of the path is blue, the part behind the bot is red, and the last point has a green box. In
// trashball, a red line leads to the car that the bot hunts.
//
// Spawn points, and the points where treasures land, are yellow. Black lines lead from landing points to delivery
// places. Spawners have the colour of their first pick-up. The white line is the path of the camera before the start.
class BotPathView : public Effect
{
public:
    static void Switch(); // toggles the view; it stays on in later scenes

private:
    void AddTo(Blends& blends) const override;
};
