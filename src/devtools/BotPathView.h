#pragma once
#include "engine/drawing/Effect.h"

// A debug view of bots and invisible level objects.
// Bots: a yellow line to the next point, blue lines for the rest of the path, red lines behind the bot, and a green box
// around the last point. In trashball, a red line leads to the car that the bot hunts.
// Spawn points, and the points where treasures land, are yellow. Black lines lead from landing points to delivery
// places. Spawners have the colour of their first pick-up. The white line is the path of the camera before the start.
class BotPathView : public Effect
{
public:
    static void Switch(); // toggles the view; it stays on in later scenes

private:
    void AddTo(Blends& blends) const override;
};
