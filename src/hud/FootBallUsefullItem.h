#pragma once
#include "hud/UsefulItem.h"

class Model;

// Points to the ball. It fades close to it: nobody needs an arrow to what he touches.
class FootBallUsefullItem : public UsefulItem
{
private:
    void UpdateInterestPoint() override;
    void OnLateFrame() override;
    Ref<Object> marker; // runs ahead, the further away the ball is
};
