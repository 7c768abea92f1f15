#include "devtools/OnlineDriver.h"

#include "combat/DamagerRootNode.h"
#include "engine/app/Application.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "framework/core/TimeInfo.h"
#include "modes/RaceMissionController.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/MultiplayerController.h"
#include "profile/Campaign.h"
#include "profile/DriverData.h"
#include "profile/PlayerScript.h"
#include "vehicle/CarScript.h"

#include <chrono>
#include <cstdio>
#include <thread>

using namespace Dromvex;

static constexpr double ReportPeriod = 100; // ms

void OnlineDriver::Begin(std::string_view scene, std::string_view mode)
{
    World::Load(scene);
    Client::MultiplayerApplication::Initialize();
    Object& owner = NewObject("OnlineDriver");
    owner.Survive();
    OnlineDriver& driver = owner.Add<OnlineDriver>();
    driver._mode = mode;
    driver.StartRoutine(driver.Play());
}

static Gameplay::RoomType RoomTypeOf(std::string_view mode)
{
    using Gameplay::RoomType;
    return mode == "race"        ? RoomType::RegularRacing
           : mode == "hunt"      ? RoomType::Hunting
           : mode == "trashball" ? RoomType::Trashball
                                 : RoomType::Random;
}

Routine OnlineDriver::Join()
{
    Client::ConnectionManager& connection = Client::ConnectionManager::Instance();
    connection.StartConnection();
    while (!connection.IsConnectedProperly())
        co_yield NextFrame();
    const QuickRaceMap* const map = MapsHolderData::instance().Find(_mode);
    const DriverData::Bytes brings = PlayerScript::playerScript().GetDriverData(false).ToByteArray();
    const auto join = std::make_shared<Client::JoinMatchMakerTask>(RoomTypeOf(map ? map->mode : _mode),
                                                                   PlayerScript::playerScript().level(),
                                                                   Network::ByteArray(brings.begin(), brings.end()));
    join->AddOnFail([](Client::JoinMatchMakerTask& failed)
                    { LogError("JoinMatchMakerTask failed\t", failed.FailReason().Text()); });
    join->Launch();
    const auto& group = Client::MatchMakerManager::Instance().Model();
    while (map && !group)
        co_yield NextFrame();
    if (map)
        for (const auto& offered : group->Maps)
            if (offered.MapName + offered.MapPrefix == _mode)
                std::make_shared<Client::VoteMapTask>(Client::VoteMapTask::VoteType::Map, offered.MapId)->Launch();
}

Routine OnlineDriver::Play()
{
    co_yield NextFrame();
    co_yield StartRoutine(Join());
    const auto round = [] { return GameMissionController::Instance(); };
    while (!round() || !round()->IsPlay())
        co_yield NextFrame();
    GameMissionController::PlayerReciveAI();
    while (round() && round()->resultPlayers.size() + round()->networkLost.size() < round()->players.size())
        co_yield NextFrame();
    const auto isOpen = [&](const auto& result) { return !round()->players[std::size_t(result->index)]->settled; };
    for (const double end = Clock::Now() + 5;
         round() && Clock::Now() < end && std::ranges::any_of(round()->resultPlayers, isOpen);)
        co_yield NextFrame();
    if (round())
        for (std::size_t i = 0; i < round()->resultPlayers.size(); ++i)
        {
            const Driver& result = *round()->resultPlayers[i];
            std::printf("place %zu player %s laps %d goals %d kills %d deaths %d time %.2f\n", i + 1,
                        result.udid.c_str(), result.laps, result.goals, result.LvlKill, result.LvlDeath,
                        double(result.endRaceTime));
        }
    else
        std::puts("the round was lost");
    co_yield Seconds(2); // the others hear of it, too
    Application::Quit();
}

// As fast as a watched game: the server and the others don't run faster.
void OnlineDriver::OnFrame()
{
    static const double lead = Clock::UnscaledNow() - Vek::TimeInfo::RealSeconds();
    constexpr double noticed = 0.04; // seconds
    const double ahead = Clock::UnscaledNow() - Vek::TimeInfo::RealSeconds() - lead;
    if (ahead > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(ahead));
    else if (-ahead > noticed && MultiplayerController::SharedTime() > _nextLate)
    {
        std::printf("late %.0f\n", MultiplayerController::SharedTime());
        _nextLate = MultiplayerController::SharedTime() + ReportPeriod;
    }
}

// Other people's cars that are suddenly somewhere else.
void OnlineDriver::WatchForJumps(const GameMissionController& round, double now)
{
    constexpr float jump = 0.5f;  // metres beyond its way
    constexpr double pause = 500; // ms: one of them takes several frames
    for (const auto& driver : round.players)
    {
        const CarScript* const car = driver->currentCar.Get();
        Seen& seen = _seen[driver->index];
        if (!car || car->isDestroyed || driver->IsHero())
        {
            seen.time = 0;
            continue;
        }
        const Vector3 place = car->Owner().Position();
        const Vector3 way = car->cachedRigidBody()->Velocity() * Clock::FrameTime();
        if (seen.time != 0 && now - seen.jumped > pause && Distance(place, seen.place + way) > jump)
        {
            seen.jumped = now;
            std::printf("jump %.0f %d\n", now, driver->netPlayerID());
        }
        seen.time = now, seen.place = place;
    }
}

void OnlineDriver::OnLateFrame()
{
    const GameMissionController* const round = GameMissionController::Instance();
    const double now = MultiplayerController::SharedTime();
    if (!round || !round->IsPlay() || (round->HasTeams() && !round->Ball())) // after a goal all are put elsewhere
        return _seen.clear();
    WatchForJumps(*round, now);
    if (now < _nextReport)
        return;
    _nextReport = now + ReportPeriod;
    for (const auto& driver : round->players)
        if (const CarScript* car = driver->currentCar.Get(); car && !car->isDestroyed)
            std::printf("at %.0f %d %.2f %.2f %d %.1f\n", now, driver->netPlayerID(), double(car->Owner().Position().x),
                        double(car->Owner().Position().z), driver->IsHero(), double(car->GetRootNode()->currentHP()));
}

DESCRIBE(OnlineDriver, Component);
