#include "combat/HP_bar.h"

#include "engine/core/Clock.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"

void HP_bar::SetHP(float share)
{
    constexpr double shown = 1; // seconds
    end = Clock::Now() + shown;
    const auto lit = std::size_t(GetVisiblePointsCount(share));
    for (std::size_t i = 0; i < hpPoints.size(); ++i)
        hpPoints[i]->SetOn(i < lit);
}

int HP_bar::GetVisiblePointsCount(float share)
{
    constexpr int points = 10;
    return share > 0 ? std::clamp(Truncate(share * points), 1, points) : 0;
}

bool HP_bar::IsShown() const
{
    return Clock::Now() < end;
}

void HP_bar::OnFrame()
{
    Owner().Get<Fade>()->alpha = IsShown();
}

DESCRIBE(HP_bar, Component, hpPoints);
