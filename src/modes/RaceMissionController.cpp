#include "modes/RaceMissionController.h"

#include "ai/AI_Autonom.h"
#include "ai/Graph.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "app/ProfileStatistic.h"
#include "app/TextTools.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "modes/MapInfo.h"
#include "modes/PreloaderMapSet.h"
#include "modes/RaceCheckpoint.h"
#include "modes/RoundHud.h"
#include "modes/StarSystemTasks.h"
#include "profile/Campaign.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "profile/StatSystem.h"
#include "profile/TestDriveOffer.h"
#include "protocol/GameConfig.h"
#include "round/DriverPower.h"
#include "round/OnlineRound.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"

static const std::vector<Ref<RaceCheckpoint>>& Checkpoints()
{
    return MapInfo::instance()->checkPoints;
}

// -------------------------------------------------------------------------------------------------------------- start
void RaceMissionController::OnCreated()
{
    GameMissionController::OnCreated();
    if (const QuickRaceMap* map = mapData())
        mapLaps = map->laps;
}

void RaceMissionController::SetDuration(int duration)
{
    SetCustomLaps(Dromvex::Gameplay::GameConfig::Round::Laps[std::size_t(std::clamp(duration, 0, 2))]);
}

void RaceMissionController::StartGame()
{
    InitCachedRespawns();
    if (const Object* set = FindTemplate("RaceSet"))
        Copy(*set);
    GameMissionController::StartGame();
    displayedOrder.clear();
    gameTime.SetValue(0); // no countdown: the HUD shows the elapsed time
    UpdateIndicator();
    driverAlredyFinished = false;
    headings.assign(players.size(), {});
    for (const auto& driver : players) // the finish line is the first checkpoint that they cross
    {
        driver->lastCheckpoint = int(Checkpoints().size()) - 2;
        driver->lastCheckpointTime = -1000;
    }
    std::vector<Vector3> places;
    for (const Ref<RaceCheckpoint>& checkpoint : Checkpoints())
        if (checkpoint->racePosition == int(places.size())) // if several had the same position, the first would count
            places.push_back(checkpoint->position());
    InitWayFlyer(places);
}

void RaceMissionController::InitCachedRespawns()
{
    constexpr float kRespawnH = 0.1f; // metres above the ground
    cachedRespawnPoints.clear();
    for (const Ref<RaceCheckpoint>& checkpoint : Checkpoints())
    {
        const Object& place = checkpoint->Owner();
        Ref<Object>& point = cachedRespawnPoints.emplace_back();
        RayHit ground;
        if (!Physics::Ray(place.Position() + Up, -Up, 1000, LayersOf(9, 24), ground))
        {
            LogError("Woops: no ground below the checkpoint ", place.Name());
            continue;
        }
        point = NewObject("SpawnPoint_" + place.Name());
        point->SetPose(ground.position + Up * kRespawnH, place.Rotation());
    }
}

const Object& RaceMissionController::GetRespawnForPlayer(int index)
{
    // The first start place is in the fourth row, for players who race against bots. Online, it is the last to be used.
    const Object& start = GameMissionController::GetRespawnForPlayer(OnlineRound::Now() ? index + 1 : index);
    if (gamePlayeTime() <= 0.01f || cachedRespawnPoints.empty())
        return start;
    const Object* const point = GetRespawnForPlayer(*players.at(std::size_t(index)));
    return point ? *point : start;
}

const Object* RaceMissionController::GetRespawnForPlayer(const Driver& driver) const
{
    const int last = driver.lastCheckpoint;
    return last < 0 ? cachedRespawnPoints.back().Get() : cachedRespawnPoints.at(std::size_t(last)).Get();
}

void RaceMissionController::InitTutorial()
{
    ShowFirstTime(PlayerScriptCariera::Tutorials::Race, "Tutorial_Race");
}

// -------------------------------------------------------------------------------------------------------- checkpoints
int RaceMissionController::checpointsCount() const
{
    return Checkpoints().empty() ? 0 : Checkpoints().back()->racePosition + 1;
}

int RaceMissionController::NeedCheckpointRaceIndex(const Driver& driver) const
{
    const int last = driver.lastCheckpoint;
    return ((last < 0 ? -1 : Checkpoints().at(std::size_t(last))->racePosition) + 1) % checpointsCount();
}

void RaceMissionController::CarEnterCheckpoint(CarScript& car, const RaceCheckpoint& checkpoint)
{
    Driver* driver = GetDriverByCar(&car);
    if (!driver || !MapInfo::instance() || !IsRacing(*driver)) // cars drive on after the finish
        return;
    if (driver->index == me)
        WarnOfWrongWay(*driver, car, checkpoint);
    if (checkpoint.racePosition != NeedCheckpointRaceIndex(*driver))
        return;
    const int index = MapInfo::instance()->GetCheckpointIndex(&checkpoint);
    float time = gamePlayeTime();
    if (OnlineRound* online = OnlineRound::Now(); online && driver->index == me)
        time = ServerTimeToGameTime(online->DriverEnterCheckpoint(*driver, index)); // the same time on all clients
    DriverAddCheckpoint(driver->index, index, time, false);
}

void RaceMissionController::WarnOfWrongWay(const Driver& driver, const CarScript& car,
                                           const RaceCheckpoint& checkpoint) const
{
    const int last = driver.lastCheckpoint < 0 ? 0 : Checkpoints().at(std::size_t(driver.lastCheckpoint))->racePosition;
    if (checkpoint.racePosition < (last == 0 ? checpointsCount() : last))
        RoundHud::HideWrongWay();
    const float heading = AngleBetween(car.Owner().Forward(), checkpoint.direction()) + (car.isBackRiding() ? 180 : 0);
    if (heading > 100 && AngleBetween(checkpoint.direction(), car.cachedRigidBody()->Velocity()) > 100)
        RoundHud::ShowWrongWay();
}

void RaceMissionController::DriverAddCheckpoint(int participant, int checkpointIndex, float eventTime, bool)
{
    Driver& driver = *players.at(std::size_t(participant));
    if (eventTime <= driver.lastCheckpointTime) // a duplicate or late message
    {
        LogError(" --BOOOM!!! ", WithDecimals(driver.lastCheckpointTime, 2),
                 " eventTime: ", WithDecimals(eventTime, 2));
        return;
    }
    DriverAddCheckpoint(driver, *Checkpoints().at(std::size_t(checkpointIndex)), eventTime);
}

void RaceMissionController::DriverAddCheckpoint(Driver& driver, const RaceCheckpoint& checkpoint, float eventTime)
{
    driver.lastCheckpointTime = eventTime;
    driver.lastCheckpoint = MapInfo::instance()->GetCheckpointIndex(&checkpoint);
    if (checkpoint.racePosition == checpointsCount() - 1)
        CrossFinishLine(driver, eventTime);
    else if (checkpoint.isArch && driver.index == me)
        PlaySoundForPlayer("checkpoint");
    UpdateIndicator();
}

void RaceMissionController::CrossFinishLine(Driver& driver, float time)
{
    ++driver.laps;
    if (driver.laps >= GetLaps())
    {
        SayDriverEndRace(driver, time);
        DriverFinishedGame(driver.index, time, false);
        return;
    }
    if (driver.laps < 1) // the first crossing only starts the race
        return;
    for (int slot = 0; slot < PowerUpsManager::Count; ++slot)
        driver.powerups->ReloadAbility(slot);
    if (driver.index != me)
        return;
    const bool isFinal = driver.laps + 1 == GetLaps();
    PlaySoundForPlayer(isFinal ? "final_lap" : "lap");
    RoundHud::Announce(isFinal ? Join("<color=#FFD23C>", Texts::Get("ID_final_lap"))
                               : Join(Texts::Get("ID_number_lap"), "  ", driver.laps + 1));
}

void RaceMissionController::SayDriverEndRace(Driver& driver, float finishTime)
{
    driver.endRaceTime = finishTime;
    UpdateIndicator();
    AI_Autonom* bot = driver.currentCar ? driver.currentCar->Owner().Get<AI_Autonom>() : nullptr;
    if (!bot)
        return;
    bot->SetOn(true);
    bot->runBot = true;
}

// ------------------------------------------------------------------------------------------------------------- ranking
const std::vector<Ref<Driver>>& RaceMissionController::GetRacers()
{
    if (racers.size() != players.size())
    {
        racers.clear();
        for (const auto& driver : players)
            racers.emplace_back(driver.get());
    }
    return racers;
}

void RaceMissionController::AfterRegisterActions(Driver& driver)
{
    GameMissionController::AfterRegisterActions(driver);
    racers.clear();
    displayedOrder.clear();
}

// Places change only at checkpoints. Before the start line, the car closest to it leads.
void RaceMissionController::SortRacers()
{
    GetRacers();
    const auto& checkpoints = Checkpoints();
    if (checkpoints.empty()) // arenas have none
        return;
    const RaceCheckpoint& start = *checkpoints.back();
    const auto progress = [&](const Driver& driver)
    {
        const std::size_t next = std::size_t(driver.lastCheckpoint + 1) % checkpoints.size();
        const CarScript* const car = driver.laps < 0 ? driver.currentCar.Get() : nullptr;
        const float nearness = car ? Dot(car->Owner().Position() - start.position(), start.direction()) : 0;
        // Messages can arrive out of order. The checkpoint times give the same order on all clients.
        return std::tuple(driver.laps, checkpoints[next]->racePosition, nearness, -driver.lastCheckpointTime,
                          OnlineRound::Now() ? -driver.index : 0);
    };
    const auto isAhead = [&](const Ref<Driver>& a, const Ref<Driver>& b)
    {
        const auto pa = progress(*a), pb = progress(*b);
        return gameState == GameState::EndGame || pa == pb ? a->endRaceTime < b->endRaceTime : pa > pb;
    };
    for (auto next = racers.begin(); next != racers.end(); ++next) // std::stable_sort would allocate
        std::rotate(std::upper_bound(racers.begin(), next, *next, isAhead), next, next + 1);
}

int RaceMissionController::GetDriverPos(const Driver& driver) const
{
    const auto found = std::ranges::find_if(racers, [&](const auto& racer) { return racer == &driver; });
    return found == racers.end() ? -1 : int(found - racers.begin()) + 1;
}

std::vector<Ref<Driver>> RaceMissionController::GetRacersSortedByPosition()
{
    std::vector<Ref<Driver>> sorted = GetRacers();
    std::ranges::stable_sort(sorted, std::greater(),
                             [](const auto& racer) { return std::pair(racer->laps, racer->lastCheckpoint); });
    return sorted;
}

bool RaceMissionController::SortBySpeed(const Driver& a, const Driver& b)
{
    const auto worth = [](const Driver& driver)
    {
        const CarScript* const car = driver.currentCar.Get();
        return car ? std::pair(car->MaxSpeed(), car->EnginePower()) : std::pair(0.f, 0.f);
    };
    return worth(a) > worth(b);
}

void RaceMissionController::SetCollectiveSpeed()
{
    std::ranges::stable_sort(racers, [](const auto& a, const auto& b) { return SortBySpeed(*a, *b); });
}

void RaceMissionController::UpdateIndicator()
{
    SortRacers();
    if (const Driver* driver = Me())
        RoundHud::ShowInfo(Join(std::clamp(driver->laps + 1, 1, GetLaps()), "/", GetLaps()));
    ShowPlace();
}

// Distance to the nearest point between the posts of the gate, in metres.
static float WayLeft(const CarScript& car, const RaceCheckpoint& gate)
{
    constexpr float half = 7; // metres: about half the width of a gate
    const Vector3 way = Flat(gate.position() - car.Owner().Position());
    const float ahead = Dot(way, gate.direction()),
                aside = std::sqrt(std::max(0.f, LengthSquared(way) - ahead * ahead));
    return std::hypot(ahead, std::max(0.f, aside - half));
}

float RaceMissionController::Lead(const Driver& first, const Driver& second) const
{
    constexpr float far = 10000;
    const auto& checkpoints = Checkpoints();
    const auto next = [&](const Driver& driver) -> const RaceCheckpoint&
    { return *checkpoints[std::size_t(driver.lastCheckpoint + 1) % checkpoints.size()]; };
    const std::pair passed(first.laps, next(first).racePosition), others(second.laps, next(second).racePosition);
    if (passed != others)
        return passed > others ? far : -far;
    if (first.laps >= GetLaps())
        return (second.endRaceTime - first.endRaceTime) * far;
    const CarScript *const car = first.currentCar.Get(), *const other = second.currentCar.Get();
    return car && other ? WayLeft(*other, next(second)) - WayLeft(*car, next(first)) : 0;
}

// Shows overtaking immediately, although places only change at the next checkpoint.
void RaceMissionController::ShowPlace()
{
    constexpr float clearly = 1.5f; // metres of lead to change places, or cars side by side would keep swapping
    if (displayedOrder.size() != GetRacers().size() || gameState == GameState::EndGame)
        displayedOrder = racers;
    else if (!Checkpoints().empty() && Checkpoints().back()) // null while the level unloads
        for (std::size_t i = 1; i < displayedOrder.size(); ++i)
            for (std::size_t at = i; at > 0 && Lead(*displayedOrder[at], *displayedOrder[at - 1]) > clearly; --at)
                std::swap(displayedOrder[at], displayedOrder[at - 1]);
    const Driver* const driver = Me();
    if (!driver)
        return;
    const int place = int(std::ranges::find(displayedOrder, driver, &Ref<Driver>::Get) - displayedOrder.begin()) + 1;
    const int before = std::exchange(shownPlace, place);
    RoundHud::ShowPlace(place, int(displayedOrder.size()));
    if (place != before && driver->laps >= 0 && IsRacing(*driver)) // silent before the start line
        PlaySoundForPlayer(place < before ? "place_up" : "place_down");
}

const CarScript* RaceMissionController::LeadingCar()
{
    return !displayedOrder.empty() && displayedOrder.front()->laps >= 0 ? displayedOrder.front()->currentCar.Get()
                                                                        : nullptr;
}

// ---------------------------------------------------------------------------------------------------------- each frame
void RaceMissionController::OnFrame()
{
    GameMissionController::OnFrame();
    // Online, play continues after the player's finish. From then on, the HUD shows the player's own time.
    if (gamePlayeTime() > 0 && gameState != GameState::EndGame)
        RoundHud::ShowTime(IsDriverFinished(me) ? MyResult().endRaceTime : gamePlayeTime());
    if (gameState == GameState::Play && MapInfo::instance()) // null while the race restarts
    {
        ShowPlace();
        PutBackLostBots();
        LetPlayerCatchUp();
    }
}

// Returns true if the position is on the screen or close to its edge.
static bool IsSeen(Vector3 place)
{
    constexpr float shown = 0.6f; // from the screen centre; the edge is at 0.5
    const MapInfo* const map = MapInfo::instance();
    const Camera* const camera = map && map->mainCamera ? map->mainCamera->Owner().GetBelow<Camera>() : nullptr;
    const Vector3 at = camera ? camera->ToPart(place) : Vector3(0);
    return at.z > 0 && std::abs(at.x - 0.5f) < shown && std::abs(at.y - 0.5f) < shown;
}

// Returns false if the player stands still or is more than a lap behind. Waiting for them would delay the results.
bool RaceMissionController::IsPlayerFollowing()
{
    constexpr float patience = 8, still = 2; // seconds, m/s
    const bool isStanding = Length(MyCar()->cachedRigidBody()->Velocity()) < still;
    standstillTime = isStanding ? standstillTime + Clock::FrameTime() : 0;
    const auto passed = [this](const Driver& driver)
    { return driver.laps * checpointsCount() + NeedCheckpointRaceIndex(driver); };
    return standstillTime < patience && passed(*racers.front()) - passed(*Me()) <= checpointsCount();
}

// Rubber banding: after a single mistake, the player would otherwise be alone for the rest of the race. While the
// player is last, the bot directly ahead slows down out of sight, more so the further it is ahead. If the player has
// never won a race, the bot in front of it slows down too. The leader never waits, so the winner stays the same.
void RaceMissionController::LetPlayerCatchUp()
{
    constexpr float easy = 0.75f, easiest = 0.35f, far = 100; // speed factors near the player, and `far` metres ahead
    constexpr float perSecond = 0.12f;                        // regained speed; a sudden jump would look odd
    const std::size_t count = GetRacers().size();
    const CarScript* const mine = MyCar();
    const bool isLast = mine && !Checkpoints().empty() && racers.back()->index == me && !OnlineRound::Now();
    const bool hasWon = PlayerScript::playerScript().cariera.GetGameTypeWins(GameType()) > 0;
    const std::size_t waiting = !isLast || !IsPlayerFollowing() ? 0 : hasWon ? 1 : 2;
    for (std::size_t i = 0; i < count; ++i)
    {
        const CarScript* const car = racers[i]->currentCar.Get();
        if (!car || !car->myAi || car == mine)
            continue;
        const Vector3 place = car->Owner().Position();
        const bool waits = i > 0 && waiting > 0 && i + 1 + waiting >= count && !IsSeen(place);
        const float wanted = waits ? Lerp(easy, easiest, Clamp01(Distance(place, mine->Owner().Position()) / far)) : 1;
        car->myAi->ease = std::min(wanted, car->myAi->ease + perSecond * Clock::FrameTime());
    }
}

// Respawns a bot at its last checkpoint if it has faced backwards for too long. Along a wall, a bot may be unable to
// turn.
void RaceMissionController::PutBackLostBots()
{
    constexpr float Patience = 4; // seconds
    Graph* graph = World::FindOne<Graph>();
    if (!graph)
        return;
    for (std::size_t i = 0; i < players.size(); ++i)
    {
        CarScript* car = players[i]->currentCar.Get();
        if (!car || !car->myAi || car->isDestroyed)
            continue;
        Heading& heading = headings[i];
        const Vector3 place = car->Owner().Position();
        if (!(Distance(place, heading.foundAt) < heading.room))
        {
            heading.road = graph->Point(graph->FindClosestPoint(place, &heading.room));
            heading.foundAt = place;
        }
        const WayPoint* road = heading.road.Get();
        const bool isBackwards = road && AngleBetween(car->Owner().Forward(), road->Owner().Forward()) > 120;
        heading.backwards = isBackwards ? heading.backwards + Clock::FrameTime() : 0;
        if (heading.backwards < Patience)
            continue;
        heading.backwards = 0;
        RespawnCar(*car);
        car->myAi->ResetWay();
    }
}

// -------------------------------------------------------------------------------------------------------------- finish
bool RaceMissionController::IsRacing(const Driver& driver) const
{
    return driver.laps < GetLaps() && !IsDriverFinished(driver.index) && !IsLost(driver);
}

void RaceMissionController::EndRaceCheck()
{
    if (!_endCheckRout.IsRunning())
        _endCheckRout = StartRoutine(EndRaceCheckRout());
}

Routine RaceMissionController::EndRaceCheckRout()
{
    if (resultPlayers.empty() && networkLost.empty())
        LogError("EndRaceCheck resultPlayers is empty");
    co_yield Seconds(1);
    const auto races = [this](const auto& driver) { return !driver->isAI && IsRacing(*driver); };
    if (!timeControl && std::ranges::none_of(players, races)) // only once: this runs again when players leave
    {
        if (!OnlineRound::Now())
            EndRaceForAI();
        timeControl = true; // the clock ends the round
        gameTime.SetValue(0.1f);
        PlayerReciveAI();
        CheckQuickRaceFinisher();
    }

    Ref<Driver> last;
    int racing = 0;
    for (const auto& driver : players)
        if (IsRacing(*driver))
            last = driver.get(), ++racing;
    if (racing == 1 && !last->isAI && !LastPlayer.IsRunning())
        LastPlayer = StartRoutine(WaitLastPlayer(last));
}

// The player no longer sees the bots finish, so their times are made up: each a few seconds after the previous one.
void RaceMissionController::EndRaceForAI()
{
    if (std::exchange(driverAlredyFinished, true))
        return;
    float time = resultPlayers.empty() ? gamePlayeTime() : resultPlayers.back()->endRaceTime;
    const std::vector<Ref<Driver>> order = GetRacers(); // a copy: each finish sorts the racers
    for (const Ref<Driver>& racer : order)
        if (racer->isAI && racer->laps < GetLaps())
        {
            time += (Dice::Float() + 0.5f) * 4 + 1;
            racer->laps = GetLaps();
            SayDriverEndRace(*racer, time);
            DriverFinishedGame(racer->index, time, false);
        }
}

Routine RaceMissionController::WaitLastPlayer(Ref<Driver> last)
{
    LogInfo(" >>>> EndRaceCheck \tWaitLastPlayer");
    const auto isLeft = [&] { return last && gameState == GameState::Play && !IsDriverFinished(last->index); };
    if (isLeft())
        RoundHud::Announce(Texts::Get("ID_ui_time_left", "ui"));
    for (int seconds = 20; seconds > 0 && isLeft(); --seconds)
    {
        RoundHud::ShowCounter(seconds);
        PlaySoundForPlayer("time_low");
        co_yield Seconds(1);
    }
    RoundHud::HideCounter();
    if (isLeft() && (!OnlineRound::Now() || last->index == me)) // the client of a remote player decides
    {
        last->laps = GetLaps() + 1;
        last->DNF = true;
        last->endRaceTime = gamePlayeTime();
        DriverFinishedGame(last->index, last->endRaceTime, false);
        gameState = GameState::EndGame;
    }
    LogInfo(" >>>> EndRaceCheck \tWaitLastPlayer END");
}

// ------------------------------------------------------------------------------------------------------------- results
Driver& RaceMissionController::ApplyFinishGameValue(Driver& driver, float time)
{
    driver.endRaceTime = time;
    if (driver.index != me && driver.laps < GetLaps()) // the driver's own client has reported that their time is up
        driver.laps = GetLaps() + 1, driver.DNF = true;
    if (const Driver* mine = Me(); mine && driver.index != me && !driver.DNF && IsRacing(*mine))
        RoundHud::ShowNews(driver, WithNumber(Texts::Get("ID_message_Race_Finished"), Join(resultPlayers.size() + 1)),
                           "flag");
    return driver;
}

// Online results can arrive out of order.
void RaceMissionController::SortResults()
{
    if (!OnlineRound::Now())
        return;
    const auto time = [this](const auto& result)
    {
        const bool hasFinished = !result->DNF && result->laps >= GetLaps();
        return std::pair(hasFinished ? result->endRaceTime : std::numeric_limits<float>::max(), result->index);
    };
    std::ranges::sort(resultPlayers, {}, time);
}

int RaceMissionController::GetMapRecord() const
{
    const Driver& mine = MyResult();
    const QuickRaceMap* const map = mapData();
    const bool isWhole = IsDriverFinished(me) && !mine.DNF && mine.laps >= GetLaps() && map && GetLaps() == map->laps;
    return isWhole ? -Truncate(mine.endRaceTime * 1000) : NoRecord;
}

void RaceMissionController::ReciveRewards()
{
    GameMissionController::ReciveRewards();
    if (!OnlineRound::Now())
        PlayerScript::playerScript().cariera.CountRace(GetMyFinishPosition(),
                                                       DriverPower::RelativePower(*Driver::CreateDriver(false)));
    if (!IsCompleteContract())
        Preferences::SetInt(TestDriveOffer::LostRaces, Preferences::GetInt(TestDriveOffer::LostRaces) + 1);
    ProfileStatistic::AddStatisticForKey("ID_Race_Welcome_Pop_up", 1);
    StatSystem::AddValue(MyResult().endRaceTime, StatisticKeys::RaceTime);

    MissionManager& missions = MissionManager::instance();
    missions.AddEventAction("FinishRaces", 1);
    if (GetMyFinishPosition() == 0)
    {
        StatSystem::AddValue(1, StatisticKeys::WinRaces);
        missions.AddEventAction("WinRace", 1);
        CheckCarMission();
    }
    if (MyResult().LvlDeath == 0)
        missions.AddEventAction(MissionManager::kNoDeath, 1);
    missions.SetEventAction("KillOneRace", float(MyResult().LvlKill));
}

void RaceMissionController::ShowEndWindow()
{
    PlayerReciveAI();
    GameMissionController::ShowEndWindow();
    if (GetMyFinishPosition() == 0)
        PluginsManager::AddAchivment(Constants::kAchWinRace1, 1);
    RoundHud::ShowFinishBanner();
}

// ---------------------------------------------------------------------------------------- restart, early end and texts
void RaceMissionController::ReturnToLobby()
{
    LastPlayer.Stop();
    GameMissionController::ReturnToLobby();
}

void RaceMissionController::OnRestartActions()
{
    GameMissionController::OnRestartActions();
    racers.clear();
    timeControl = false;
    isTestCar = PlayerScript::playerScript().testDrive;
    ClientDriverRegistration(isTestCar ? Driver::CreateTestDriver() : Driver::CreateDriver(false));
}

void RaceMissionController::RestartLevel()
{
    RoundHud::HideCounter();
    GameMissionController::RestartLevel();
}

// Online, all opponents have left.
void RaceMissionController::InstantEndGame()
{
    if (!resultPlayers.empty()) // the last driver still has 20 seconds, even if the winner has left
        return EndRaceCheck();
    UpdateME();
    const std::vector<Ref<Driver>> order = GetRacers();
    for (const Ref<Driver>& racer : order)
    {
        const float time = racer->lastCheckpointTime > 0 ? racer->lastCheckpointTime : gamePlayeTime();
        SayDriverEndRace(*racer, time);
        DriverFinishedGame(racer->index, time, false);
    }
    GameMissionController::InstantEndGame();
}

std::string RaceMissionController::GetModeName() const
{
    return Texts::Get("ID_mode_Race", "MainMenu");
}

std::string RaceMissionController::GetModeDescription() const
{
    return Texts::Get("ID_Hint_Race_Mode");
}

int RaceMissionController::StarColumn() const
{
    return int(StarSystemTasks::GameType::Race);
}

std::string RaceMissionController::CustomReplayHeader() const
{
    return IsDriverFinished(me) ? Join("great Race, ", GetMyFinishPosition() + 1, " place") : "Race replay";
}

std::map<std::string, std::string> RaceMissionController::GetReplayMetadata() const
{
    auto metadata = GameMissionController::GetReplayMetadata();
    if (IsDriverFinished(me))
        metadata["place"] = Join(GetMyFinishPosition() + 1);
    return metadata;
}

DESCRIBE(RaceMissionController, GameMissionController);
DESCRIBE(MayhemMissionController, RaceMissionController);
