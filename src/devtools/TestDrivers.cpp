#include "devtools/TestDrivers.h"

#include "ai/Graph.h"
#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "vehicle/CarScript.h"

// --- road

TestRoad::TestRoad(const Graph& roads)
{
    for (const int point : roads.Ring())
    {
        middle.push_back(roads.Point(point)->Owner().Position());
        line.push_back(middle.back() + roads.Inside(point));
    }
}

int TestRoad::Nearest(Vector3 place) const
{
    // The result is usually close to the last one. If `place` is more than `lost` metres away from that, search all
    // points.
    constexpr float lost = 30;
    const int count = Count();
    const bool near = LengthSquared(middle[std::size_t(last)] - place) < lost * lost;
    const int from = near ? last - 4 : 0, to = near ? last + 5 : count;
    float least = std::numeric_limits<float>::max();
    for (int i = from; i < to; ++i)
    {
        const int point = (i % count + count) % count;
        const float away = LengthSquared(middle[std::size_t(point)] - place);
        if (away < least)
        {
            least = away;
            last = point;
        }
    }
    return last;
}

Vector3 TestRoad::Ahead(Vector3 place, float metres, bool fastLine) const
{
    const std::vector<Vector3>& way = fastLine ? line : middle;
    const std::size_t count = way.size();
    std::size_t at = std::size_t(Nearest(place));
    const Vector3 along = Normalized(way[(at + 1) % count] - way[at]);
    float left = metres + Dot(place - way[at], along);
    for (;;)
    {
        const Vector3 from = way[at], to = way[at = (at + 1) % count];
        const float length = Distance(from, to);
        if (left <= length)
            return LerpUnclamped(from, to, left / length);
        left -= length;
    }
}

float TestRoad::Bend(Vector3 place, float metres) const
{
    const Vector3 here = Ahead(place, 0, true), next = Ahead(place, 5, true);
    const Vector3 there = Ahead(place, metres, true), beyond = Ahead(place, metres + 5, true);
    return DeltaAngle(Heading(next - here), Heading(beyond - there));
}

// --- common behaviour

void TestDriver::OnStarted()
{
    car = Owner().Get<CarScript>();
    if (const Graph* roads = World::FindOne<Graph>(); roads && roads->Count() > 2)
        road = std::make_unique<TestRoad>(*roads);
}

void TestDriver::OnFrame()
{
    if (!road || car->isDestroyed)
        return;
    CountLaps();
    seen.push_back(
        {Clock::Now(), Owner().Position(), car->currentRotation(), Length(car->cachedRigidBody()->Velocity())});
    while (seen.size() > 1 && seen[1].time <= Clock::Now() - reaction)
        seen.erase(seen.begin());
    Drive(seen.front());
}

void TestDriver::CountLaps()
{
    const int point = road->Nearest(Owner().Position()), count = road->Count();
    const bool crossed = lastPoint > count * 3 / 4 && point < count / 4;
    const bool back = lastPoint >= 0 && lastPoint < count / 4 && point > count * 3 / 4;
    lastPoint = point;
    laps += crossed - back;
    if (!crossed)
        return;
    if (laps > int(lapTimes.size()))
        lapTimes.push_back(float(Clock::Now() - lapBegan));
    lapBegan = Clock::Now();
}

void TestDriver::OnContactBegan(const Contact& hit)
{
    constexpr float hard = 5; // m/s towards the wall
    if (hit.other.Layer() == Constants::LayerWalls && std::abs(Dot(hit.velocity, hit.points[0].normal)) > hard)
        ++wallHits;
}

// Starts reversing when the car has been stuck for too long.
bool TestDriver::IsBacking(float speed)
{
    constexpr float slow = 4.5f, patience = 1, way = 1.2f; // m/s; seconds until it reverses, and for how long
    const float time = Clock::FrameTime();
    if (!knowsBrake)
        return false;
    if (backs > 0)
        return (backs -= time) > 0;
    stuck = speed < slow ? stuck + time : 0;
    if (stuck > patience)
    {
        stuck = 0;
        backs = way;
    }
    return backs > 0;
}

void SimpleDriver::Drive(const Sight& seen)
{
    const float look = 7 + seen.speed * 0.32f;
    const Vector3 target = road->Ahead(seen.place, look, /*fastLine=*/true);
    car->SetTargetAngle(Heading(target - seen.place));
    const float bend = std::abs(road->Bend(seen.place, 22));
    const bool backing = IsBacking(seen.speed);
    const bool gas = backing || car->relativeSpeed() < speed;
    car->SetAcceleration(gas, backing);

    if (nitro > 0 && bend < 12 && Clock::Now() > nextNitro && std::abs(road->Bend(seen.place, 45)) < 20)
    {
        constexpr float cooldown = 8;
        nextNitro = Clock::Now() + cooldown;
        car->cachedRigidBody()->Add(Owner().Forward() * nitro, Push::Velocity);
        car->AddNitro(Constants::instance().PowerUpNitroTime);
        car->NitroParticles(true);
    }
}

DESCRIBE(TestDriver, Component);
DESCRIBE(SimpleDriver, TestDriver, speed, nitro);
