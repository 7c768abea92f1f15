#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Button;
enum class ButtonKind : uint8_t;

// Keyboard and gamepad navigation for the buttons below its object: arrows move the focus, Enter presses the focused
// button, and Back the back button. Ignores buttons that are hidden, covered or disabled, so the topmost window gets
// the input.
class KeyMenu : public Component
{
public:
    Ref<Button> first; // initially focused; while it can't be pressed, the primary (orange) button is used instead
    Ref<Button> back;
    bool scrolls = false;            // scroll the list to the focused button
    bool leadsOn = false;            // pressing a tile or the open tab moves the focus to the action, such as "Upgrade"
    bool opensAutomatically = false; // opened by the game, not the player: ignores keys at first
    bool remembers = false;          // restore the focus when a window on top has closed, or the menu reappears
    void ResetFocus() { left = nullptr, Choose(nullptr); } // moves the focus back to the first button
    static bool CanBePressed(const Button* button);        // visible, enabled and not covered
    static bool WantsToContinue();                         // a key was pressed that has the effect of "tap to continue"
    static bool WantsToDrive();                            // the player already holds the throttle
    static bool HandlesBack();                             // a menu handles the Back key at the moment
    static bool IsBackFree();                              // Back was pressed in this frame, and no menu handles it
    static void BringIntoView(const Button& button); // scrolls its list to show the button and part of the next item

private:
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override { Leave(); }
    void Leave(); // clears the focus, but keeps it in `left` if the menu remembers it
    void LeaveOrRestoreFocus();
    void Choose(Button* button);
    bool FocusActionButton(); // moves the focus from a tile that was just pressed to its action button
    Vector2 Direction();      // direction of an arrow key pressed in this frame, or of the stick
    Button* Move(Button* from, Vector2 direction); // returns the focused button, or null
    bool NeedsVisibleFocus(const Button* now) const;
    void ShowFocus(Button* now);
    Button* Next(Button& from, Vector2 direction) const;
    Button* Any() const;
    Button* PrimaryButton() const;
    Button* First(ButtonKind kind) const;
    bool IsOnTab() const; // the focus is on the open tab
    bool IsQuestion() const;
    bool IsInUse() const;
    bool TurnsPage();
    void ScrollOn(float up);
    Ref<Button> chosen, left; // the focused button, and the one that gets the focus back, see `remembers`
    Ref<Object> frame;        // border around the focused button; null until the focus becomes visible
    bool wasPushed = false;   // the stick must return to the centre before it moves the focus again
    bool hasPicked = false;   // a tile was pressed in the previous frame
    double shownAt = 0;       // unscaled seconds
};

// Makes the buttons below its object reachable from every KeyMenu that is visible at the same time.
class SharedKeys : public Component
{
};
