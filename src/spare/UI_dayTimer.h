#pragma once
#include "engine/core/Component.h"

// Countdown to a date in days, hours and minutes, for the text on the same object.
class UI_dayTimer : public Component
{
public:
    int year = 2016, month = 11, day = 20;

private:
    void OnEnabled() override;
    void OnDisabled() override { StopRoutines(); }
    Routine Count();
};
