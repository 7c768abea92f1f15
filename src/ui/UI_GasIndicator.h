#pragma once
#include "engine/core/Component.h"
#include <string>

class Image;
class Text;

// How much fuel there is, and when the next unit comes.
class UI_GasIndicator : public Component
{
public:
    static bool isFull();
    void GasUse();
    void UpdateVisual();
    void TimerUpdate();
    static std::string SecondsToString(int secs); // 09

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Routine Refresh();
    Ref<Text> timeText, countText;
    Ref<Image> filler;
    RoutineHandle refresh;
};
