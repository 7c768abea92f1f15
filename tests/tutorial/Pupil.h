#pragma once
// Somebody who has never seen the game. He can't read: he presses what the hand shows, taps where a tap is asked for,
// and drives where the arrowhead or a light leads him.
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
    int controlCard = 0;   // which of the ways to steer he takes
    bool isClumsy = false; // before each right thing he does a wrong one
    Person person;
    std::function<void(const char*)> onLook; // he looks longer at some things

    void Act();   // one look at the screen, and what follows from it; takes some time
    void LetGo(); // of everything
    bool WaitUntil(std::string_view what, float seconds, const std::function<bool()>& isTrue); // and acts meanwhile

private:
    bool Press(std::string_view path);
    bool PressBrightOne();
    void FollowHand(const Object& target, bool isHeld);
    void Steer(float heading);
    bool Fumble(const Object& target);
    const Object *lastTarget = nullptr, *lookedAt = nullptr; // only to compare
    void SetKey(Key key, bool down);
    Key heldKey = Key::None;
    int fumbles = 0, looks = 0, turning = 0;
    bool isFingerDown = false;
    Vector2 lastPlace{0, 0};
};
