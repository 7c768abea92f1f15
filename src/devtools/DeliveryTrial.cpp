#include "devtools/DeliveryTrial.h"

#include "ai/AI_Endless.h"
#include "ai/Graph.h"
#include "devtools/Trial.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/EndlessModeGameController.h"
#include "modes/EndlessModeSection.h"
#include "modes/FireObject.h"
#include "modes/Generator.h"
#include "modes/TuckTrailer.h"
#include "profile/PlayerScript.h"
#include "vehicle/CarScript.h"

using namespace Trial;

namespace
{
constexpr float LongestDelivery = 300; // seconds

// A simulated player who sees as much of the road as the screen shows.
class TruckDriver : public Component
{
public:
    DeliveryTrial::Who who = DeliveryTrial::Who::Practised;

private:
    using Who = DeliveryTrial::Who;
    // A position relative to the road.
    struct Place
    {
        Vector3 at{0};          // closest point on the centre line
        Vector3 along{0, 0, 1}; // direction of the road there
        float aside = 0;        // metres to the right of the centre line
    };

    Place OnRoad(Vector3 place) const
    {
        std::vector<Vector3> middle;
        for (const Ref<EndlessModeSection>& section : Generator::instance->Road())
            for (const Ref<WayPoint>& point : section->Way)
                middle.push_back(point->Owner().Position());
        Place best;
        float least = std::numeric_limits<float>::max();
        for (std::size_t i = 0; i + 1 < middle.size(); ++i)
        {
            const Vector3 way = middle[i + 1] - middle[i];
            const float share = Clamp01(Dot(place - middle[i], way) / LengthSquared(way));
            const Vector3 at = middle[i] + way * share;
            if (const float away = LengthSquared(place - at); away < least)
            {
                least = away;
                best = {at, Normalized(way), 0};
            }
        }
        best.aside = Dot(place - best.at, Right(best));
        return best;
    }
    static Vector3 Right(const Place& place) { return {place.along.z, 0, -place.along.x}; }

    struct Thing
    {
        float aside, radius, worth; // `worth` below 0: avoid it
        float ahead;
    };
    std::vector<Thing> Seen(const Place& mine) const
    {
        constexpr float far = 27; // metres to the upper screen edge
        std::vector<Thing> things;
        const auto see = [&](const Object& object, float radius, float worth)
        {
            const Vector3 way = object.Position() - Owner().Position();
            const float ahead = Dot(way, mine.along);
            if (ahead > -8 && ahead < far)
                things.push_back({mine.aside + Dot(way, Right(mine)), radius, worth, ahead});
        };
        for (const FireObject* fire : World::FindAll<FireObject>())
            see(fire->Owner(), 1.8f, -10);
        for (const FireObjectWaterfall* water : World::FindAll<FireObjectWaterfall>())
            see(water->Owner(), 2, 3);
        for (const Object* thing : Generator::instance->Owner().Get<EndlessPool>()->OnRoad())
            see(*thing, 1.6f, -3);
        const EndlessModeGameController& round = *EndlessModeGameController::Instance();
        for (const AI_Endless* bot : round.BotsOnRoad())
            see(bot->Car()->Owner(), 1.4f, bot->Burns() ? -10.f : 1.f);
        return things;
    }

    // Finds the cheapest path through the visible objects, with lane changes a truck can manage. Returns where to drive
    // next, in metres to the right of the road's centre.
    float ChooseLane(const Place& mine) const
    {
        constexpr int lanes = 25, rows = 13;
        constexpr float lane = 0.5f, row = 2, truck = 1.3f; // metres
        const std::vector<Thing> things = Seen(mine);
        const auto aside = [](int i) { return lane * float(i - lanes / 2); };
        std::array<std::array<float, lanes>, rows + 1> cost{};
        for (int r = rows - 1; r >= 0; --r)
            for (int i = 0; i < lanes; ++i)
            {
                float next = std::numeric_limits<float>::max();
                for (int to = std::max(0, i - 1); to <= std::min(lanes - 1, i + 1); ++to)
                    next = std::min(next, cost[std::size_t(r) + 1][std::size_t(to)] + (to == i ? 0 : 0.1f));
                for (const Thing& thing : things)
                    if (std::abs(thing.ahead - row * float(r)) < 1.5f + row / 2)
                    {
                        const float room = std::abs(aside(i) - thing.aside) - thing.radius - truck;
                        next -= room < 0          ? thing.worth
                                : thing.worth < 0 ? thing.worth * 0.1f * std::max(0.f, 1 - room)
                                                  : 0;
                    }
                cost[std::size_t(r)][std::size_t(i)] = next + 0.01f * std::abs(aside(i));
            }
        int at = std::clamp(int(std::lround(mine.aside / lane)) + lanes / 2, 0, lanes - 1);
        for (std::size_t r = 1; r <= 6; ++r)
        {
            int best = at;
            for (int to = std::max(0, at - 1); to <= std::min(lanes - 1, at + 1); ++to)
                if (cost[r][std::size_t(to)] < cost[r][std::size_t(best)])
                    best = to;
            at = best;
        }
        return aside(at);
    }

    // Uses the horn against burning cars. Practised players also push away cars beside the truck.
    void UsePowerUps()
    {
        EndlessModeGameController& round = *EndlessModeGameController::Instance();
        if (who == Who::Reckless)
            return;
        bool burns = false;
        for (const AI_Endless* bot : round.BotsOnRoad())
        {
            const Vector3 place = Owner().ToLocal(bot->Car()->Owner().Position());
            burns |= bot->Burns() && place.z > 0 && place.z < 25;
            if (who == Who::Practised && place.z < 3 && place.z > -3 && std::abs(place.x) < 4)
                round.CarActivateAnility(place.x < 0 ? 1 : 2, round.me);
        }
        fireSeenFor = burns ? fireSeenFor + Clock::FrameTime() : 0;
        if (fireSeenFor > (who == Who::Newcomer ? 0.8f : 0.3f))
            round.CarActivateAnility(0, round.me);
    }

    void OnFrame() override
    {
        UsePowerUps();
        const Place mine = OnRoad(Owner().Position());
        const float reaction = who == Who::Newcomer ? 0.35f : 0.15f;
        if (Clock::Now() > nextLook)
        {
            nextLook = Clock::Now() + double(reaction);
            lane = std::exchange(nextLane, who == Who::Reckless ? 0 : ChooseLane(mine));
            slip = who == Who::Newcomer ? Dice::Float(-1, 1) : 0;
        }
        const float ahead = who == Who::Newcomer ? 22 : 12;
        const Place there = OnRoad(Owner().Position() + mine.along * ahead);
        const float heading = Heading(there.at + Right(there) * (lane + slip) - Owner().Position());
        CarScript& car = *Owner().Get<CarScript>();
        if (who == Who::Newcomer)
            return PressKeys(DeltaAngle(car.currentRotation(), heading));
        car.SetTargetAngle(heading);
        car.SetAcceleration(true, false);
    }

    // Presses an arrow key for as long as it takes to turn by that angle, then waits for the result.
    void PressKeys(float angle)
    {
        constexpr float fine = 6, turnsAt = 100, shortest = 0.07f, longest = 0.4f; // degrees; degrees/s; seconds
        constexpr double pause = 0.15;
        const double now = Clock::Now();
        if (now > nextPress)
        {
            side = std::abs(angle) < fine ? 0 : angle > 0 ? 1 : -1;
            pressEnd = now + double(Clamp(std::abs(angle) / turnsAt, shortest, longest));
            nextPress = side ? pressEnd + pause : now;
        }
        Input::SetKey(Key::Left, now < pressEnd && side < 0);
        Input::SetKey(Key::Right, now < pressEnd && side > 0);
    }
    void OnDisabled() override { Input::ReleaseAll(); }

    float lane = 0, nextLane = 0, slip = 0; // metres to the right of the road's centre; slip is a steering error
    float fireSeenFor = 0;                  // seconds
    int side = 0;                           // pressed arrow key: -1 left, 1 right
    double nextLook = 0, nextPress = 0, pressEnd = 0;
};
}
DESCRIBE(TruckDriver, Component);

void DeliveryTrial::TakeWheel(Who who)
{
    if (who != Who::Newcomer)
        DisableControls();
    GameMissionController::Instance()->MyCar()->Owner().Add<TruckDriver>().who = who;
}

DeliveryTrial DeliveryTrial::Drive(Who who)
{
    PlayerScript::playerScript().cariera.CompleateTutorial(PlayerScriptCariera::Tutorials::Delivery);
    auto& round = *Copy(Template("City_Delivery_00")).Get<EndlessModeGameController>();
    Enter(round, /*inTruck*/ true);
    RunUntil([&] { return round.IsPlay(); }, 20);
    World::RunFrame(Frame); // the autopilot needs one more frame to stop
    TakeWheel(who);

    DeliveryTrial trial;
    float stands = 0;
    const auto watch = [&]
    {
        const CarScript& truck = *round.truck();
        stands = Length(truck.cachedRigidBody()->Velocity()) < 2 ? stands + Frame : 0;
        trial.standing = std::max(trial.standing, stands);
        if (!round.fail) // after a failure the trailer has come off
            trial.fold =
                std::max(trial.fold, std::abs(DeltaAngle(truck.currentRotation(), round.trailer->Owner().Yaw())));
        trial.time = round.gamePlayeTime();
        return round.gameState == GameMissionController::GameState::EndGame;
    };
    RunUntil(watch, LongestDelivery);
    trial.heat = round.currentTemperature();
    trial.arrived = watch() && !round.fail;
    trial.knockOuts = round.Me()->LvlKill;
    trial.place = round.GetMyFinishPosition() + 1;
    trial.gold = round.pay.GoldSum(), trial.xp = round.pay.XPSum();
    return trial;
}
