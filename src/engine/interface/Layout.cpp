#include "engine/interface/Layout.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Groups.h"

namespace
{
enum class Role : uint8_t // what a component does in the layout
{
    None,
    Graphic,
    Group,
    Mask,
    Fade,
    Accent,
    Canvas,
    Raycaster
};

Role FindRole(const Class& kind)
{
    const std::pair<const Class&, Role> roles[] = {
        {ClassOf<Graphic>(), Role::Graphic},    {ClassOf<LayoutGroup>(), Role::Group},
        {ClassOf<Mask>(), Role::Mask},          {ClassOf<Fade>(), Role::Fade},
        {ClassOf<Accent>(), Role::Accent},      {ClassOf<Canvas>(), Role::Canvas},
        {ClassOf<Raycaster>(), Role::Raycaster}};
    for (const auto& [base, role] : roles)
        if (kind.Is(base))
            return role;
    return Role::None;
}

// Called very often, so the result is cached for each class.
inline Role RoleOf(const Component& component)
{
    struct Known
    {
        const Class* kind;
        Role role;
    };
    static Known known[256];
    const Class& kind = component.Kind();
    Known& slot = known[reinterpret_cast<uintptr_t>(&kind) / sizeof(Class) % std::size(known)];
    if (slot.kind != &kind)
        slot = {&kind, FindRole(kind)};
    return slot.role;
}
}

// Faster than std::round, a library call that each rectangle would need four times.
static Vector2 OnPixels(Vector2 place)
{
    const auto whole = [](float f) { return float(std::int64_t(f + (f < 0 ? -0.5f : 0.5f))); };
    return {whole(place.x), whole(place.y)};
}

// Returns the part of `clip` within a mask. If the mask is rotated, this uses the upright box around it.
static Rect Clipped(const Rect& clip, const Rect& mask, const Transform2& turned)
{
    Vector2 low(clip.Right(), clip.Top()), high(clip.x, clip.y);
    for (const Vector2 corner :
         {Vector2(mask.x, mask.y), {mask.Right(), mask.y}, {mask.x, mask.Top()}, {mask.Right(), mask.Top()}})
    {
        low = glm::min(low, turned(corner));
        high = glm::max(high, turned(corner));
    }
    low = glm::max(low, Vector2(clip.x, clip.y));
    high = glm::max(low, glm::min(high, Vector2(clip.Right(), clip.Top())));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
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
    const Vector2 place = Place(canvas, rectangle, around.parent);
    Visit(canvas, rectangle, around, place * unit);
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
    Visit(canvas, r, around, {0, 0}, true);
}

Vector2 Layout::PreferredSizeOf(Object& object, float width)
{
    Vector2 preferred{0, 0};
    for (const Component* component : object.Components())
        if (const Role role = RoleOf(*component); role == Role::Graphic)
            preferred = glm::max(preferred, static_cast<const Graphic*>(component)->PreferredSize(width));
        else if (role == Role::Group)
            preferred = glm::max(preferred, static_cast<const LayoutGroup*>(component)->PreferredSize(object, width));
    return preferred;
}

// Computes size and position. Returns the position of the pivot, relative to the parent's.
Vector2 Layout::Place(Object& object, Rectangle& r, const Rect& parent)
{
    r.Settle();
    const Vector2 low = Vector2(parent.x, parent.y) + r.anchorMin * Vector2(parent.width, parent.height);
    const Vector2 high = Vector2(parent.x, parent.y) + r.anchorMax * Vector2(parent.width, parent.height);
    Vector2 size = high - low + r.sizeDelta;
    Vector2 anchor = low + (high - low) * r.pivot;
    if (r.fit != Fit::None && r.slottedIn != Clock::Frame()) // layout groups set the size themselves
    {
        const Vector2 preferred = PreferredSizeOf(object, r.Fits(0) ? 0 : size.x);
        for (int axis = 0; axis < 2; axis++)
            if (r.Fits(axis))
            {
                const float more = std::max(preferred[axis], r.minSize[axis]) - size[axis];
                size[axis] += more;
                anchor[axis] += (r.pivot[axis] - ShareOf(r.anchor)[axis]) * more; // the anchored side stays in place
            }
    }
    size = glm::max(size, r.minSize);
    r.laid = {-r.pivot.x * size.x, -r.pivot.y * size.y, size.x, size.y};

    // If other code has moved the object, for example with Object::SetPosition, the object stays there.
    const Vector3 now = object.LocalPosition();
    if (Vector2(now) != r.written)
        r.anchoredPosition = Vector2(now) - anchor - r.shift;
    const Vector2 place = anchor + r.anchoredPosition + r.shift;
    if (Vector2(now) != place)
        object.SetLocalPosition({place.x, place.y, now.z});
    r.written = Vector2(object.LocalPosition());
    return place;
}

// Lays out an object and everything below it. `pivot` is the position of the object's pivot in pixels.
void Layout::Visit(Object& object, Rectangle& r, const Around& above, Vector2 pivot, bool standsInWorld)
{
    Around around = above;
    around.pivot = pivot;
    if (!standsInWorld) // the view matrix already contains the scale and rotation of a canvas in the world
        ScaleAndTurn(object, r, around);

    const Vector2 low = OnPixels(around.pivot + Vector2(r.laid.x, r.laid.y) * around.unit);
    const Vector2 high = OnPixels(around.pivot + Vector2(r.laid.Right(), r.laid.Top()) * around.unit);
    r.pixels = {low.x, low.y, high.x - low.x, high.y - low.y};
    LayoutGroup* const group = ApplyComponents(object, r, around);
    r.turned = around.turned;
    r.clip = around.clip;
    r.unit = around.unit;
    r.alpha = around.alpha;
    if (around.shown)
    {
        r.shownIn = Clock::Frame();
        if (around.touched)
            touchable.push_back(&r);
        AddGraphics(object, r, around);
    }

    if (group)
        group->Arrange(object, r.Size());
    around.parent = r.laid;
    around.pivot += r.contentShift * around.unit;
    for (int i = 0; i < object.ChildCount(); i++)
        if (Object& child = object.Child(i); child.IsSwitchedOn())
        {
            Rectangle& rectangle = Rectangle::Of(child);
            const Vector2 place = Place(child, rectangle, around.parent);
            Visit(child, rectangle, around, around.pivot + place * around.unit);
        }
}

void Layout::ScaleAndTurn(const Object& object, Rectangle& r, Around& around)
{
    const Vector3 scale = object.LocalScale();
    const Quaternion turn = object.LocalRotation();
    const bool even = scale.x == scale.y && scale.x > 0 && turn.z == 0;
    if (even && scale.x == r.lastScale)
        around.unit *= scale.x;
    else
        around.turned = around.turned *
                        Transform2::About(around.pivot, {scale.x, scale.y}, 2 * std::atan2(turn.z, turn.w) * ToDegrees);
    r.lastScale = scale.x;
}

// Applies the components that affect the object and its descendants, such as masks and fades. Returns the object's
// layout group, or null.
LayoutGroup* Layout::ApplyComponents(const Object& object, const Rectangle& r, Around& around)
{
    LayoutGroup* group = nullptr;
    for (Component* component : object.Components())
    {
        const Role role = RoleOf(*component);
        if (role == Role::Canvas)
            around.shown &= component->IsOn();
        else if (role == Role::Raycaster)
            around.touched &= component->IsOn();
        else if (role == Role::None || role == Role::Graphic || !component->IsOn())
            continue;
        else if (role == Role::Mask)
        {
            const float room = static_cast<Mask*>(component)->room * around.unit;
            const Rect seen{r.pixels.x - room, r.pixels.y - room, r.pixels.width + 2 * room,
                            r.pixels.height + 2 * room};
            around.clip = Clipped(around.clip, seen, around.turned);
        }
        else if (role == Role::Fade)
            around.alpha *= Clamp01(static_cast<Fade*>(component)->alpha);
        else if (role == Role::Accent)
            around.accent = &static_cast<Accent*>(component)->color;
        else
            group = static_cast<LayoutGroup*>(component);
    }
    return group;
}

void Layout::AddGraphics(const Object& object, Rectangle& r, Around& around)
{
    bool isFirst = true;
    for (Component* component : object.Components())
    {
        if (RoleOf(*component) != Role::Graphic || !component->IsOn())
            continue;
        auto* const graphic = static_cast<Graphic*>(component);
        drawn.push_back({graphic, &r, around.ink, around.accent, /*onAnother*/ !isFirst});
        isFirst = false;
        if (const Ground ground = graphic->GroundNow(); ground != Ground::Same)
            around.ink = &InkOn(ground);
    }
}
