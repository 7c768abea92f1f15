#include "hud/OtherPlayersIndicator.h"

#include "app/Constants.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Rectangle.h"
#include "hud/FreeView.h"
#include "hud/MinimapTokenScript.h"
#include "modes/GameMissionController.h"
#include "round/RoundView.h"
#include "vehicle/CarMaterialManager.h"
#include "vehicle/CarScript.h"

void OtherPlayersIndicator::OnCreated()
{
    current = this;
}

void OtherPlayersIndicator::AddTarget(CarScript& newTarget)
{
    Object& arrow = Copy(*arrowSprite, &Owner(), /*active*/ false);
    if (const CarMaterialManager* paint = newTarget.Owner().Get<CarMaterialManager>())
        arrow.Get<MapArrow>()->color = paint->color;
    targets.push_back({newTarget.Owner(), arrow});
}

void OtherPlayersIndicator::RemoveTarget(const CarScript& remTarget)
{
    for (Pair& pair : targets)
        if (pair.target == &remTarget.Owner())
            pair.target = nullptr;
}

void OtherPlayersIndicator::OnLateFrame()
{
    for (const Pair& pair : targets)
        if (pair.target)
            pair.arrow->SetActive(Point(*pair.arrow, *pair.target));
        else
            pair.arrow->Destroy();
    std::erase_if(targets, [](const Pair& pair) { return !pair.target; });
}

// During the briefing, the camera flies over the level, and the arrows would make no sense.
static bool IsBriefing()
{
    const GameMissionController* const round = GameMissionController::Instance();
    return round && !round->HasBegun() && round->isWaitForTapBriffing;
}

bool OtherPlayersIndicator::Point(Object& arrow, const Object& target) const
{
    const CarScript* const me = RoundView::Now().MyCar();
    const Camera* const camera = Camera::First();
    const float distance = me ? Distance(me->Owner().Position(), target.Position()) : farthest;
    const bool hides = !target.IsActive() || target.Layer() == Constants::LayerNitro; // in stealth mode
    if (!camera || hides || distance >= farthest || IsBriefing())
        return false;
    const Vector3 seen = camera->ToScreen(target.Position());
    const Vector2 middle = Canvas::ScreenSize() / 2.f;
    const Vector2 way = (Canvas::ToUnits(Vector2(seen)) - middle) * (seen.z < 0 ? -1.f : 1.f);
    if (std::abs(way.x) <= middle.x && std::abs(way.y) <= middle.y)
        return false;
    const Vector2 share = glm::abs(way) / (middle - inset);
    const Vector2 edge = middle + way / std::max(share.x, share.y);
    const float unit = Canvas::PixelsPerUnit(), room = inset * unit;
    const Rect wanted{edge.x * unit - room, edge.y * unit - room, 2 * room, 2 * room};
    const Vector2 place = (FreeView::current ? FreeView::current->FindFreeArea(wanted) : wanted).Middle() / unit;
    Rectangle::Of(arrow).SetAnchoredPosition(place - middle);
    const Quaternion turn = Turn(std::atan2(-way.x, way.y) * ToDegrees, Forward);
    arrow.SetLocalRotation(turn);
    arrow.SetLocalScale(Vector3(1 - distance / farthest / 2));
    const CarScript* const first = RoundView::Now().LeadingCar();
    Object& cup = arrow.Child(0);
    cup.SetActive(first && &first->Owner() == &target);
    cup.SetLocalRotation(Inverse(turn)); // keeps it upright
    return true;
}

DESCRIBE(OtherPlayersIndicator, Component, arrowSprite, farthest, inset);
