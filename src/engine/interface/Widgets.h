#pragma once
// What players press, switch, drag and type into.
#include "engine/interface/Image.h"
#include "engine/interface/Pointer.h"

class Button : public Component, public PointerReceiver
{
public:
    bool interactable = true; // false: looks off and does nothing
    bool hurries = false;     // takes every tap, also of who hammers without looking
    Signal<> onTap;           // after the actions from data

    void Tap(); // as if a finger did it
    bool IsPressed() const { return pressed; }
    float Depth() const { return depth; } // 0 up, 1 down; moves there
    void Show(bool isPressed);            // for whoever knows better than the finger that came down
    void OnPress(const Pointer&) override { Show(interactable); }
    void OnRelease(const Pointer&) override { Show(false); }
    void OnTap(const Pointer&) override { Tap(); }
    std::size_t Says() const override;

private:
    void OnFrame() override;
    void OnEnabled() override { ++times; }
    void OnDisabled() override;
    Actions tap;
    std::size_t times = 0; // that it came
    bool pressed = false;
    float depth = 0, since = 1;
};

class Toggle : public Component, public PointerReceiver
{
public:
    bool interactable = true;
    Signal<bool> onChanged;
    bool Value() const { return value; }
    void SetValue(bool on);               // tells everybody, if it differs
    float Place() const { return place; } // of the knob, 0 off to 1 on

private:
    void OnTap(const Pointer&) override;
    std::size_t Says() const override { return 1; }
    void OnFrame() override;
    void OnEnabled() override { place = value; }
    bool value = false;
    Actions changed;
    float place = 0;
    double tappedAt = -1; // unscaled seconds
};

class Text;

class Slider : public Component, public PointerReceiver
{
public:
    bool interactable = true;
    static constexpr float Knob = 56; // its width, units
    float low = 0, high = 1;
    bool whole = false; // only whole numbers
    Signal<float> onChanged;
    float Value() const { return value; }
    void SetValue(float to); // clamped; tells everybody, if it differs
    float Share() const { return high > low ? (value - low) / (high - low) : 0; }
    void SetShare(float share) { SetValue(low + share * (high - low)); }

private:
    void OnTap(const Pointer& pointer) override { Follow(pointer); }
    std::size_t Says() const override { return 1; }
    bool WantsDrags() const override { return true; }
    void OnDrag(const Pointer& pointer) override { Follow(pointer); }
    void Follow(const Pointer& pointer);
    float value = 0;
    Actions changed;
};

// One line that players type. What they type is never read for tags. With a gamepad it goes as on arcade machines: up
// and down change the last letter, right adds one, left takes it away.
class TextInput : public Component, public PointerReceiver
{
public:
    Ref<Text> shown;     // the first text here or below, if none
    int longest = 20;    // letters
    bool always = false; // there is nothing else to do where it is: enter and escape don't end it
    Signal<const std::string&> onChanged, onDone;
    const std::string& GetText() const { return text; }
    void SetText(std::string_view words); // tells everybody, if it differs
    bool IsTyping() const { return typing == this; }
    static bool IsAnyTyping() { return bool(typing); }
    void StartTyping();
    void TypeAnew(); // a letter takes the place of the old text; backspace, right and a gamepad go on at its end
    void StopTyping();

private:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override { StopTyping(); }
    void OnTap(const Pointer&) override
    {
        if (!IsTyping()) // else the old text would no longer give way
            StartTyping();
    }
    std::size_t Says() const override { return 1; }
    void Show();
    bool Erases();
    Vector2 Pushed(); // by a gamepad
    void Turn(std::string& words, Vector2 way);
    std::string text;
    Actions changed, done;
    float since = 0;                     // for the caret
    Vector2 pushed{0, 0};                // the gamepad's cross or stick
    float untilNext = 0;                 // seconds, while it is held
    float untilErased = 0;               // the same for backspace
    bool isOld = false;                  // the text goes with the first letter
    static inline Ref<TextInput> typing; // one at a time
};
