#pragma once
#include "engine/drawing/Effect.h"

// Where bots are going, as lines over the road: yellow to the next point, then blue, red behind them.
class BotWays : public Effect
{
public:
    static void Switch(); // on, for all scenes to come, and off again

private:
    void AddTo(Blends& blends) const override;
};
