#pragma once
// Buttons, toggles, sliders and text fields.
#include "engine/interface/Image.h"
#include "engine/interface/Pointer.h"

class Button : public Component, public PointerReceiver
{
public:
    bool interactable = true;     // false: ignores taps; a ButtonFace then looks disabled, a TabFace selected
    bool acceptsFastTaps = false; // true: no protection from accidental taps, see Interface.h
    Signal<> onTap;               // raised after the actions from data

    void Tap(); // does what a tap does, even if the button is hidden or the interface is blocked
    bool IsPressed() const { return pressed; }
    float Depth() const { return depth; } // 0: up, 1: down; animated
    void Show(bool isPressed);            // for components that override whether it looks pressed
    void OnPress(const Pointer&) override { Show(interactable); }
    void OnRelease(const Pointer&) override { Show(false); }
    void OnTap(const Pointer&) override { Tap(); }
    std::size_t TapMeaning() const override;

private:
    void OnFrame() override;
    void OnEnabled() override { ++times; }
    void OnDisabled() override;
    Actions tap;
    std::size_t times = 0; // how often it was enabled; a button that reappears counts as a new one for TapMeaning
    bool pressed = false;
    float depth = 0, since = 1;
};

class Toggle : public Component, public PointerReceiver
{
public:
    bool interactable = true;
    Signal<bool> onChanged;
    bool Value() const { return value; }
    void SetValue(bool on);               // notifies listeners if it changes
    float Place() const { return place; } // of the knob, from 0 (off) to 1 (on)

private:
    void OnTap(const Pointer&) override;
    std::size_t TapMeaning() const override { return 1; }
    void OnFrame() override;
    void OnEnabled() override { place = value; }
    bool value = false;
    Actions changed;
    float place = 0;
    double tappedAt = -1; // unscaled time
};

class Text;

class Slider : public Component, public PointerReceiver
{
public:
    bool interactable = true;
    static constexpr float Knob = 56; // width in units
    float low = 0, high = 1;
    bool whole = false; // only whole numbers
    Signal<float> onChanged;
    float Value() const { return value; }
    void SetValue(float to); // clamped; notifies listeners if it changes
    float Share() const { return high > low ? (value - low) / (high - low) : 0; }
    void SetShare(float share) { SetValue(low + share * (high - low)); }

private:
    void OnTap(const Pointer& pointer) override { Follow(pointer); }
    std::size_t TapMeaning() const override { return 1; }
    bool WantsDrags() const override { return true; }
    void OnDrag(const Pointer& pointer) override { Follow(pointer); }
    void Follow(const Pointer& pointer);
    float value = 0;
    Actions changed;
};

// A text field with one line, which shows tags as plain text. With a gamepad it works as on arcade machines: up and
// down change the last character, right adds one, left deletes it.
class TextInput : public Component, public PointerReceiver
{
public:
    Ref<Text> shown;     // null: the first Text on this object or below it
    int longest = 20;    // characters
    bool always = false; // true: Enter and Escape don't end the input, for windows that only ask for a text
    Signal<const std::string&> onChanged, onDone;
    const std::string& GetText() const { return text; }
    void SetText(std::string_view words); // notifies listeners if it changes
    bool IsTyping() const { return typing == this; }
    static bool IsAnyTyping() { return bool(typing); }
    void StartTyping();
    // Starts the input. Typing replaces the old text, but backspace, the right arrow key and a gamepad edit its end.
    void StartReplacing();
    void StopTyping();

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { StopTyping(); }
    void OnTap(const Pointer&) override
    {
        if (!IsTyping()) // starting again would undo StartReplacing
            StartTyping();
    }
    std::size_t TapMeaning() const override { return 1; }
    void Show();
    bool Erases();
    Vector2 Pushed(); // direction on the gamepad
    void Turn(std::string& words, Vector2 way);
    std::string text;
    Actions changed, done;
    float since = 0;                     // for the blinking caret
    Vector2 pushed{0, 0};                // direction of the D-pad or stick in the previous frame
    float untilNext = 0;                 // seconds until a direction that is held repeats
    float untilErased = 0;               // seconds until backspace repeats while it is held
    bool isOld = false;                  // the first character will replace the text
    static inline Ref<TextInput> typing; // the one that receives the input, or null
};
