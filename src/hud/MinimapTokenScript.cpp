#include "hud/MinimapTokenScript.h"

#include "app/Constants.h"
#include "engine/core/Templates.h"
#include "engine/interface/Rectangle.h"
#include "hud/MapZoom.h"
#include "hud/UI_FootballInterface.h"
#include "profile/Library.h"
#include "round/Driver.h"
#include "vehicle/CarMaterialManager.h"
#include "vehicle/CarScript.h"

void MapArrow::Draw(Painter& paint, const Rect& r) const
{
    const auto draw = [&](float size, const Color& tone)
    {
        const auto at = [&](float x, float y) { return r.Middle() + Vector2(x * r.width, y * r.height) * size / 2.f; };
        paint.Polygon({at(0, 1), at(-0.8f, -1), at(0, -0.5f)}, tone);
        paint.Polygon({at(0, 1), at(0, -0.5f), at(0.8f, -1)}, tone);
        // Covers the gap between the antialiased edges of the two halves.
        paint.Polygon({at(0, 0.9f), at(-0.15f, -0.55f), at(0.15f, -0.55f)}, tone);
    };
    draw(1.5f, rim);
    draw(1, color);
}

void MapDiamond::Draw(Painter& paint, const Rect& r) const
{
    const auto draw = [&](float size, const Color& tone)
    {
        const Vector2 half = Vector2(r.width, r.height) * size / 2.f, middle = r.Middle();
        paint.Polygon({middle + Vector2(0, half.y), middle + Vector2(half.x, 0), middle - Vector2(0, half.y),
                       middle - Vector2(half.x, 0)},
                      tone);
    };
    draw(1, Color::Hex(0xF4F6FB));
    draw(0.76f, color);
}

void MinimapTokenScript::Add(CarScript& car, bool isMe)
{
    const Library& library = Library::instance();
    const Object* const prefab = FindTemplate(isMe ? library.MinimapTokenMePrefab : library.MinimapTokenOtherPrefab);
    if (!prefab || !MapZoom::current)
        return;
    MinimapTokenScript& made = *Copy(*prefab, &car.Owner()).Get<MinimapTokenScript>();
    made.Owner().SetName("minimapToken");
    MapArrow& arrow = *made.token->Owner().Get<MapArrow>();
    if (const CarMaterialManager* paint = car.Owner().Get<CarMaterialManager>(); paint && !isMe)
        arrow.color = paint->color;
    if (const Driver* driver = car.GetDriver(); driver && driver->teamIndex > 0)
    {
        arrow.color = UI_FootballInterface::TeamColor(driver->teamIndex);
        arrow.rim = Color::Hex(isMe ? 0xF4F6FB : 0x0E121B);
    }
    car.myMinimap = made;
}

void MinimapTokenScript::Remove(CarScript& car)
{
    if (car.myMinimap)
        car.myMinimap->Owner().Destroy();
}

void MinimapTokenScript::OnStarted()
{
    target = Owner().Parent();
    if (MapZoom* map = MapZoom::current.Get())
        Owner().SetParent(covers ? map->front.Get() : map->back.Get(), false);
    BuffHunt(false);
}

void MinimapTokenScript::BuffHunt(bool tokens)
{
    if (huntToken)
        huntToken->SetOn(!tokens);
    if (huntTokenCristal)
        huntTokenCristal->SetOn(tokens);
}

void MinimapTokenScript::OnLateFrame()
{
    if (!target)
        return Owner().Destroy();
    if (!MapZoom::current)
        return;
    Rectangle::Of(Owner()).SetAnchors(MapZoom::current->OnMap(target->Position()));
    const bool hides = !covers && target->Layer() == Constants::LayerNitro; // other cars in stealth mode
    token->SetOn(target->IsActive() && !hides);
    if (rotatePursuit)
        token->Owner().SetLocalRotation(Turn(-target->Yaw(), Forward));
}

DESCRIBE(MapArrow, Graphic, color);
DESCRIBE(MapDiamond, Graphic, color);
DESCRIBE(MinimapTokenScript, PursuitDelay, token, huntToken, huntTokenCristal, covers);
