#pragma once
#include "hud/PursuitDelay.h"

class GroundMark;

// The ring on the ground below a flying ball: larger, the higher the ball.
class FootBallToken : public PursuitDelay
{
public:
    Ref<GroundMark> renderer;

private:
    void OnLateFrame() override;
};
