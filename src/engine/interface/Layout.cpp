#include "engine/interface/Layout.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Groups.h"

namespace
{
template <class T>
T* As(Component* component)
{
    return component->Kind().Is(ClassOf<T>()) ? static_cast<T*>(component) : nullptr;
}
}

void Layout::Begin()
{
    drawn.clear();
    touchable.clear();
}

static const Color white;

void Layout::AddScreen(Object& canvas, Vector2 size, float unit)
{
    Around around;
    around.unit = unit;
    around.ink = &InkOn(Ground::Dark);
    around.accent = &white;
    around.clip = {0, 0, std::round(size.x * unit), std::round(size.y * unit)};
    around.parent = {0, 0, size.x, size.y};
    Rectangle& rectangle = Rectangle::Of(canvas);
    around.pivot = Place(canvas, rectangle, around.parent) * unit;
    Visit(canvas, rectangle, around);
}

void Layout::AddWorld(Object& canvas)
{
    Around around;
    around.ink = &InkOn(Ground::Dark);
    around.accent = &white;
    around.clip = {-1e6f, -1e6f, 2e6f, 2e6f};
    Rectangle& r = Rectangle::Of(canvas);
    r.Settle();
    r.laid = {-r.pivot.x * r.sizeDelta.x, -r.pivot.y * r.sizeDelta.y, r.sizeDelta.x, r.sizeDelta.y};
    Visit(canvas, r, around, true);
}

Vector2 Layout::WishOf(Object& object, float width)
{
    Vector2 wish{0, 0};
    for (Component* component : object.Components())
        if (const auto* graphic = As<Graphic>(component))
            wish = glm::max(wish, graphic->Wish(width));
        else if (const auto* group = As<LayoutGroup>(component))
            wish = glm::max(wish, group->Wish(object, width));
    return wish;
}

// Works out size and place; gives where its pivot lies, from the parent's.
Vector2 Layout::Place(Object& object, Rectangle& r, const Rect& parent)
{
    r.Settle();
    const Vector2 low = Vector2(parent.x, parent.y) + r.anchorMin * Vector2(parent.width, parent.height);
    const Vector2 high = Vector2(parent.x, parent.y) + r.anchorMax * Vector2(parent.width, parent.height);
    Vector2 size = high - low + r.sizeDelta;
    Vector2 anchor = low + (high - low) * r.pivot;
    if (r.fit != Fit::None && r.slottedIn != Clock::Frame()) // a row has asked already
    {
        const Vector2 wish = WishOf(object, r.Fits(0) ? 0 : size.x);
        for (int axis = 0; axis < 2; axis++)
            if (r.Fits(axis))
            {
                const float more = std::max(wish[axis], r.least[axis]) - size[axis];
                size[axis] += more;
                anchor[axis] += (r.pivot[axis] - ShareOf(r.anchor)[axis]) * more; // its anchored side stays
            }
    }
    size = glm::max(size, r.least);
    r.laid = {-r.pivot.x * size.x, -r.pivot.y * size.y, size.x, size.y};

    // Somebody has moved the object itself, by its place in the world perhaps: that holds.
    const Vector3 now = object.LocalPosition();
    if (Vector2(now) != r.written)
        r.anchoredPosition = Vector2(now) - anchor - r.shift;
    const Vector2 place = anchor + r.anchoredPosition + r.shift;
    if (Vector2(now) != place)
        object.SetLocalPosition({place.x, place.y, now.z});
    r.written = Vector2(object.LocalPosition());
    return place;
}

// Its place is known: `around.pivot` is its own.
void Layout::Visit(Object& object, Rectangle& r, Around around, bool standsInWorld)
{
    const Vector3 scale = standsInWorld ? Vector3(1) : object.LocalScale();
    const Quaternion turn = standsInWorld ? NoTurn : object.LocalRotation();
    const bool even = scale.x == scale.y && scale.x > 0 && turn.z == 0;
    if (even && scale.x == r.lastScale)
        around.unit *= scale.x;
    else
        around.turned = around.turned *
                        Transform2::About(around.pivot, {scale.x, scale.y}, 2 * std::atan2(turn.z, turn.w) * ToDegrees);
    r.lastScale = scale.x;

    const Vector2 low = glm::round(around.pivot + Vector2(r.laid.x, r.laid.y) * around.unit);
    const Vector2 high = glm::round(around.pivot + Vector2(r.laid.Right(), r.laid.Top()) * around.unit);
    r.pixels = {low.x, low.y, high.x - low.x, high.y - low.y};

    LayoutGroup* group = nullptr;
    for (Component* component : object.Components())
    {
        if (!component->IsOn())
        {
            if (As<Canvas>(component))
                around.shown = false;
            else if (As<Raycaster>(component))
                around.touched = false;
        }
        else if (As<Mask>(component))
            around.clip = Painter::Cut(around.clip, r.pixels, around.turned);
        else if (const auto* fade = As<Fade>(component))
            around.alpha *= Clamp01(fade->alpha);
        else if (const auto* accent = As<Accent>(component))
            around.accent = &accent->color;
        else if (auto* found = As<LayoutGroup>(component))
            group = found;
    }
    r.turned = around.turned;
    r.clip = around.clip;
    r.unit = around.unit;
    r.alpha = around.alpha;

    if (around.shown)
    {
        r.shownIn = Clock::Frame();
        if (around.touched)
            touchable.push_back(&r);
        bool isSecond = false;
        for (Component* component : object.Components())
            if (auto* graphic = As<Graphic>(component); graphic && graphic->IsOn())
            {
                drawn.push_back({graphic, &r, around.ink, around.accent, isSecond});
                isSecond = true;
                if (const Ground ground = graphic->GroundNow(); ground != Ground::Same)
                    around.ink = &InkOn(ground);
            }
    }

    if (group)
        group->Arrange(object, r.Size());
    around.parent = r.laid;
    around.pivot += r.contentShift * around.unit;
    for (int i = 0; i < object.ChildCount(); i++)
        if (Object& child = object.Child(i); child.IsSwitchedOn())
        {
            Rectangle& rectangle = Rectangle::Of(child);
            Around own = around;
            own.pivot += Place(child, rectangle, around.parent) * around.unit;
            Visit(child, rectangle, own);
        }
}
