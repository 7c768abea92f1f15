#pragma once
#include "engine/drawing/Effect.h"

// Where bots are going, as lines over the road: yellow to the next point, then blue, red behind them, and a green box
// around the last one. And what a level places unseen: start places, yellow, with black lines to where a treasure that
// falls there may be brought; spawners in the colour of their first orb; the way of the camera that waits for the
// player.
class BotWays : public Effect
{
public:
    static void Switch(); // on, for all scenes to come, and off again

private:
    void AddTo(Blends& blends) const override;
};
