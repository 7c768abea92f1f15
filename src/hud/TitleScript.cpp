#include "hud/TitleScript.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/HP_bar.h"
#include "engine/core/Templates.h"
#include "engine/interface/Text.h"
#include "hud/GUIinGame2.h"
#include "hud/ShownName.h"
#include "modes/GameMissionController.h"
#include "profile/Library.h"
#include "vehicle/CarScript.h"

TitleScript* TitleScript::Over(CarScript& car, const std::string& name, const Color& color)
{
    const GUIinGame2* const hud = GUIinGame2::instance.Get();
    const Object* const prefab = FindTemplate(Library::instance().titlePrefab);
    if (!hud || !hud->titles || !prefab)
        return nullptr;
    TitleScript& title = *Copy(*prefab, hud->titles.Get()).Get<TitleScript>();
    title.target = car.Owner();
    title.text->SetText(ShownName(name));
    title.text->color = color;
    car.GetRootNode()->hpBar = title.health;
    return &title;
}

// Whoever leads is to be known at a glance.
void TitleScript::OnFrame()
{
    if (!target)
        return Owner().Destroy();
    const CarScript* const me = RoundView::Now().MyCar();
    const bool hides = target->Layer() == Constants::LayerNitro && !(me && target == &me->Owner()); // in its stealth
    text->SetOn(!hides);
    health->Owner().SetActive(!hides);
    GameMissionController* const round = GameMissionController::Instance();
    const CarScript* const first = round ? round->LeadingCar() : nullptr;
    text->icon = first && &first->Owner() == target.Get() ? "trophy" : "";
}

DESCRIBE(TitleScript, OverObject, text, health);
