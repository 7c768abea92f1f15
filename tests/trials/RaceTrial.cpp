#include "RaceTrial.h"

#include "ai/AI_Deathmatch.h"
#include "ai/AI_Generator.h"
#include "ai/Graph.h"
#include "combat/DamagerRootNode.h"
#include "devtools/Trial.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "flow/Preloader.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RaceMissionController.h"
#include "RaceDrivers.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

using namespace Trial;

namespace
{
constexpr float LongestRace = 400; // seconds

// Follows one driver; call Look() once per frame.
class Watch
{
public:
    Watch(const Driver& driver, const Graph& roads) : driver(driver), roads(roads), road(roads)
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
        const Object& gate = roads.Point(point)->Owner();
        progress = float(passed) * length / float(count) + Dot(place - gate.Position(), gate.Forward());

        const bool isStanding = !car.isDestroyed && Length(car.cachedRigidBody()->Velocity()) < 2;
        standing = isStanding ? standing + Frame : 0;
        racer.standing = std::max(racer.standing, standing);
        dead += car.isDestroyed ? Frame : 0;
        if (car.isDestroyed && !wasDestroyed)
            ++racer.deaths, racer.rammed += car.GetRootNode()->lastDamageType == DamageType::car;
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
    int passed = 0;     // waypoints
    float progress = 0; // metres since the start line

private:
    const Driver& driver;
    const Graph& roads;
    TestRoad road;
    int point = 0, laps = -1;
    float lapBegan = 0, standing = 0, dead = 0; // seconds
    float way = 0;                              // distance in metres that top speed would have covered in this lap
    bool wasDestroyed = false;
};

// Measures how often other cars are visible.
class Visibility
{
public:
    void Look(const GameMissionController& round)
    {
        const bool isAnyVisible = IsAnyCarVisible(round, std::numeric_limits<float>::max());
        ++frames, seen += isAnyVisible;
        empty = isAnyVisible ? 0 : empty + Frame;
        longest = std::max(longest, empty);
    }
    static bool IsAnyCarVisible(const GameMissionController& round, float within) // metres
    {
        return std::ranges::any_of(round.players, [&](const auto& driver) { return IsSeen(round, *driver, within); });
    }
    void WriteTo(RaceTrial& trial) const
    {
        trial.seen = float(seen) / float(std::max(1, frames));
        trial.unseen = longest;
    }

private:
    static bool IsSeen(const GameMissionController& round, const Driver& driver, float within)
    {
        const CarScript* const car = driver.currentCar.Get();
        if (!car || car == round.MyCar() || car->isDestroyed)
            return false;
        const Vector3 at = CameraCar::current->Owner().GetBelow<Camera>()->ToPart(car->Owner().Position());
        return at.x > 0 && at.x < 1 && at.y > 0 && at.y < 1 && std::abs(at.z) < within;
    }
    int frames = 0, seen = 0;
    float empty = 0, longest = 0; // seconds
};

// Measures how close the race is.
class Closeness
{
public:
    void Look(const std::vector<Watch>& watches)
    {
        constexpr float near = 50, changed = 0.5f; // metres, seconds
        const float mine = watches[0].progress;
        int around = -1, first = 0;
        for (std::size_t i = 0; i < watches.size(); ++i)
        {
            around += std::abs(watches[i].progress - mine) < near;
            if (watches[i].progress > watches[std::size_t(first)].progress)
                first = int(i);
        }
        ++frames, company += around, alone += around == 0;
        leadsFor = first == leads ? leadsFor + Frame : 0;
        leads = first;
        if (leadsFor < changed || first == leader)
            return;
        changes += leader >= 0;
        leader = first;
    }
    void WriteTo(RaceTrial& trial) const
    {
        trial.company = float(company) / float(std::max(1, frames));
        trial.alone = float(alone) / float(std::max(1, frames));
        trial.leadChanges = changes;
    }

private:
    int frames = 0, company = 0, alone = 0, changes = 0, leads = -1, leader = -1;
    float leadsFor = 0;
};

float LapLength(const Graph& roads)
{
    const int count = TestRoad(roads).Count();
    float length = 0;
    for (int i = 0; i < count; ++i)
        length += Distance(roads.Point(i)->Owner().Position(), roads.Point((i + 1) % count)->Owner().Position());
    return length;
}

void TakeWheel(RaceMissionController& race, RaceTrial::Who who, int roundsPlayed)
{
    if (who == RaceTrial::Who::Autopilot)
    {
        RaceMissionController::PlayerReciveAI();
        race.MyCar()->myAi->botFavoriteSpeedMin = race.players[3]->currentCar->myAi->botFavoriteSpeedMin;
    }
    else if (who == RaceTrial::Who::Learned)
    {
        DisableControls();
        race.MyCar()->Owner().Add<LearnedDriver>().rounds = roundsPlayed;
    }
    else
    {
        if (who == RaceTrial::Who::OnlyGas)
            Input::SetKey(Key::Up, true);
        else
        {
            NewcomerDriver& driver = race.MyCar()->Owner().Add<NewcomerDriver>();
            driver.knowsBrake = who != RaceTrial::Who::OnlySteers;
            if (who == RaceTrial::Who::Lost)
                driver.reaction = 0.4f, driver.sight = 14;
        }
    }
}

// Starts a race and waits for the green light.
RaceMissionController& Begin(const std::string& map, RaceTrial::Who who, bool isChallenge, int roundsPlayed)
{
    auto& race = *Copy(Template(map)).Get<RaceMissionController>();
    if (isChallenge)
        race.SetLineUp(AI_Generator::ForChallenge());
    Trial::Begin(race);
    TakeWheel(race, who, roundsPlayed);
    return race;
}

// Measures the race until the results.
RaceTrial Finish(RaceMissionController& race)
{
    RaceTrial trial;
    const Graph& roads = *World::FindOne<Graph>();
    std::vector<Watch> watches;
    for (const auto& driver : race.players)
    {
        watches.emplace_back(*driver, roads);
        trial.racers.push_back({driver->name});
    }
    const int count = TestRoad(roads).Count();
    trial.length = LapLength(roads);

    constexpr float untilTheyAreSorted = 8; // seconds
    Closeness closeness;
    Visibility visibility;
    const auto watch = [&]
    {
        // Other drivers may get estimated times once the player has finished.
        const bool isOver = race.IsDriverFinished(race.me);
        for (std::size_t i = 0; i < (isOver ? 1 : watches.size()); ++i)
            watches[i].Look(race.gamePlayeTime(), trial.length, trial.racers[i]);
        if (!isOver && race.gamePlayeTime() > untilTheyAreSorted)
            closeness.Look(watches), visibility.Look(race);
        return isOver;
    };
    RunUntil(watch, LongestRace);
    trial.time = race.gamePlayeTime();
    closeness.WriteTo(trial);
    visibility.WriteTo(trial);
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
}

RaceTrial RaceTrial::Drive(const std::string& map, Who who, bool isChallenge, int roundsPlayed)
{
    return Finish(Begin(map, who, isChallenge, roundsPlayed));
}

RaceTrial RaceTrial::Drive(const PreloaderMapSet& map, Who who, int roundsPlayed)
{
    World::waitsForLoads = true;
    Preloader& lobby = Preloader::LobbyForMap(map, /*isAnimated*/ false);
    if (map.lobbyCup < 0)
        lobby.PlaySoloRace(map);
    else
        lobby.PlayContract();
    RunUntil([] { return GameMissionController::Instance(); }, 1);
    auto& race = dynamic_cast<RaceMissionController&>(*GameMissionController::Instance());
    SkipBriefing(race);
    TakeWheel(race, who, roundsPlayed);
    return Finish(race);
}

void RaceTrial::Leave()
{
    GameMissionController::Instance()->EndGame(true);
    World::Load(Preloader::kEmptyScene);
    World::RunFrame(0.2f);
}

// Uses positions on the road, because the race only updates the places at checkpoints.
int RaceTrial::PlaceAfter(float seconds, const std::string& map, Who who)
{
    const RaceMissionController& race = Begin(map, who, false, 0);
    const Graph& roads = *World::FindOne<Graph>();
    const float length = LapLength(roads);
    std::vector<Watch> watches;
    for (const auto& driver : race.players)
        watches.emplace_back(*driver, roads);
    const auto watch = [&]
    {
        for (Watch& one : watches)
        {
            Racer racer;
            one.Look(race.gamePlayeTime(), length, racer);
        }
        return race.gamePlayeTime() > seconds;
    };
    RunUntil(watch, seconds + 1);
    Input::ReleaseAll();
    const float mine = watches[0].progress;
    return 1 + int(std::ranges::count_if(watches, [&](const Watch& one) { return one.progress > mine; }));
}

float RaceTrial::AloneAfterMistake(float standing, const std::string& map, Who who, int roundsPlayed)
{
    constexpr float inSight = 70, never = 1000; // metres, seconds
    const RaceMissionController& race = Begin(map, who, false, roundsPlayed);
    RunUntil([&] { return race.Me()->laps == 1; }, LongestRace);
    const auto stand = [&]
    {
        race.MyCar()->cachedRigidBody()->SetVelocity(Vector3(0));
        return false;
    };
    RunUntil(stand, standing);
    const float alone = RunUntil(
        [&] { return race.IsDriverFinished(race.me) || Visibility::IsAnyCarVisible(race, inSight); }, LongestRace);
    Input::ReleaseAll();
    return race.IsDriverFinished(race.me) ? never : alone;
}
