#include "devtools/TestDrivers.h"

#include "ai/Graph.h"
#include "app/Constants.h"
#include "combat/BuffPowerUps.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "modes/GameMissionController.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

// --- the road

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
    // Mostly the next point, or the one after it; far from the last one, any of them.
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

// --- what all drivers have in common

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
    constexpr float hard = 5; // m/s into the wall
    if (hit.other.Layer() == Constants::LayerWalls && std::abs(Dot(hit.velocity, hit.points[0].normal)) > hard)
        ++wallHits;
}

// Who stands with his nose at a wall for too long.
bool TestDriver::IsBacking(float speed)
{
    constexpr float slow = 4.5f, patience = 1, way = 1.2f; // m/s, seconds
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

// --- the two of them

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

void LearnedDriver::OnStarted()
{
    SimpleDriver::OnStarted();
    reaction = Lerp(0.3f, 0.15f, Skill());
}

void LearnedDriver::Drive(const Sight& seen)
{
    constexpr float clumsy = 34, shortest = 0.4f, longest = 1.2f; // degrees, seconds
    if (Clock::Now() > slipsUntil)
    {
        slip = Dice::Float(-1, 1) * clumsy * (1 - Skill());
        slipsUntil = Clock::Now() + double(Dice::Float(shortest, longest));
    }
    const float look = 7 + seen.speed * 0.32f;
    const Vector3 target = Lerp(road->Ahead(seen.place, look, /*fastLine=*/false),
                                road->Ahead(seen.place, look, /*fastLine=*/true), Skill());
    const bool backing = IsBacking(seen.speed);
    car->SetTargetAngle(Heading(target - seen.place) + (backing ? 0 : slip));
    car->SetAcceleration(backing || car->relativeSpeed() < speed, backing);
    UsePowerUps();
}

// Fires at whom he can hit, drops mines before whoever follows, and keeps nitro for the straights and for rams.
void LearnedDriver::UsePowerUps()
{
    GameMissionController* const round = GameMissionController::Instance();
    Driver* const me = round && round->IsPlay() ? round->GetDriverByCar(car.Get()) : nullptr;
    if (!me)
        return;
    const Vector3 place = Owner().Position();
    std::array<bool, 3> chance{false, false, std::abs(road->Bend(place, 45)) < 20};
    for (const auto& other : round->players)
    {
        if (other.get() == me || !other->currentCar || other->currentCar->isDestroyed)
            continue;
        const Vector3 way = other->currentCar->Owner().Position() - place;
        const float far = Length(way), aside = AngleBetween(way, Owner().Forward());
        chance[0] |= far < 28 && aside < 30;
        chance[1] |= far < 18 && aside > 150;
        chance[2] |= far < 9 && aside < 12; // to ram
    }
    for (std::size_t slot = 0; slot < chance.size(); ++slot)
    {
        const PowerUpsManager::PowerUp& powerUp = *me->powerups->powerups[slot];
        const bool leadsBack = dynamic_cast<const PowerUpsManager::Teleport*>(&powerUp);
        if (!chance[slot] || powerUp.count <= 0 || powerUp.delay > 0 || leadsBack)
            readyAt[slot] = Clock::Now() + double(2 * reaction);
        else if (Clock::Now() > readyAt[slot])
            round->CarActivateAnility(int(slot), me->index);
    }
}

// He taps: as long as it looks to him, and then waits what comes of it.
void NewcomerDriver::Drive(const Sight& seen)
{
    constexpr float fine = 7, turnsAt = 100, shortest = 0.07f, longest = 0.5f; // degrees, a second, s
    const double now = Clock::Now();
    if (now > decidesAt)
    {
        const Vector3 target = road->Ahead(seen.place, SeenRoad(seen.place), /*fastLine=*/false);
        const float off = DeltaAngle(seen.heading, Heading(target - seen.place));
        side = std::abs(off) < fine ? 0 : off > 0 ? 1 : -1;
        holdsUntil = now + Clamp(std::abs(off) / turnsAt, shortest, longest);
        decidesAt = side ? holdsUntil + reaction : now;
    }
    const bool holds = now < holdsUntil, backing = IsBacking(seen.speed);
    Input::SetKey(Key::Left, holds && side < 0);
    Input::SetKey(Key::Right, holds && side > 0);
    Input::SetKey(Key::Up, !backing);
    Input::SetKey(Key::Down, backing);
    UsePowerUps();
}

float NewcomerDriver::SeenRoad(Vector3 place) const
{
    constexpr float least = 8, rim = 0.04f; // metres; share of the picture that nobody looks at
    const CameraCar* const rig = CameraCar::current.Get();
    const Camera* const camera = rig && rig->target == car.Get() ? rig->Owner().GetBelow<Camera>() : nullptr;
    float far = sight;
    for (; camera && far > least; far -= 1)
    {
        const Vector3 at = camera->ToPart(road->Ahead(place, far, /*fastLine=*/false));
        if (at.x > rim && at.x < 1 - rim && at.y > rim && at.y < 1 - rim)
            break;
    }
    return far;
}

// At nobody in particular.
void NewcomerDriver::UsePowerUps()
{
    constexpr float hesitates = 3; // seconds
    GameMissionController* const round = GameMissionController::Instance();
    const Driver* const driver = round && round->IsPlay() ? round->GetDriverByCar(car.Get()) : nullptr;
    for (int slot = 0; driver && slot < int(readyFor.size()); ++slot)
    {
        const PowerUpsManager::PowerUp& powerUp = *driver->powerups->powerups[std::size_t(slot)];
        float& ready = readyFor[std::size_t(slot)];
        const bool leadsBack = dynamic_cast<const PowerUpsManager::Teleport*>(&powerUp);
        ready = powerUp.count > 0 && powerUp.delay <= 0 && !leadsBack ? ready + Clock::FrameTime() : 0;
        if (ready > hesitates)
            round->CarActivateAnility(slot, driver->index);
    }
}

void NewcomerDriver::OnDisabled()
{
    Input::ReleaseAll();
}

DESCRIBE(TestDriver, Component);
DESCRIBE(SimpleDriver, TestDriver, speed, nitro);
DESCRIBE(LearnedDriver, SimpleDriver, rounds);
DESCRIBE(NewcomerDriver, TestDriver);
