#pragma once
// The lessons of the garage, one at a time between real races: a better car, a box, a new colour, and the challenges.
// The garage lies in the dark, and only the button to press next can be seen and pressed. What opens by itself comes
// first; a button that never shows up ends its lesson, so nobody is locked in.
#include "engine/core/Component.h"
#include "profile/PlayerScriptCariera.h"

class Fade;
class Preloader;
class Rectangle;
class Text;
class TutorialHand;

struct ShopTutorialStep
{
    std::string press;  // path of the button; with ":2" at its end its third child; "A|B" is the first that is there
    std::string says;   // key of the sheet "tutor"
    bool opens = false; // the covers over the play menu's entries go
    bool video = false; // it takes one; who leaves that early is asked once more
    bool skips = false; // the time of a box; over when that ends by itself
};

struct ShopLesson
{
    PlayerScriptCariera::Tutorials id = PlayerScriptCariera::Tutorials::UpgradeCar;
    std::vector<ShopTutorialStep> steps;
    int laps = 0; // above 0: it is a race, and has no steps
};

class ShopTutorial : public Component
{
public:
    // The next lesson, each time the player comes into the garage. True: a race, and the loading screen stays.
    static bool RunNext();
    static bool IsRunning() { return instance && instance->Owner().IsActive(); }
    static bool IsPointing() { return IsRunning() && instance->target; } // at what to press now
    static void BeginAnew() { begun = PlayerScriptCariera::Tutorials::Intro, hasTriedAgain = false; }
    // True once: whoever won no box drives the same race again, but only one in all, as some never win.
    static bool TakeAnotherTry() { return !std::exchange(hasTriedAgain, true); }

private:
    void OnLateFrame() override;
    Routine RunTutorial(int lesson);
    Routine Prepare(PlayerScriptCariera::Tutorials id);
    Routine Launch(int step);
    Routine AskAgain(int step);
    void Point(Object* at); // none: at nothing
    void LaunchRace(const ShopLesson& race);
    void FinishTutorial(PlayerScriptCariera::Tutorials id);
    Object* Find(const std::string& path) const;
    bool CanBePressed(const Object& button) const;
    void ShowShade(const Rectangle* hole);
    void PutPlate(const Rectangle& place);

    std::vector<ShopLesson> lessons;                  // in their order
    Ref<Rectangle> above, below, leftSide, rightSide; // dark, around the button
    Ref<Fade> shade;
    Ref<Rectangle> plate;
    Ref<Text> plateText;
    Ref<TutorialHand> hand;
    Ref<Object> target, opening; // what to press, and where it is not dark
    float covered = 0;           // seconds that something lies over it
    int current = 0;
    bool wasPressed = false, isResting = false;
    bool isGift = false; // the box: he has won none
    static inline Ref<ShopTutorial> instance;
    static inline PlayerScriptCariera::Tutorials begun = PlayerScriptCariera::Tutorials::Intro; // the last race
    static inline bool hasTriedAgain = false;
    static inline Ref<Preloader> onItsWay; // into a race
};
