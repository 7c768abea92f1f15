#pragma once
#include "engine/core/Component.h"

class ButtonClickReciver : public Component
{
public:
    virtual void ReciveClick(Component& sender) = 0;
    virtual void ReciveUpClick(Component& /*sender*/) {}
};
