#pragma once
#include "garage/BoxholdWindow.h"

class Rectangle;

// Who made it. Rolls up once; any tap ends it.
class UI_Credits : public BoxholdUI::BoxholdWindow
{
public:
    void ApplyComand(BoxholdUI::BoxholdCommands command) override;
    void CreditsEnd();

private:
    Routine Roll();
    Ref<Rectangle> words;
    RoutineHandle roll;
};
