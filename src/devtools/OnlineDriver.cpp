#include "devtools/OnlineDriver.h"

#include "combat/BuffPowerUps.h"
#include "combat/DamagerRootNode.h"
#include "combat/DropObjectScript.h"
#include "combat/PowerUpsManager.h"
#include "engine/app/Application.h"
#include "engine/core/World.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "framework/core/TimeInfo.h"
#include "framework/EngineLoop.h"
#include "modes/FootBallItem.h"
#include "modes/FootBallMissionController.h"
#include "modes/TreasureHuntGameController.h"
#include "modes/TreasureHuntItem.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/MultiplayerNonCarInter.h"
#include "profile/Campaign.h"
#include "profile/DriverData.h"
#include "profile/Library.h"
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
    owner.MakePersistent();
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

// Random power-ups, so that all of them get used over several rounds.
static DriverData Loadout()
{
    const auto any = [](const std::vector<ShopPowerUp>& items)
    {
        for (;;)
            if (const int index = Dice::Int(0, int(items.size())); items[std::size_t(index)].enabled)
                return index;
    };
    const Library& library = Library::instance();
    DriverData brings = DriverData::OfPlayer();
    brings.fireWeapIndex = any(library.shop_PowerUpFire);
    brings.dropWeapIndex = any(library.shop_PowerUpDrop);
    brings.buffWeapIndex = any(library.shop_PowerUpBuff);
    return brings;
}

Routine OnlineDriver::Join()
{
    Client::ConnectionManager& connection = Client::ConnectionManager::Instance();
    connection.StartConnection();
    while (!connection.IsConnectedProperly())
        co_yield NextFrame();
    const QuickRaceMap* const map = MapsHolderData::instance().Find(_mode);
    const DriverData::Bytes brings = Loadout().ToByteArray();
    const auto join =
        std::make_shared<Client::JoinMatchMakerTask>(RoomTypeOf(map ? map->mode : _mode), PlayerScript::playerLevel(),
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

// The final places, as the results window shows them.
static std::map<int, Ref<Driver>> Places(const GameMissionController& round)
{
    using Team = FootBallMissionController::FootballTeam;
    std::map<int, Ref<Driver>> places;
    const auto* const match = dynamic_cast<const FootBallMissionController*>(&round);
    if (!match)
    {
        for (const auto& result : round.resultPlayers)
            places.emplace(int(places.size()), *result);
        return places;
    }
    for (const Team* team : {&match->AnotherTeam(2), &match->AnotherTeam(1)})
        for (int place = team->index == match->WinnerTeam() ? 0 : Team::MAX_DRIVERS_COUNT;
             const Ref<Driver>& driver : match->Standing(*team))
            places.emplace(place++, driver);
    return places;
}

Routine OnlineDriver::Play()
{
    co_yield NextFrame();
    co_yield StartRoutine(Join());
    const auto round = [] { return GameMissionController::Instance(); };
    while (!round() || !round()->IsPlay())
        co_yield NextFrame();
    GameMissionController::PlayerReciveAI();
    int paid = -1;
    round()->onEndGame.Add(this, [&] { paid = round()->GetMyFinishPosition(); });
    const auto isAwaited = [&](const auto& driver)
    { return !round()->IsDriverFinished(driver->index) && !round()->IsLost(*driver); };
    while (round() && std::ranges::any_of(round()->players, isAwaited))
        co_yield NextFrame();
    const auto isOpen = [&](const auto& result) { return !round()->players[std::size_t(result->index)]->finalTally; };
    const double end = Clock::Now() + 8; // by then, a broken connection is restored or was given up
    while (round() && Clock::Now() < end && std::ranges::any_of(round()->resultPlayers, isOpen))
        co_yield NextFrame();
    while (round() && Clock::Now() < end && paid < 0)
        co_yield NextFrame();
    if (round())
    {
        for (const auto& [place, result] : Places(*round()))
            std::printf("place %d player %s laps %d goals %d kills %d deaths %d time %.2f\n", place + 1,
                        result->udid.c_str(), result->laps, result->goals, result->LvlKill, result->LvlDeath,
                        double(result->endRaceTime));
        std::printf("paid %d\n", paid + 1);
    }
    else
        std::puts("the round was lost");
    co_yield Seconds(2); // gives the other clients time to receive the results
    Application::Quit();
}

// Limits the game to real time, like a game with a display: the server and the other clients don't run faster. After a
// hitch, the game doesn't catch up: the car would reach the next checkpoint too quickly, and the server would reject
// that.
void OnlineDriver::OnFrame()
{
    const double game = Clock::UnscaledNow() + double(Application::behind);
    static double lead = game - Vek::TimeInfo::RealSeconds();
    constexpr double noticed = 0.04, hitch = 0.1; // seconds
    constexpr int silent = 250;                   // ms
    const double ahead = game - Vek::TimeInfo::RealSeconds() - lead;
    if (ahead > 0)
        std::this_thread::sleep_for(std::chrono::duration<double>(ahead));
    else if (-ahead > hitch)
        lead += ahead;
    const bool isDark = MultiplayerController::Instance().InternetProblemDelta() > silent;
    if ((isDark || -ahead > noticed) && Vek::SharedTime() > _nextLate)
    {
        std::printf("late %.0f\n", Vek::SharedTime());
        _nextLate = Vek::SharedTime() + ReportPeriod;
    }
}

// Detects cars of other players that suddenly change their position.
void OnlineDriver::WatchForJumps(const GameMissionController& round, double now)
{
    constexpr float jump = 0.5f;  // metres off the predicted position
    constexpr double pause = 500; // ms: one jump can take several frames
    for (const auto& driver : round.players)
    {
        const CarScript* const car = driver->currentCar.Get();
        Seen& seen = _seen[driver->index];
        const auto& buff = driver->powerups->powerups[std::size_t(PowerUpType::Buff)];
        const bool teleports = dynamic_cast<const PowerUpsManager::Teleport*>(buff.get());
        if (!car || car->isDestroyed || driver->IsHero() || teleports)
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

void OnlineDriver::UseWeapons(GameMissionController& round)
{
    constexpr double pause = 0.6; // seconds
    if (!round.IsPlay() || Clock::Now() < _nextUse)
        return;
    _nextUse = Clock::Now() + pause;
    _slot = (_slot + 1) % PowerUpsManager::Count;
    round.CarActivateAnility(_slot, round.me);
}

// --------------------------------------------------------------------------------------------------------------- facts
OnlineDriver::Story OnlineDriver::Now(GameMissionController& round)
{
    const auto name = [](const Driver* driver) { return driver ? ::Join(driver->netPlayerID()) : "nobody"; };
    Story story;
    story["play"] = {"on"};
    const std::vector<Ref<Driver>>& order = round.GetRacers();
    for (std::size_t i = 0; i < order.size(); ++i)
        story["place-" + name(order[i].Get())] = {::Join(i + 1)};
    for (const auto& driver : round.players)
    {
        const std::string of = "-" + name(driver.get());
        story["score" + of] = {::Join(driver->laps, ':', driver->lastCheckpoint, ':', driver->goals)};
        story["kills" + of] = {::Join(driver->serverTally.kills, ':', driver->serverTally.deaths)};
        const CarScript* const car = driver->currentCar.Get();
        if (!car)
            continue;
        story["alive" + of] = {car->isDestroyed ? "no" : "yes"};
        story["shield" + of] = {car->GetRootNode()->armorBonusTime ? "yes" : "no"};
    }
    if (const FootBallItem* ball = FootBallItem::instance.Get())
        story["ball"] = {ball->IsHidden() ? "gone" : name(ball->owner.Get())};
    if (const auto* match = dynamic_cast<const FootBallMissionController*>(&round))
        story["goals"] = {::Join(match->AnotherTeam(2).score, ':', match->AnotherTeam(1).score)};
    if (const auto* hunt = dynamic_cast<const TreasureHuntGameController*>(&round))
    {
        const TreasureHuntItem& treasure = *hunt->treasure;
        const bool isAbout = treasure.IsMeteorMode() || treasure.IsOnMap();
        story["treasure"] = {treasure.ownerCar         ? name(treasure.ownerCar->GetDriver())
                             : treasure.IsMeteorMode() ? "falls"
                             : treasure.IsOnMap()      ? "lies"
                                                       : "away",
                             isAbout ? treasure.Owner().Position() : Vector3(0)};
    }
    for (const MultiplayerNonCarInter* thing : World::FindAll<MultiplayerNonCarInter>())
        story[::Join("thing-", thing->networkSyncIndex())] = {"there", thing->Owner().Position()};
    for (const DropObjectScript* dropped : World::FindAll<DropObjectScript>())
    {
        const Vector3 place = dropped->Owner().Position();
        if (dropped->GetCategoryID() >= 0 && !dynamic_cast<const ShieldPuddleScript*>(dropped))
            story[::Join("mine-", dropped->GetCategoryID(), '-', dropped->netIndex())] = {"there", place};
        else if (dynamic_cast<const PuddleDropScript*>(dropped)) // puddles aren't pooled, so they have no category
            story[::Join("puddle-", std::lround(place.x), '/', std::lround(place.z))] = {"there"};
    }
    return story;
}

void OnlineDriver::Tell(const Story& now)
{
    constexpr float step = 0.5f; // metres
    const auto print = [](const std::string& name, const Fact& fact)
    {
        std::printf("fact %.0f %s %s %.1f %.1f\n", Vek::SharedTime(), name.c_str(), fact.word.c_str(),
                    double(fact.place.x), double(fact.place.z));
    };
    for (auto told = _told.begin(); told != _told.end();)
        if (now.contains(told->first))
            ++told;
        else
            print(told->first, {"none"}), told = _told.erase(told);
    for (const auto& [name, fact] : now)
        if (Fact& told = _told[name]; told.word != fact.word || Distance(told.place, fact.place) > step)
            print(name, told = fact);
}

void OnlineDriver::OnLateFrame()
{
    GameMissionController* const round = GameMissionController::Instance();
    const double now = Vek::SharedTime();
    if (round)
        UseWeapons(*round);
    if (round && OnlineRound::Now())
        Tell(round->IsPlay() ? Now(*round) : Story());
    if (!round || !round->IsPlay() || (round->HasTeams() && !round->Ball())) // after a goal, all cars are moved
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
