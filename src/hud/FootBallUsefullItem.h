#pragma once
#include "hud/UsefulItem.h"

// Points to the ball. It fades close to it: nobody needs an arrow to what he touches.
class FootBallUsefullItem : public UsefullItemDistance
{
    void UpdateInterestPoint() override;
};
