#include "vehicle/DuelView.h"

#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Body.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include <optional>

namespace
{
// Smoothing times in seconds, for rising and returning. After twice this time, a tenth of the way is left.
constexpr float Takes = 1, TakesBack = 2.5f;

// A point that must be visible, and how far from the centre of the screen it may be; 1 is the edge.
struct VisiblePoint
{
    Vector3 place;
    float aside, below, above;
};

struct Range
{
    float low = -1e6f, high = 1e6f;
    void Narrow(float from, float to) { low = std::max(low, from), high = std::min(high, to); }
    bool IsEmpty() const { return low > high; }
};

// Flat ground, seen by a camera that looks down at 45 degrees along z. A point z metres beyond the centre of the view
// is (2 height + z) / sqrt 2 metres in front of the lens, and z / sqrt 2 above its axis.
class Ground
{
public:
    Ground(const Camera& eye) : high(std::tan(eye.fieldOfView / 2 * ToRadians))
    {
        wide = high * float(Screen::width) / float(Screen::height) / std::sqrt(2.f);
    }
    // Returns the centre closest to `middle` from which all points are visible, or nothing if `height` is too low for
    // that.
    std::optional<Vector3> MiddleFor(const std::array<VisiblePoint, 3>& points, Vector3 middle, float height) const
    {
        Range z;
        for (const VisiblePoint& point : points)
            z.Narrow(point.place.z - Beyond(point.above, height), point.place.z - Beyond(-point.below, height));
        if (z.IsEmpty())
            return {};
        middle.z = Clamp(middle.z, z.low, z.high);

        Range x; // depends on z, because the view is wider further away
        for (const VisiblePoint& point : points)
        {
            const float reach = point.aside * wide * (2 * height + point.place.z - middle.z);
            x.Narrow(point.place.x - reach, point.place.x + reach);
        }
        if (x.IsEmpty())
            return {};
        middle.x = Clamp(middle.x, x.low, x.high);
        return middle;
    }

private:
    // Returns which point of the ground appears at this height on the screen, in metres beyond the centre of the view.
    // `onScreen`: -1 at the lower edge, 1 at the upper.
    float Beyond(float onScreen, float height) const
    {
        const float slope = onScreen * high;
        return 2 * height * slope / (1 - slope);
    }
    float high, wide; // half the height of the view 1 m in front of the lens; half its width there, divided by sqrt 2
};

// A view that shows all required points.
struct View
{
    float height;
    Vector3 middle; // point on the ground in the centre of the screen
};

// Returns the lowest suitable view, or nothing if it would be at `highest` or above. Prefers centres close to `middle`.
std::optional<View> FindView(const Ground& ground, const std::array<VisiblePoint, 3>& points, Vector3 middle,
                             float lowest, float highest)
{
    constexpr float step = 0.5f; // metres
    for (float height = lowest; height < highest; height += step)
        if (const std::optional<Vector3> seen = ground.MiddleFor(points, middle, height))
            return View{height, *seen};
    return {};
}

// Moves the value like a critically damped spring, in the same way at any frame rate.
template <class T>
void Glide(T& value, T& speed, const T& target, float seconds)
{
    const float pull = 2 / seconds, time = Clock::FrameTime(), left = std::exp(-pull * time);
    const T way = value - target, push = (speed + way * pull) * time;
    speed = (speed - push * pull) * left;
    value = target + (way + push) * left;
}
}

void DuelView::Follow(const CarScript& me, const Camera& eye, Vector3 middle, float height, float highest)
{
    constexpr float road = 1.4f; // seconds of driving that must be visible ahead
    constexpr float start = 18;  // metres ahead that must be visible for a slow car
    constexpr float holds = 2;   // metres; switches to another rival only if the camera can then stay this much lower
    constexpr float beyond = 80; // metres; rivals further away are ignored
    constexpr float reach = 30;  // metres of the way to a target that must be visible
    const Ground ground(eye);
    const Vector3 place = me.Owner().Position(), velocity = me.cachedRigidBody()->Velocity();
    const Vector3 ahead = Length(velocity) * road > start ? velocity * road : me.Owner().Forward() * start;
    const CarScript* const last = rival.Get();
    rival = nullptr;
    float least = highest, wanted = 0;
    Vector3 there{0};
    const auto consider = [&](Vector3 other, CarScript* car)
    {
        const float edge = car ? 0.92f : 0.75f; // the minimap must not cover a treasure
        const float side = car ? 0.45f : 0.35f; // the label of the brake button must not cover the player's car
        const std::array<VisiblePoint, 3> points{
            {{place, side, 0.5f, 0.32f}, // between the buttons and panels of the HUD
             {place + ahead, 0.95f, 0.95f, 0.95f},
             {other, edge, edge, edge}}};
        const float more = car && car == last ? holds : 0;
        if (const std::optional<View> view = FindView(ground, points, middle, height, least + more))
        {
            least = view->height - more;
            wanted = std::min(view->height, highest) - height;
            there = view->middle - middle;
            rival = car;
        }
    };
    if (const std::optional<Vector3> aim = RoundView::Now().Aim(me))
    {
        const Vector3 way = *aim - place;
        consider(place + way * std::min(1.f, reach / std::max(Length(way), 1.f)), nullptr);
    }
    else
        for (const auto& driver : RoundView::Now().Drivers())
        {
            CarScript* const car = driver->currentCar.Get();
            if (car && car != &me && !car->isDestroyed && car->Owner().IsActive() &&
                Distance(car->Owner().Position(), place) <= beyond)
                // Where the rival will be once the camera has moved, relative to the player's car.
                consider(car->Owner().Position() + (car->cachedRigidBody()->Velocity() - velocity) * Takes, car);
        }
    Glide(rise, rising, wanted, wanted > rise ? Takes : TakesBack);
    Glide(lean, leaning, there, Takes);
}
