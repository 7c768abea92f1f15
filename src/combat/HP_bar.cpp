#include "combat/HP_bar.h"

#include "engine/interface/Image.h"

static constexpr int Points = 10;

void HP_bar::InitHPBar()
{
    for (int i = 0; i < Points; ++i)
        hpPoints.emplace_back(Copy(*frontPointEtalon, backRend.Get()).Get<Shape>());
}

void HP_bar::SetHP(float share)
{
    hp = Clamp01(share);
    change.Stop();
    if (Owner().IsActive())
        change = StartRoutine(ChangeValueAnimation());
}

int HP_bar::GetVisiblePointsCount(float share)
{
    return share > 0 ? std::clamp(Truncate(share * Points), 1, Points) : 0;
}

Routine HP_bar::ChangeValueAnimation()
{
    co_yield NextFrame();
    const auto lit = std::size_t(GetVisiblePointsCount(hp));
    for (std::size_t i = 0; i < hpPoints.size(); ++i)
        hpPoints[i]->SetOn(i < lit);
    co_yield Seconds(2 * stepTime);
}

void HP_bar::OnFrame()
{
    backRend->SetActive(IsShown());
}

DESCRIBE(HP_bar, Component, frontPointEtalon, backRend);
