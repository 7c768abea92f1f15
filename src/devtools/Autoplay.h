#pragma once
#include "framework/core/GlobalContext.h"
#include "framework/timing/Timing.h"

namespace Dromvex::Client
{
// Joins and drives one online round after the other without user input. Enabled by "AutoPlay": true in
// NetworkSettings.json; each step is logged.
class Autoplay : public Vek::BaseManager<Autoplay>
{
public:
    static void BeginIfWanted();
    Autoplay();

private:
    void OnFrame();
    static const char* StepInGarage(); // returns a description of the step
    static const char* StepInRound();  // returns null if there is no round
    int skipFr = 100;                  // frames until the next step
    Vek::TimingUpdate _update;
};
}
