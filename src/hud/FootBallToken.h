#pragma once
#include "hud/PursuitDelay.h"

class GroundMark;

// Ring on the ground below the ball; the higher the ball, the larger the ring.
class FootBallToken : public PursuitDelay
{
public:
    Ref<GroundMark> renderer;

private:
    void OnLateFrame() override;
};
