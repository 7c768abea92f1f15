#pragma once
// A lesson of the garage: a list of steps over all of it. The garage lies in the dark, and only what to press next can
// be seen and pressed; what opens by itself comes first.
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
    void ButtonPlay();               // ends the step, and presses the loading screen's
    void HideBackPanel(bool isHide); // the dark
    static bool IsRunning() { return running && running->Owner().IsActive(); }
    static bool IsPointing();     // at a button to press now
    static bool IsPointingBack(); // at one that leads back: the back key presses it
    static bool LocksGarage();    // nothing can be pressed but what it points at

    // --- the races between the lessons
    static void BeginAnew() { lastRace = Tutorials::Intro, hasTriedAgain = false; }
    // True once: whoever won no box drives the same race again, but only one in all, as some never win.
    static bool TakeAnotherTry() { return !std::exchange(hasTriedAgain, true); }
    static inline Tutorials lastRace = Tutorials::Intro; // that was begun

private:
    static const ShopTutorialHint* Hint();
    void OnLateFrame() override;
    void OnDisabled() override { Owner().SetActive(false); } // shown again, the garage chooses anew
    Routine Schedule(bool isFirst);
    bool IsFree() const { return currentStep < int(steps.size()) && steps[std::size_t(currentStep)]->isFree; }
    std::vector<Ref<ShopTutorialStep>> steps;
    int currentStep = 0;
    Ref<ShopTutorial> leadsTo;    // once it is learned
    Ref<Object> backPanel, cover; // the dark, and what keeps fingers away
    Ref<Fade> shade;              // of it
    Ref<Canvas> canvas;
    Tutorials id = Tutorials::UpgradeCar;
    bool isOnStart = true; // the next step is the first one
    static inline Ref<ShopTutorial> running;
    static inline bool hasTriedAgain = false;
};
