#pragma once
#include "framework/core/GlobalContext.h"
#include "framework/timing/Timing.h"

namespace Dromvex::Client
{
// Finds its way through the menus into online rounds and drives them, one after the other, without a person. Runs while
// NetworkSettings.json says "AutoPlay": true; the log tells each step.
class Autoplay : public Vek::BaseManager<Autoplay>
{
public:
    static void BeginIfWanted();
    Autoplay();

private:
    void OnFrame();
    static const char* StepInGarage(); // what it did
    static const char* StepInRound();  // none: nothing
    int skipFr = 100;                  // frames until the next step
    Vek::TimingUpdate _update;
};
}
