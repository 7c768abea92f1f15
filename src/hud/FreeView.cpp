#include "hud/FreeView.h"

#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Model.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Rectangle.h"
#include "hud/ThumbControls.h"
#include "hud/UsefulItem.h"
#include "modes/TrafficLight.h"
#include "modes/TuckTrailer.h"
#include "round/RoundView.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

static Rect Wider(const Rect& r, float by)
{
    return {r.x - by, r.y - by, r.width + 2 * by, r.height + 2 * by};
}

static Rect Around(const Rect& a, const Rect& b)
{
    const Vector2 low{std::min(a.x, b.x), std::min(a.y, b.y)};
    return {low.x, low.y, std::max(a.Right(), b.Right()) - low.x, std::max(a.Top(), b.Top()) - low.y};
}

// Bands are signs that span the whole width of the screen. Other signs make way for them.
static bool IsBand(const Rect& r)
{
    return r.width >= Canvas::ToPixels(Canvas::ScreenSize()).x;
}

static Rect OnScreen(const Bounds& bounds, const Camera& camera)
{
    Vector2 low{std::numeric_limits<float>::max()}, high{std::numeric_limits<float>::lowest()};
    for (int corner = 0; corner < 8; ++corner)
    {
        const Vector3 place = camera.ToScreen({corner & 1 ? bounds.low.x : bounds.high.x, //
                                               corner & 2 ? bounds.low.y : bounds.high.y, //
                                               corner & 4 ? bounds.low.z : bounds.high.z});
        if (place.z <= 0)
            return {};
        low = glm::min(low, Vector2(place)), high = glm::max(high, Vector2(place));
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

static constexpr float Gap = 24;       // units between the car and signs; leaves room for their pop-up animation
static constexpr float BallHeight = 3; // metres that a ball on the roof adds to the car's height

void FreeView::OnLateFrame()
{
    trafficLight->SetActive(World::FindOne<TrafficLight>());
    covered.clear();
    for (const Ref<Object>& cover : covers)
        if (cover && cover->IsActive() && !ThumbControls::IsUnseen(*cover))
            covered.push_back(Rectangle::Of(*cover).Pixels());
    std::erase_if(signs, [](const Sign& sign) { return !sign.object || !sign.object->IsActive(); });

    const RoundView& round = RoundView::Now();
    const CarScript* const mine = round.MyCar();
    const Camera* const camera = Camera::First();
    car = arrow = {};
    if (!mine || !mine->Owner().IsActive() || !camera)
        return;
    // While the camera flies over the level, signs don't avoid the car, because the booster buttons must stay under the
    // player's finger.
    if (CameraCar::current && !CameraCar::current->IsOn())
        return;
    Bounds bounds = mine->bodyRotPoint->GetBelow<Model>(/*inactiveToo*/ true)->WorldBounds();
    if (const Driver* me = round.GetDriverByCar(mine); me && round.CarriesBall(*me))
        bounds.high.y += BallHeight;
    car = OnScreen(bounds, *camera);
    if (const UsefulItem* const pointer = World::FindOne<UsefulItem>())
        if (const auto* const head = dynamic_cast<const Model*>(pointer->renderer.Get()); head && head->IsOn())
            arrow = OnScreen(head->WorldBounds(), *camera);
    if (const TuckTrailer* const trailer = World::FindOne<TuckTrailer>()) // only the player has a trailer
        if (Rect towed = OnScreen(trailer->Owner().Get<Model>()->WorldBounds(), *camera); towed.width > 0)
        {
            const float gap = Canvas::PixelsPerUnit() * Gap; // no gap below the trailer: the boosters need that room
            towed.y += gap, towed.height -= gap;
            car = Around(car, towed);
        }
    // The name lags behind the car, and is far away just after a respawn.
    if (car.Overlaps(Wider(myName, Canvas::PixelsPerUnit() * 4 * Gap)))
        car = Around(car, myName);
}

bool FreeView::Contains(const Rect& r) const
{
    const Vector2 screen = Canvas::ToPixels(Canvas::ScreenSize());
    const bool isOnScreen = r.x >= 0 && r.y >= 0 && r.Right() <= screen.x && r.Top() <= screen.y;
    return isOnScreen && std::ranges::none_of(covered, [&](const Rect& area) { return area.Overlaps(r); }) &&
           std::ranges::none_of(signs, [&](const Sign& sign) { return sign.area.Overlaps(r); });
}

// Moves r to the nearest free position. It is enough to try the positions at which r touches an obstacle or keeps its x
// or y. Bands only move down, to stay below the score and not to jump back and forth over a car that sways.
bool FreeView::FindNearest(Rect& r)
{
    const auto isFree = [this](const Rect& there)
    { return std::ranges::none_of(taken, [&](const Rect& area) { return area.Overlaps(there); }); };
    if (isFree(r))
        return true;
    const Vector2 screen = Canvas::ToPixels(Canvas::ScreenSize());
    const Vector2 low = glm::min(Vector2(r.x, r.y), Vector2(0)); // never further off the screen than r is already
    const Vector2 high{std::max(r.Right(), screen.x), IsBand(r) ? r.Top() : std::max(r.Top(), screen.y)};
    columns.assign({r.x}), rows.assign({r.y});
    for (const Rect& area : taken)
    {
        columns.insert(columns.end(), {area.x - r.width, area.Right()});
        rows.insert(rows.end(), {area.y - r.height, area.Top()});
    }
    const Rect home = r;
    float shortest = std::numeric_limits<float>::max();
    for (const float x : columns)
        for (const float y : rows)
        {
            const Rect there{x, y, r.width, r.height};
            const float way = Length(Vector2(x - home.x, 2 * (y - home.y))); // prefer moving sideways
            if (way < shortest && x >= low.x && y >= low.y && there.Right() <= high.x && there.Top() <= high.y &&
                isFree(there))
                shortest = way, r = there;
        }
    return shortest < std::numeric_limits<float>::max();
}

static bool IsBelow(const Object* other, const Object& sign) // in the same column
{
    return other && other->Parent() == sign.Parent() && other->SiblingIndex() > sign.SiblingIndex();
}

Rect FreeView::FindFreeArea(Rect r, const Object* sign, bool pushes)
{
    taken.clear();
    if (car.width > 0)
        taken.push_back(Wider(car, Canvas::PixelsPerUnit() * Gap));
    const std::size_t onlyCar = taken.size();
    if (!IsBand(r))
    {
        taken.insert(taken.end(), covered.begin(), covered.end());
        if (arrow.width > 0)
            taken.push_back(arrow);
        for (const Sign& other : signs)
            if (other.object != sign && !(pushes && IsBelow(other.object.Get(), *sign)))
                taken.push_back(other.area);
    }
    if (!FindNearest(r))
        taken.resize(onlyCar), FindNearest(r);
    return r;
}

void SignColumn::Arrange(Object& owner, Vector2 size)
{
    Column::Arrange(owner, size);
    FreeView* const view = FreeView::current.Get();
    if (!view || !view->Owner().IsActive()) // there is no HUD, or it is hidden
        return;
    const Rectangle& own = Rectangle::Of(owner);
    const float unit = own.PixelsPerUnit();
    const Vector2 corner{own.Pixels().x, own.Pixels().Top()};
    for (int i = 0; i < owner.ChildCount(); ++i)
    {
        Object& child = owner.Child(i);
        Rectangle& sign = Rectangle::Of(child);
        if (!child.IsSwitchedOn() || sign.ignoreLayout)
            continue;
        const Vector2 whole = sign.SizeDelta(), middle = sign.AnchoredPosition();
        const Vector2 low = corner + (middle - sign.Pivot() * whole) * unit;
        const Rect area = view->Place(child, {low.x, low.y, whole.x * unit, whole.y * unit});
        sign.SetSlot(Vector2(area.x - corner.x, corner.y - area.Top()) / unit, whole);
    }
}

Rect FreeView::Place(Object& sign, const Rect& home)
{
    auto known = std::ranges::find(signs, &sign, [](const Sign& one) { return one.object.Get(); });
    if (known == signs.end())
        known = signs.insert(known, {sign, home});
    const Rect last{IsBand(home) ? home.x : known->area.x, known->area.y, home.width, home.height};
    // Signs return when the car is further away than they need, so that they don't move back and forth.
    const bool isHomeFree = !Wider(car, Canvas::PixelsPerUnit() * 3 * Gap).Overlaps(home);
    known->area = FindFreeArea(isHomeFree ? home : last, &sign, /*pushes*/ isHomeFree);
    if (!IsBand(home))
        return known->area;
    // The band glides to its new position, so that it stays readable.
    constexpr float glideTime = 0.3f; // seconds from one edge of the screen to the other
    const float step = Canvas::ToPixels(Canvas::ScreenSize()).y * Clock::UnscaledFrameTime() / glideTime;
    known->shownAt = known->shownAt ? MoveTowards(*known->shownAt, known->area.y, step) : known->area.y;
    return {home.x, *known->shownAt, home.width, home.height};
}

void GroundText::OnLateFrame()
{
    const FreeView* const view = FreeView::current.Get();
    const Camera* const camera = Camera::First();
    if (!view || !camera)
        return;
    const Object& canvas = Owner().GetAbove<Canvas>()->Owner();
    const Rect& r = Rectangle::Of(Owner()).Pixels(); // units of the canvas
    const Vector2 low(camera->ToScreen(canvas.ToWorld({r.x, r.y, 0})));
    const Vector2 high(camera->ToScreen(canvas.ToWorld({r.Right(), r.Top(), 0})));
    const Rect area{low.x, low.y, high.x - low.x, high.y - low.y};
    constexpr float fadeTime = 0.2f; // seconds
    float& alpha = Owner().Get<Fade>()->alpha;
    const bool isFree = view->Contains(area) && !view->MyCar().Overlaps(area);
    alpha = MoveTowards(alpha, isFree, Clock::FrameTime() / fadeTime);
}

DESCRIBE(FreeView, Component, covers, trafficLight);
DESCRIBE(SignColumn, Column);
DESCRIBE(GroundText, Component);
