#include "combat/HP_bar.h"

#include "engine/drawing/Model.h"
#include "profile/Neighbours.h"

static constexpr int Points = 10;
static constexpr float PointStep = 0.135f; // metres
static constexpr float ShownTime = 1;      // seconds

void HP_bar::OnStarted()
{
    if (Neighbours::IsInGarage() && Owner().Parent())
        Owner().Parent()->Destroy();
}

void HP_bar::OnLateFrame()
{
    constexpr float above = 2.6f; // metres over the car
    Object* const panel = Owner().Parent();
    if (backRend->IsOn())
        panel->SetPose(panel->Parent()->Position() + Up * above, LookAlong({0, 1, -1}));
}

void HP_bar::InitHPBar()
{
    const Vector3 first = frontPointEtalon->LocalPosition() + Vector3(-0.005f, 0.005f, 0);
    for (int i = 0; i < Points; ++i)
    {
        Object& point = Copy(*frontPointEtalon, &Owner());
        point.SetLocalPosition(first - Right * PointStep * float(i));
        point.SetLocalRotation(NoTurn);
        hpPoints.emplace_back(point.Get<Model>());
    }
    frontPointEtalon->Destroy();
    backRend->SetOn(false);
    Light(0);
    nowShowed = Points;
}

int HP_bar::GetVisiblePointsCount() const
{
    return hp > 0 ? std::max(1, Truncate(hp * Points)) : 0;
}

void HP_bar::SetHP(float share)
{
    hp = Clamp01(share);
    animation.Stop();
    if (Owner().IsActive())
        animation = StartRoutine(ChangeValueAnimation());
}

void HP_bar::Light(int count)
{
    for (int i = 0; i < int(hpPoints.size()); ++i)
        hpPoints[std::size_t(i)]->SetOn(i < count);
}

Routine HP_bar::ChangeValueAnimation()
{
    co_yield NextFrame();
    if (!backRend->IsOn())
    {
        backRend->SetOn(true);
        Light(nowShowed); // as it was before
    }
    nowShowed = GetVisiblePointsCount();
    Light(nowShowed);
    co_yield Seconds(ShownTime);
    backRend->SetOn(false);
    Light(0);
}

void HP_bar::Remove()
{
    Owner().SetActive(false);
    if (Object* panel = Owner().Parent())
        panel->Destroy();
}

DESCRIBE(HP_bar, Component, frontPointEtalon, backRend);
