#include "combat/HP_bar.h"

#include "engine/core/Clock.h"
#include "engine/interface/Image.h"

static constexpr float ShownTime = 1;     // seconds after a hit
static constexpr float LeastShown = 0.1f; // of somebody who still lives
static constexpr float Worried = 0.6f, Weak = 0.25f;
static constexpr unsigned Whole = 0xC6FF6B; // lighter than grass, on which a full bar would look empty

void HP_bar::SetHP(float share)
{
    if (stepTime <= 0)
        washp = hp;
    hp = Clamp01(share);
    washp = std::max(washp, hp);
    stepTime = ShownTime;
    left->fill = hp > 0 ? std::max(hp, LeastShown) : 0;
    left->color = Color::Hex(hp < Weak ? 0xFF4D4D : hp < Worried ? 0xFFC83D : Whole);
    lost->fill = washp;
}

void HP_bar::OnFrame()
{
    if (stepTime > 0 && (stepTime -= Clock::FrameTime()) <= 0)
        lost->fill = 0;
}

DESCRIBE(HP_bar, Component, left, lost);
