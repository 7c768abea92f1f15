#pragma once
#include "hud/UsefulItem.h"

// Arrow to the ball. Hidden close to the ball, where it isn't needed.
class FootBallUsefullItem : public UsefullItemDistance
{
    void UpdateInterestPoint() override;
};
