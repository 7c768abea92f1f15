#include "Particles.h"
#include "Blends.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "Sun.h"

static constexpr std::size_t Most = 500; // particles in the air, for each component

// Effects have their own random numbers, because they must never change what happens in the game.
static float Chance()
{
    static std::uint32_t state = 1;
    state = state * 1664525u + 1013904223u;
    return float(state >> 8) / float(1 << 24);
}

static float Between(Vector2 pair)
{
    return LerpUnclamped(pair.x, pair.y, Chance());
}

void Particles::OnEnabled()
{
    Effect::OnEnabled();
    MakeRoom();
    playing = false;
    Clear();
    if (playsAtStart)
        Play();
}

void Particles::MakeRoom()
{
    flying.reserve(std::min(Most, std::size_t(float(burst) + rate * life.y + perMetre * 20 * life.y))); // at 20 m/s
}

void Particles::Play()
{
    if (!paused || !playing)
    {
        playing = true;
        burstDue = true;
        owed = 0;
        began = Clock::Now() + delay;
        end = duration > 0 ? began + duration : Infinity;
        wasAt = Owner().Position();
    }
    paused = false;
}

void Particles::Stop()
{
    if (!playing)
        return;
    playing = false;
    end = std::min(end, Clock::Now());
}

void Particles::Pause()
{
    paused = true;
}

void Particles::Clear()
{
    flying.clear();
    if (!playing)
        end = -Infinity;
}

void Particles::PlayTree()
{
    for (Particles* each : Owner().GetAllBelow<Particles>())
        each->Play();
}

void Particles::StopTree()
{
    for (Particles* each : Owner().GetAllBelow<Particles>())
        each->Stop();
}

bool Particles::IsPlaying() const
{
    return Clock::Now() < end + life.y;
}

void Particles::Move(float seconds)
{
    if (paused || (!playing && flying.empty()))
        return;
    for (std::size_t i = 0; i < flying.size();)
    {
        Particle& p = flying[i];
        p.age += seconds;
        if (p.age >= p.life)
        {
            p = flying.back();
            flying.pop_back();
            continue;
        }
        p.speed = (p.speed + push * seconds) * std::max(0.0f, 1 - drag * seconds);
        p.place += p.speed * seconds;
        p.turn += p.turnSpeed * seconds;
        i++;
    }

    const Vector3 at = Owner().Position();
    constexpr float fastest = 200; // m/s; above that, the object was teleported
    if (Distance(at, wasAt) > 1 + fastest * seconds)
        wasAt = at;
    const float late = burstDue ? life.y : 0; // a short burst can begin and end between two drawn frames
    if (playing && Clock::Now() > end + late)
        playing = false;
    if (playing && emits && Clock::Now() >= began)
    {
        if (burstDue)
            Emit(burst, at, at);
        burstDue = false;
        owed += rate * seconds + perMetre * Distance(at, wasAt);
        const int due = int(owed);
        owed -= float(due);
        Emit(due, wasAt, at);
    }
    wasAt = at;
}

void Particles::Emit(int count, Vector3 from, Vector3 to)
{
    const Quaternion turned = Owner().Rotation();
    for (int i = 0; i < count && flying.size() < Most; i++)
    {
        const float aside = Chance() * spread * ToRadians, about = Chance() * 2 * Pi;
        const Vector3 way{std::sin(aside) * std::cos(about), std::sin(aside) * std::sin(about), std::cos(aside)};
        const auto within = [](float width) { return (Chance() - 0.5f) * width; };
        const Vector3 begin{within(area.x), within(area.y), within(area.z)};
        const float share = (float(i) + 1) / float(count); // spread evenly along the path of a fast object
        Particle p;
        p.place = follows ? begin : LerpUnclamped(from, to, share) + turned * begin;
        p.speed = (follows ? way : turned * way) * Between(speed);
        p.age = 0;
        p.life = std::max(0.01f, Between(life));
        p.size = Between(startSize);
        p.turn = Chance() * 360;
        p.turnSpeed = within(2 * turn);
        flying.push_back(p);
    }
}

void Particles::AddTo(Blends& blends) const
{
    if (flying.empty())
        return;
    const Matrix4 place = follows ? Owner().World() : Matrix4(1);
    const Theme& theme = Sun::Now();
    const float glow = theme.glow;
    const bool isLit = !burns && light == 0 && (look == ParticleLook::Cloud || look == ParticleLook::Chip);
    const Color dip = isLit ? theme.dust : Color{1, 1, 1};
    // Light reflected from the ground tints the dark side.
    const float brightest = std::max({theme.ground.x, theme.ground.y, theme.ground.z, 0.01f});
    const Vector3 below = Lerp(Vector3(1), theme.ground / brightest, 0.35f) * 0.84f;
    const auto colorAt = [this](float t)
    { return t < 0.5f ? Lerp(colors[0], colors[1], t * 2) : Lerp(colors[1], colors[2], t * 2 - 1); };
    for (const Particle& p : flying)
    {
        const float t = p.age / p.life;
        Color color = colorAt(t);
        color = {color.r * dip.r, color.g * dip.g, color.b * dip.b, color.a};
        // Flames go out by shrinking. Fading would turn them into a thin film.
        const float left = burns ? Clamp01((1 - t) * 3) : 1;
        const float radius = left * p.size * LerpUnclamped(1.0f, grow, std::sqrt(t)) / 2; // grows fast at first
        const Vector3 at = follows ? Vector3(place * Vector4(p.place, 1)) : p.place;
        const Tint tint = Tint::Of(color, color.a, color.a * (1 - light));
        switch (look)
        {
        case ParticleLook::Cloud:
        {
            constexpr float cooler = 0.4f;
            const Color side =
                burns ? colorAt(t + cooler) : Color{color.r * below.x, color.g * below.y, color.b * below.z};
            blends.Puff(at, radius, p.turn, tint, Tint::Of(side, color.a, color.a * (1 - light)));
            break;
        }
        case ParticleLook::Halo:
            blends.Halo(at, radius, Tint::Of(color, color.a * glow, 0));
            break;
        case ParticleLook::Spark:
        {
            const Vector3 speedSeen = follows ? Vector3(place * Vector4(p.speed, 0)) : p.speed;
            const float seconds = Lerp(0.08f, 0.025f, t); // flight time that its streak shows; shorter as it cools
            blends.Spark(at - speedSeen * seconds, at, radius, tint);
            break;
        }
        case ParticleLook::Chip:
            blends.Chip(at, radius, p.turn, tint);
            break;
        }
    }
}

DESCRIBE(Particles, Effect, delay, rate, perMetre, burst, duration, playsAtStart, emits, look, life, speed, spread,
         area, push, drag, startSize, grow, turn, follows, colors, light, burns, Play, Stop, Pause, Clear, PlayTree,
         StopTree, SetEmission);
