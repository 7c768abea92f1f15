#pragma once
// Short texts that describe the use of a power-up, so that every device can show the same effect. They also come from
// remote clients: a text that doesn't match the format exactly is rejected.
#include "engine/maths/Maths.h"
#include <optional>
#include <string>
#include <vector>

struct FireUse // a shot
{
    int target = -1; // participant index, -1 for none, -2 for the ball
    int push = 0;    // three random bytes, one for each axis
    float damage = 0;
    float hitTime = -1; // round time in seconds

    std::string Text() const;
    static std::optional<FireUse> Read(const std::string& text);
};

struct DropUse // a mine or puddle
{
    int owner = -1; // participant index
    int object = 0; // from CarScript::abstractIndex of the owner's car
    Vector3 place{0};
    float lifeTime = 0; // seconds
    float value = 0;    // damage of a mine, or seconds that a puddle affects a car

    std::string Text() const;
    static std::optional<DropUse> Read(const std::string& text);
};

namespace PowerUpText
{
std::string Number(float value); // decimal notation, without an exponent
}
