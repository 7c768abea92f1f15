#include "Jet.h"
#include "Blends.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"

void Jet::AddTo(Blends& blends) const
{
    const float time = float(std::fmod(Clock::Now(), 100)), flicker = std::sin(time * 67) + std::sin(time * 111);
    const Vector3 foot = Owner().Position(), way = Owner().Forward() * (length * (1 + 0.12f * flicker));
    blends.Tongue(foot, foot + way, width, Tint::Cover(color), Tint::Cover(core));
}

DESCRIBE(Jet, Effect, length, width, color, core);
