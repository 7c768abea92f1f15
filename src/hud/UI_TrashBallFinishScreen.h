#pragma once
#include "engine/core/Component.h"

class Text;

// The player's place, large, between the finish and the results.
class UI_TrashBallFinishScreen : public Component
{
public:
    void InitThis();

private:
    Routine ShowPlace();
    Ref<Text> message, positionValue;
    Ref<Object> animatedRoot;
};
