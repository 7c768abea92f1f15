#include "devtools/RaceTrial.h"

#include "ai/AI_Deathmatch.h"
#include "ai/AI_Generator.h"
#include "ai/Graph.h"
#include "devtools/TestDrivers.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "modes/RaceMissionController.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"

namespace
{
constexpr float Frame = 1.f / 60, LongestRace = 400;

template <class Condition>
void RunUntil(Condition condition, float atMost)
{
    for (float time = 0; time < atMost && !condition(); time += Frame)
        World::RunFrame(Frame);
}

int CountNear(const GameMissionController& race) // others around the player
{
    constexpr float near = 50;
    const Vector3 place = race.MyCar()->Owner().Position();
    return int(std::ranges::count_if(race.players, [&](const auto& driver)
                                     { return Distance(driver->currentCar->Owner().Position(), place) < near; })) -
           1;
}

// Looks at one racer in each frame.
class Watch
{
public:
    Watch(const Driver& driver, const Graph& roads) : driver(driver), road(roads)
    {
        point = road.Nearest(driver.currentCar->Owner().Position());
        passed = point > road.Count() / 2 ? point - road.Count() : point;
    }

    void Look(float time, float length, RaceTrial::Racer& racer)
    {
        const CarScript& car = *driver.currentCar;
        const Vector3 place = car.Owner().Position();
        const int now = road.Nearest(place), count = road.Count();
        passed += (now - point + count + count / 2) % count - count / 2;
        point = now;

        const bool isStanding = !car.isDestroyed && Length(car.cachedRigidBody()->Velocity()) < 2;
        standing = isStanding ? standing + Frame : 0;
        racer.standing = std::max(racer.standing, standing);
        dead += car.isDestroyed ? Frame : 0;
        if (car.isDestroyed && !wasDestroyed)
            ++racer.deaths;
        wasDestroyed = car.isDestroyed;
        way += car.MaxSpeed() * car.AImaxSpeedLimit * Frame;
        if (driver.laps > laps)
        {
            laps = driver.laps;
            if (laps > 0)
                racer.laps.push_back({time - lapBegan - dead, length * (time - lapBegan) / way});
            lapBegan = time, dead = way = 0;
        }
    }
    int passed = 0; // way points

private:
    const Driver& driver;
    TestRoad road;
    int point = 0, laps = -1;
    float lapBegan = 0, standing = 0, dead = 0; // seconds
    float way = 0;                              // of this lap, at top speed, metres
    bool wasDestroyed = false;
};
}

// Up to the green light.
static RaceMissionController& Begin(const std::string& map, RaceTrial::Who who, bool isChallenge)
{
    World::waitsForLoads = true;
    auto& race = *Copy(Template(map)).Get<RaceMissionController>();
    if (isChallenge)
        AI_Generator::GenerateBots(race);
    race.ClientDriverRegistration(Driver::CreateDriver(false));
    race.StartLoadingLevel(false);
    RunUntil([&] { return race.Me()->readyForStart; }, 5);
    race.PreFirstTap();
    RunUntil([&] { return race.IsPlay(); }, 20);
    if (who == RaceTrial::Who::Autopilot)
    {
        RaceMissionController::PlayerReciveAI();
        race.MyCar()->myAi->botFavoriteSpeedMin = race.players[3]->currentCar->myAi->botFavoriteSpeedMin;
    }
    else
    {
        if (!PlayerInputReciver::instance)
            Copy(Template("DriveControls"));
        race.MyCar()->Owner().Add<NewcomerDriver>();
    }
    return race;
}

RaceTrial RaceTrial::Drive(const std::string& map, Who who, bool isChallenge)
{
    RaceMissionController& race = Begin(map, who, isChallenge);
    RaceTrial trial;
    const Graph& roads = *World::FindOne<Graph>();
    std::vector<Watch> watches;
    for (const auto& driver : race.players)
    {
        watches.emplace_back(*driver, roads);
        trial.racers.push_back({driver->name});
    }
    const int count = int(TestRoad(roads).Count());
    for (int i = 0; i < count; ++i)
        trial.length += Distance(roads.Point(i)->Owner().Position(), roads.Point((i + 1) % count)->Owner().Position());

    int near = 0, frames = 0;
    const auto watch = [&]
    {
        const bool isOver = race.IsDriverFinished(race.me); // then the others may have got their times without driving
        for (std::size_t i = 0; i < (isOver ? 1 : watches.size()); ++i)
            watches[i].Look(race.gamePlayeTime(), trial.length, trial.racers[i]);
        near += CountNear(race), ++frames;
        return isOver;
    };
    RunUntil(watch, LongestRace);
    trial.time = race.gamePlayeTime();
    trial.company = float(near) / float(frames);
    const int first = std::ranges::max_element(watches, {}, &Watch::passed)->passed;
    for (std::size_t i = 0; i < watches.size(); ++i)
        trial.racers[i].behind = float(first - watches[i].passed) * trial.length / float(count);
    RunUntil([&] { return race.gameState == GameMissionController::GameState::EndGame; }, 10);
    for (std::size_t i = 0; i < race.resultPlayers.size(); ++i)
        trial.racers[std::size_t(race.resultPlayers[i]->index)].place = int(i) + 1;
    for (std::size_t i = 0; i < trial.racers.size(); ++i)
        trial.racers[i].knockOuts = race.players[i]->LvlKill;
    return trial;
}
