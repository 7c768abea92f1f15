#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Button;
enum class ButtonKind : uint8_t;

// Lets keys and a gamepad press the buttons below its object: arrows choose one, enter presses it, and the back key
// presses the one that leads back. Only what a finger could press counts, so the uppermost window gets them.
class KeyMenu : public Component
{
public:
    Ref<Button> first; // chosen until an arrow says otherwise; while it is not there, the orange one
    Ref<Button> back;
    bool scrolls = false;                                 // its list follows the chosen button
    bool leadsOn = false;                                 // from a tile of its list to the orange button, which uses it
    bool comesByItself = false;                           // whoever pressed on has to see it first
    bool remembers = false;                               // goes on where it was, once the window over it is gone
    void BeginAnew() { left = nullptr, Choose(nullptr); } // with the first one
    static bool CanBePressed(const Button* button);       // by a finger: it is there, and nothing covers it
    static bool GoesOn();                            // where a tap anywhere would, and there is nothing else to press
    static bool WantsToDrive();                      // his finger is on the gas already
    static bool TakesBack();                         // the back key belongs to one of them now
    static bool IsBackFree();                        // it went down just now, and belongs to none
    static void BringIntoView(const Button& button); // of the list around it, with a piece of what comes next

private:
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override { Leave(); }
    void Leave(); // nothing is chosen, until he comes back
    void LeaveOrComeBack();
    void Choose(Button* button);
    bool GoesToDeed();                             // from a tile that was pressed just now to the button that uses it
    Vector2 Direction();                           // of an arrow that went down just now, or a stick
    Button* Move(Button* from, Vector2 direction); // gives what is chosen then
    void ShowWhatAPresses(Button* now);
    Button* Next(Button& from, Vector2 direction) const;
    Button* Any() const;
    Button* Orange() const;
    Button* First(ButtonKind kind) const;
    bool IsOnTab() const; // the open one
    bool IsQuestion() const;
    bool IsInUse() const;
    bool TurnsPage();
    void ScrollOn(float up);
    Ref<Button> chosen, left; // left: chosen until a window came
    Ref<Object> frame;        // around it, once somebody uses keys
    bool wasPushed = false;   // the stick; it has to come back before it chooses again
    bool hasPicked = false;   // a tile, just now
    double cameAt = 0;        // unscaled seconds
};

// Its buttons belong to every menu that they are seen with.
class SharedKeys : public Component
{
};
