#pragma once
#include "garage/BoxholdWindow.h"

class Rectangle;

// The credits. They scroll once, and any tap closes them.
class UI_Credits : public BoxholdUI::BoxholdWindow
{
public:
    static inline Ref<UI_Credits> instance;
    void ApplyComand(BoxholdUI::BoxholdCommands command) override;
    void CreditsEnd();

private:
    void OnCreated() override { KeepSingleInstance(instance); }
    Routine Roll();
    Ref<Rectangle> words;
    RoutineHandle roll;
};
