#include "rendering/Vignette.h"

#include "combat/DamagerRootNode.h"
#include "engine/core/Clock.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/maths/Maths.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"

void Vignette::OnFrame()
{
    VignettePower = Clamp(VignettePower, 0, 6);
    if (!edge)
        edge = Owner().Add<DarkEdge>();
    edge->power = VignettePower;
}

void Vignette::OnDisabled()
{
    if (edge)
        edge->power = 0;
}

void HurtVignette::OnFrame()
{
    const CarScript* car = RoundView::Now().MyCar();
    const float now = car && !car->isDestroyed ? car->GetRootNode()->currentHP() / car->GetRootNode()->maxHP() : -1;
    constexpr float slight = 0.01f; // fraction of the car's health
    rest -= Clock::FrameTime();
    if (now >= 0 && health - now > slight)
    {
        power = std::max(power, strongest * Clamp01(0.3f + 1.4f * (health - now)));
        rest = steady;
    }
    health = now;
    if (rest <= 0)
        power = MoveTowards(power, 0, strongest / fade * Clock::FrameTime());
    Owner().Get<Vignette>()->VignettePower = std::max(calm, power);
}

DESCRIBE(Vignette, Component, VignettePower);
DESCRIBE(HurtVignette, Component, strongest, steady, fade);
