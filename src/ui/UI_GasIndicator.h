#pragma once
#include "engine/core/Component.h"
#include <string>

class Image;
class Text;

// Fuel gauge with the time until the next unit.
class UI_GasIndicator : public Component
{
public:
    static bool isFull();
    void GasUse();
    void UpdateVisual();
    void TimerUpdate();
    static std::string SecondsToString(int secs); // two digits

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Routine Refresh();
    Ref<Text> timeText, countText;
    Ref<Image> filler;
    RoutineHandle refresh;
};
