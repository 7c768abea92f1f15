#pragma once
// A garage tutorial: a list of steps on top of the garage. The garage is darkened except for the next button to press,
// and no other button works. Free steps leave the whole garage usable. While a window that opened automatically is on
// top, the tutorial waits.
#include "engine/core/Component.h"
#include "garage/lessons/ShopTutorialStep.h"
#include "profile/PlayerScriptCariera.h"

class Canvas;
class Fade;

class ShopTutorial : public Component
{
public:
    using Tutorials = PlayerScriptCariera::Tutorials;
    void RunTutorial(Tutorials tutorID, int fromStep = 0);
    void NextStep();
    void FinishTutorial();
    void ButtonPlay();               // ends the step and presses the loading screen's play button
    void HideBackPanel(bool isHide); // the dark overlay
    static bool IsRunning() { return running && running->Owner().IsActive(); }
    static bool IsPointing();     // a tutorial points at a button that can be pressed now
    static bool IsPointingBack(); // a tutorial points at a button that leads back; the back key presses it too
    static bool LocksGarage();    // only the button that the tutorial points at can be pressed

    // --- races between the tutorials
    static void BeginAnew() { lastRace = Tutorials::Intro, hasTriedAgain = false; }
    // Returns true only for the first call. A player who quits a race, or wins no box in it, can repeat it. This is
    // possible only once in all tutorials, because some players never win.
    static bool TakeAnotherTry() { return !std::exchange(hasTriedAgain, true); }
    static inline Tutorials lastRace = Tutorials::Intro; // the last race started; Intro if none

private:
    static const ShopTutorialHint* Hint();
    void OnLateFrame() override;
    // When the garage is shown again, it restarts the first tutorial that isn't completed.
    void OnDisabled() override { Owner().SetActive(false); }
    Routine Schedule(bool isFirst);
    bool IsFree() const { return currentStep < int(steps.size()) && steps[std::size_t(currentStep)]->isFree; }
    std::vector<Ref<ShopTutorialStep>> steps;
    int currentStep = 0;
    Ref<ShopTutorial> leadsTo;
    Ref<Object> backPanel, cover; // dark overlay; blocks clicks on the garage
    Ref<Fade> shade;
    Ref<Canvas> canvas;
    Tutorials id = Tutorials::UpgradeCar;
    bool isOnStart = true; // the next step is the first one
    static inline Ref<ShopTutorial> running;
    static inline bool hasTriedAgain = false;
};
