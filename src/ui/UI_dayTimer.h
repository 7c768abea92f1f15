#pragma once
#include "engine/core/Component.h"

// On a text: days, hours and minutes until a date, and zero after it.
class UI_dayTimer : public Component
{
public:
    int year = 2016, month = 11, day = 20;

private:
    void OnEnabled() override;
    void OnDisabled() override { StopRoutines(); }
    Routine Count();
};
