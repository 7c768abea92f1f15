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
constexpr float Takes = 1, TakesBack = 2.5f; // seconds until it almost reaches its target: rising, returning

// A point that must be visible, and how far from the centre of the screen it may be; 1 is the edge.
struct VisiblePoint
{
    Vector3 place;
    float aside, below, above;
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
    // Returns the centre closest to `middle` from which all points are visible, or nothing if that takes more height.
    std::optional<Vector3> MiddleFor(const std::array<VisiblePoint, 3>& points, Vector3 middle, float height) const
    {
        float low = -Far, top = Far;
        for (const VisiblePoint& point : points)
        {
            const float above = point.above * high, below = point.below * high;
            low = std::max(low, point.place.z - 2 * height * above / (1 - above));
            top = std::min(top, point.place.z + 2 * height * below / (1 + below));
        }
        if (low > top)
            return {};
        middle.z = Clamp(middle.z, low, top);
        float left = -Far, right = Far;
        for (const VisiblePoint& point : points)
        {
            const float reach = point.aside * wide * (2 * height + point.place.z - middle.z);
            left = std::max(left, point.place.x - reach);
            right = std::min(right, point.place.x + reach);
        }
        if (left > right)
            return {};
        middle.x = Clamp(middle.x, left, right);
        return middle;
    }

private:
    static constexpr float Far = 1e6f;
    float high, wide; // half the size of the view, 1 m in front of the lens
};

// Critically damped spring: never overshoots, whatever the frame rate.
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
    constexpr float road = 1.4f;                                     // seconds of driving that must be visible ahead
    constexpr float start = 18;                                      // metres ahead, for a standing car
    constexpr float step = 0.5f, holds = 2, beyond = 80, reach = 30; // metres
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
        const float side = car ? 0.45f : 0.35f; // the label of the brake button must not cover the car
        const std::array<VisiblePoint, 3> points{
            {{place, side, 0.5f, 0.32f}, // between the buttons and panels of the HUD
             {place + ahead, 0.95f, 0.95f, 0.95f},
             {other, edge, edge, edge}}};
        const float more = car && car == last ? holds : 0; // prefers the current rival, to avoid constant changes
        for (float up = height; up < least + more; up += step)
            if (const std::optional<Vector3> seen = ground.MiddleFor(points, middle, up))
            {
                least = up - more, wanted = std::min(up, highest) - height, there = *seen - middle, rival = car;
                break;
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
                Distance(car->Owner().Position(), place) <= beyond) // where the rival will be once the camera has moved
                consider(car->Owner().Position() + (car->cachedRigidBody()->Velocity() - velocity) * Takes, car);
        }
    Glide(rise, rising, wanted, wanted > rise ? Takes : TakesBack);
    Glide(lean, leaning, there, Takes);
}
