#pragma once
// A player who has never seen the game and doesn't read texts: presses what the tutorial hand points at, taps where a
// tap is requested, and drives where the arrow points.
#include "../Person.h"

class Object;

class Pupil
{
public:
    enum class Hands
    {
        Fingers,
        Keys,
        Gamepad
    };
    Hands hands = Hands::Fingers;
    int controlCard = 0;   // controls to choose: 0 arrows, 1 wheel, 2 stick, 3 large arrows
    bool isClumsy = false; // tries other keys and taps before each correct input
    Person person;
    std::function<void(const char*)> onLook; // called before most presses, for example to take a screenshot

    void Act(); // reacts once to what is on the screen; lets game time pass
    void ReleaseControls();
    bool WaitUntil(std::string_view what, float seconds, const std::function<bool()>& isTrue); // calls Act() until then

private:
    bool Press(std::string_view path);
    bool PressHighlighted();
    void FollowHand(const Object& target, bool isHeld);
    void Steer(float heading);
    bool Fumble(const Object& target);
    const Object *lastTarget = nullptr, *lookedAt = nullptr; // only compared, never dereferenced
    void SetKey(Key key, bool down);
    Key heldKey = Key::None;
    int fumbles = 0, looks = 0, turning = 0;
    bool isFingerDown = false;
    Vector2 lastPlace{0, 0};
};
