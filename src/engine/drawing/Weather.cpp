#include "Weather.h"
#include "Blends.h"
#include "Drawing.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "Sun.h"

static float Share(std::uint32_t seed) // 0 to 1, always the same for the same seed
{
    seed = (seed ^ (seed >> 16)) * 0x45d9f3bu;
    seed = (seed ^ (seed >> 15)) * 0x2c1b3c6du;
    return float((seed ^ (seed >> 16)) & 0xFFFFFF) / float(1 << 24);
}

void Rain::AddTo(Blends& blends) const
{
    constexpr float side = 34, height = 9, streak = 0.9f, ringLife = 0.35f, ringRadius = 0.28f;
    const Viewpoint& viewpoint = blends.From();
    const float down = std::min(-0.2f, viewpoint.forward.y);
    const Vector3 middle =
        viewpoint.eye - viewpoint.forward * (viewpoint.eye.y / down); // center of the view, on the ground
    const Vector3 fall = Normalized(Vector3(wind.x, -speed, wind.y));
    const Tint tint = Tint::Cover(color), faint = Tint::Cover(color.WithAlpha(color.a * 0.5f));
    const double now = Clock::Now();
    const float period = height / speed + ringLife;
    for (int i = 0; i < drops; i++)
    {
        const double turns = now / double(period) + double(Share(std::uint32_t(i) * 3));
        const std::uint32_t round = std::uint32_t(turns); // how often the drop has fallen, each time elsewhere
        const float age = float(turns - double(round)) * period;
        const std::uint32_t seed = std::uint32_t(i) * 7919u + round * 104729u;
        // Positions repeat every `side` metres, so drops stay in place while the camera moves.
        const Vector3 foot{middle.x + Repeat(Share(seed) * side - middle.x, side) - side / 2, 0,
                           middle.z + Repeat(Share(seed + 1) * side - middle.z, side) - side / 2};
        const float left = height - age * speed;
        if (left > 0)
        {
            const Vector3 at = foot - fall * (left / -fall.y);
            blends.Streak(at - fall * streak, at, 0.03f, faint, tint);
        }
        else if (float(i) < float(drops) * rings)
        {
            const float grown = (age - height / speed) / ringLife;
            const float ground = Drawing::GroundHeight(foot);
            const float radius = ringRadius * (0.4f + 0.6f * grown);
            blends.Ring(foot + Vector3(0, ground + 0.03f, 0), Right * radius, Forward * radius, 0.84f,
                        Tint::Cover(color.WithAlpha(color.a * 2 * (1 - grown * grown))), 8);
        }
    }
}

void Reflection::AddTo(Blends& blends) const
{
    const Vector3 lamp = Owner().Position();
    const float ground = Drawing::GroundHeight(lamp), high = lamp.y - ground;
    constexpr float highest = 4;
    if (high < 0 || high > highest)
        return;
    const Vector3 toCamera = Normalized(Flat(-blends.From().forward)), side = Cross(toCamera, Up) * (width / 2);
    const Vector3 near = Vector3(lamp.x, ground + 0.04f, lamp.z) + toCamera * high, far = near + toCamera * length;
    blends.Strip(near - side, near + side, far - side, far + side, Tint::Light(color, strength), NoTint);
}

// Returns how far a lamp shines over the ground before something blocks it, at most `reach`.
static float FreeWay(Vector3 lamp, Vector3 ahead, float reach)
{
    // Metres. Within one step, a ramp rises by less than `steepest`, and a wall or a prop by more.
    constexpr float step = 0.8f, steepest = 0.35f;
    // Metres by which braking can push the lamps below the ground. If they are deeper, a low prop is in front of the
    // car: it counts as ground, and blocks the light.
    constexpr float dip = 0.3f;
    float height = lamp.y + dip;
    for (float far = 0; far < reach; far += step)
    {
        const float was = std::exchange(height, Drawing::GroundHeight(lamp + ahead * far));
        if (height - was > steepest || Drawing::HasWall(lamp + ahead * far) ||
            Drawing::HasWall(lamp + ahead * (far - step / 2))) // walls are thinner than a step
            return std::max(0.f, far - step);
    }
    return reach;
}

void HeadLight::AddTo(Blends& blends) const
{
    const Vector3 lamp = Owner().Position(), ahead = Normalized(Flat(Owner().Forward())), side = Cross(Up, ahead);
    constexpr float highest = 4;
    if (lamp.y - Drawing::GroundHeight(lamp) > highest)
        return;
    constexpr int pieces = 4; // to follow a road that rises
    const float glow = strength * Sun::Now().glow, free = FreeWay(lamp, ahead, reach) / reach;
    Vector3 left, right;
    Tint tint;
    for (int i = 0; i <= pieces; i++)
    {
        const float share = free * float(i) / pieces;
        Vector3 middle = lamp + ahead * (reach * share);
        middle.y = Drawing::GroundHeight(middle) + 0.09f;
        const Vector3 half = side * (Lerp(width, endWidth, share) / 2), wasLeft = left, wasRight = right;
        const Tint was = std::exchange(tint, Tint::Light(color, glow * (1 - share)));
        left = middle - half, right = middle + half;
        if (i > 0)
            blends.Strip(wasLeft, wasRight, left, right, was, tint);
    }
}

DESCRIBE(Rain, Effect, drops, rings, speed, wind, color);
DESCRIBE(Reflection, Effect, color, strength, width, length);
DESCRIBE(HeadLight, Effect, color, strength, width, endWidth, reach);
