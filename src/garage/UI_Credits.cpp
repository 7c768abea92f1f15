#include "garage/UI_Credits.h"

#include "engine/core/Clock.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Rectangle.h"

using namespace BoxholdUI;

void UI_Credits::ApplyComand(BoxholdCommands command)
{
    const bool isOn = command == BoxholdCommands::credits;
    SetVisible(isOn);
    roll.Stop();
    if (isOn)
        roll = StartRoutine(Roll());
}

Routine UI_Credits::Roll()
{
    constexpr float speed = 130; // units per second
    words->shift = {0, -10000};  // off-screen until the height of the text is known
    co_yield NextFrame();
    co_yield NextFrame();
    for (float way = 250; way < words->Height() + Canvas::ScreenSize().y; way += speed * Clock::UnscaledFrameTime())
    {
        words->shift = {0, way - words->Height()};
        co_yield NextFrame();
    }
    CreditsEnd();
}

void UI_Credits::CreditsEnd()
{
    LogInfo("Credits END");
    if (TopCommand() == BoxholdCommands::credits)
        Pop();
}

DESCRIBE(UI_Credits, BoxholdWindow, words, CreditsEnd);
