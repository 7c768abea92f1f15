#include "devtools/Trial.h"

#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/GameMissionController.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"

float Trial::RunUntil(const std::function<bool()>& isDone, float atMost)
{
    float time = 0;
    for (; time < atMost && !isDone(); time += Frame)
        World::RunFrame(Frame);
    return time;
}

void Trial::Enter(GameMissionController& round, bool inTruck)
{
    World::waitsForLoads = true;
    round.ClientDriverRegistration(Driver::CreateDriver(inTruck));
    round.StartLoadingLevel(false);
}

void Trial::Begin(GameMissionController& round)
{
    Enter(round);
    SkipBriefing(round);
}

void Trial::SkipBriefing(GameMissionController& round)
{
    RunUntil([&] { return round.Me()->readyForStart; }, 5);
    round.PreFirstTap();
    RunUntil([&] { return round.IsPlay(); }, 20);
}

void Trial::DisableControls()
{
    if (PlayerInputReciver::instance)
        PlayerInputReciver::instance->SetOn(false);
}

void Trial::SimulatedPlayer::Slip(const Habits& habits)
{
    if (Clock::Now() <= slipsUntil)
        return;
    slip = Dice::Float(-habits.clumsy, habits.clumsy);
    slipsUntil = Clock::Now() + double(Dice::Float(0.4f, 1.2f));
}

void Trial::SimulatedPlayer::Drive(CarScript& car, Vector3 target, const Habits& habits)
{
    const double now = Clock::Now();
    seen.push_back({now, target});
    while (seen.size() > 1 && seen[1].time <= now - double(habits.reaction))
        seen.erase(seen.begin());

    const float speed = Length(car.cachedRigidBody()->Velocity());
    standing = speed < 3 && now > backsUntil ? standing + Clock::FrameTime() : 0;
    if (standing > habits.patience)
        standing = 0, backsUntil = now + 1.2;
    const bool backing = now < backsUntil;
    const Vector3 way = Flat(seen.front().target - car.Owner().Position());
    const float off = AngleBetween(car.Owner().Forward(), way);
    car.SetTargetAngle(Heading(way) + (backing ? 0 : slip));
    const bool brakes = off > habits.sharpFrom && Length(way) < habits.sharpWithin && speed > 10;
    car.SetAcceleration(true, backing || brakes);
}
