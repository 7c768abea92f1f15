#pragma once
// The short texts from which every device shows the same use of a power-up. They come from peers, too: a text that is
// not exactly as it should be is no use at all.
#include "engine/maths/Maths.h"
#include <optional>
#include <string>
#include <vector>

struct FireUse // one shot
{
    int target = -1;    // participant, or -1 none, -2 the ball
    int push = 0;       // three random bytes
    float damage = 0;   // for the target
    float hitTime = -1; // on the round's clock

    std::string Text() const;
    static std::optional<FireUse> Read(const std::string& text);
};

struct DropUse // something left behind
{
    int owner = -1; // participant
    int object = 0; // of the owner's car, a running number
    Vector3 place{0};
    float lifeTime = 0; // seconds
    float value = 0;    // a mine's damage; the seconds that oil works

    std::string Text() const;
    static std::optional<DropUse> Read(const std::string& text);
};

namespace PowerUpText
{
std::string Number(float value); // up to seven digits, never with an exponent
}
