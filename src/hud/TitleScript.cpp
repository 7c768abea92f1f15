#include "hud/TitleScript.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/HP_bar.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "hud/FreeView.h"
#include "hud/GUIinGame2.h"
#include "hud/UI_FootballInterface.h"
#include "profile/Library.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "ui/ShownName.h"
#include "vehicle/CarScript.h"

TitleScript* TitleScript::Over(CarScript& car, const std::string& name, const Color& color)
{
    const GUIinGame2* const hud = GUIinGame2::instance.Get();
    const Object* const prefab = FindTemplate(Library::instance().titlePrefab);
    if (!hud || !prefab)
        return nullptr;
    TitleScript& title = *Copy(*prefab, hud->titles.Get()).Get<TitleScript>();
    title.target = car.Owner();
    title.text->SetText(ShownName(name));
    const Driver* const driver = car.GetDriver();
    const bool isOfTeam = driver && driver->teamIndex > 0 && RoundView::Now().MyCar() != &car;
    title.text->color = isOfTeam ? UI_FootballInterface::OnDark(driver->teamIndex) : color;
    car.GetRootNode()->hpBar = title.health;
    return &title;
}

void TitleScript::OnFrame()
{
    if (!target)
        return Owner().Destroy();
    const CarScript* const me = RoundView::Now().MyCar();
    const bool isMine = me && target == &me->Owner();
    const bool hides = target->Layer() == Constants::LayerNitro && !isMine; // in stealth mode
    text->SetOn(!hides);
    health->Owner().SetActive(!hides);
    const CarScript* const car = target->Get<CarScript>();
    text->icon = car ? RoundView::Now().NameIcon(*car) : "";

    constexpr float FadeTime = 0.2f; // seconds
    rank = isMine ? Mine : !text->icon.empty();
    isShown = !hides && (HasName() || health->IsShown()) && !GivesWay();
    if (FreeView* const view = FreeView::current.Get(); view && isMine && HasName())
        view->myName = Area();
    alpha = MoveTowards(alpha, isShown, Clock::FrameTime() / FadeTime);
}

bool TitleScript::HasName() const
{
    return !text->GetText().empty();
}

Rect TitleScript::Area() const
{
    const Rect &name = Rectangle::Of(text->Owner()).Pixels(), &bar = Rectangle::Of(health->Owner()).Pixels();
    if (!HasName())
        return bar;
    return {name.x, bar.y, name.width, name.Top() - bar.y};
}

bool TitleScript::GivesWay() const
{
    const Rect area = Area();
    const FreeView* const view = FreeView::current.Get();
    if (view && (!view->Contains(area) || (rank < Mine && view->MyCar().Overlaps(area))))
        return true;
    const Object& all = *Owner().Parent();
    bool isBefore = true; // true for the tags before this one
    for (int i = 0; i < all.ChildCount(); i++)
    {
        const TitleScript* const other = all.Child(i).Get<TitleScript>();
        if (other == this)
            isBefore = false;
        else if (other && other->isShown && other->Area().Overlaps(area) &&
                 (other->rank > rank || (other->rank == rank && isBefore)))
            return true;
    }
    return false;
}

DESCRIBE(TitleScript, OverObject, text, health);
