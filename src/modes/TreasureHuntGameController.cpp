#include "modes/TreasureHuntGameController.h"

#include "ai/Graph.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "app/ProfileStatistic.h"
#include "app/TextTools.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Physics.h"
#include "engine/storage/Texts.h"
#include "modes/MapInfo.h"
#include "modes/RespawnPoint.h"
#include "modes/RoundHud.h"
#include "modes/StarSystemTasks.h"
#include "modes/TreasureHuntDropPlace.h"
#include "modes/TreasureHuntItem.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "round/OnlineRound.h"
#include "vehicle/CarScript.h"

static constexpr float kNextTreasure = 3; // seconds

TreasureHuntGameController* TreasureHuntGameController::Instance()
{
    return dynamic_cast<TreasureHuntGameController*>(GameMissionController::Instance());
}

// --------------------------------------------------------------------------------------------------------------- level
void TreasureHuntGameController::AddHuntDropPlace(TreasureHuntDropPlace& place)
{
    dropPlaces.emplace_back(place);
}

void TreasureHuntGameController::AddTreausreRespawnPoint(RespawnPoint& point)
{
    treasureRespawnPoints.emplace_back(point);
    std::ranges::stable_sort(treasureRespawnPoints, {}, [](const Ref<RespawnPoint>& one) { return one->pos; });
}

int TreasureHuntGameController::GetIndexOfDropPlace(const TreasureHuntDropPlace* place) const
{
    const auto found = std::ranges::find_if(dropPlaces, [=](const auto& one) { return one == place; });
    return found == dropPlaces.end() ? -1 : int(found - dropPlaces.begin());
}

bool TreasureHuntGameController::FallsAt(Vector3 place) const
{
    return std::ranges::any_of(treasureRespawnPoints, [=](const Ref<RespawnPoint>& point)
                               { return Distance(point->Owner().Position(), place) < 1; });
}

TreasureHuntDropPlace* TreasureHuntGameController::CurrentDropPlace() const
{
    return currentDropPlace >= 0 && currentDropPlace < int(dropPlaces.size())
               ? dropPlaces[std::size_t(currentDropPlace)].Get()
               : nullptr;
}

void TreasureHuntGameController::HideAllDropPlaces()
{
    for (const Ref<TreasureHuntDropPlace>& place : dropPlaces)
        place->Owner().SetActive(false);
}

void TreasureHuntGameController::CompileLevel()
{
    GameMissionController::CompileLevel();
    HideAllDropPlaces();
    graph = World::FindOne<Graph>();
    treasure = World::FindOne<TreasureHuntItem>();
    if (!treasure || dropPlaces.empty() || treasureRespawnPoints.empty())
        throw std::runtime_error(Join(levelName, " needs a treasure and places for it"));
}

// -------------------------------------------------------------------------------------------------------------- start
void TreasureHuntGameController::StartGame()
{
    GameMissionController::StartGame();
    if (const Object* set = FindTemplate("HuntSet"))
        Copy(*set);
    RoundHud::ShowInfoLabel("ID_score", "treasure");
    RoundHud::ShowInfo("0");
    ShowPlace();
    RoundHud::ShowTime(gameTime.Value());
    _isCanEndGame = _lastMeteor = false;
    timeControl = true;
    std::vector<Vector3> places;
    for (const Ref<TreasureHuntDropPlace>& place : dropPlaces)
        places.push_back(place->myPosition());
    constexpr float slow = 1 / 3.f; // arenas are small
    InitWayFlyer(places, slow);
}

void TreasureHuntGameController::InitTutorial()
{
    ShowFirstTime(PlayerScriptCariera::Tutorials::Hunt, "Tutorial_Hunt");
}

void TreasureHuntGameController::OnStartGame()
{
    GameMissionController::OnStartGame();
    treasure->Hide();
    for (const auto& driver : players)
        driver->laps = 0;
    StartRoutine(DelaySpawn(kNextTreasure));
}

void TreasureHuntGameController::OnRestartActions()
{
    GameMissionController::OnRestartActions();
    racers.clear();
    dropPlaces.clear(); // the places of the new level register themselves
    treasureRespawnPoints.clear();
    ClientDriverRegistration(Driver::CreateDriver(false));
}

// Offline, cars start at random spawn points. During play, they respawn at the one closest to their wreck.
const Object& TreasureHuntGameController::GetRespawnForPlayer(int index)
{
    const std::vector<Ref<Object>>& places = MapInfo::instance()->respawns;
    const CarScript* const car = players.at(std::size_t(index))->currentCar.Get();
    if (places.empty() || (gameState < GameState::Play && OnlineRound::Now()))
        return GameMissionController::GetRespawnForPlayer(index);
    if (gameState >= GameState::Play && car)
    {
        LogInfo("MapInfo.instance().respawns lenght = ", places.size());
        const Vector3 here = car->Owner().Position();
        return **std::ranges::min_element(places, {},
                                          [=](const auto& place) { return LengthSquared(place->Position() - here); });
    }
    if (sortedRespawns.empty() || !sortedRespawns.front())
    {
        sortedRespawns.clear();
        for (const Ref<Object>& place : places)
            sortedRespawns.insert(sortedRespawns.begin() + Dice::Int(0, int(sortedRespawns.size())), place);
        LogInfo("sortedRespawns lenght = ", sortedRespawns.size());
    }
    return *sortedRespawns[std::size_t(index) % sortedRespawns.size()];
}

static bool IsFreeAhead(Vector3 place, float heading)
{
    constexpr float far = 15, half = 1.4f, bumper = 0.7f; // metres
    const Quaternion turn = Turn(heading, Up);
    RayHit hit;
    for (const float aside : {-half, 0.f, half})
        if (Physics::Ray(place + turn * Vector3(aside, bumper, 0), turn * Forward, far,
                         LayersOf(Constants::LayerDefault, Constants::LayerWalls), hit))
            return false;
    return true;
}

// Returns a rotation towards the treasure, or past an obstacle that is close ahead.
Quaternion TreasureHuntGameController::respawnRotation(const Object& point) const
{
    if (!treasure)
        return point.Rotation();
    constexpr float step = 10, most = 60; // degrees
    const float way = Heading(treasure->Owner().Position() - point.Position());
    for (float aside = 0; aside <= most; aside += step)
        for (const float heading : {way - aside, way + aside})
            if (IsFreeAhead(point.Position(), heading))
                return Turn(heading, Up);
    return Turn(way, Up);
}

// ------------------------------------------------------------------------------------------------------------ treasure
Routine TreasureHuntGameController::DelaySpawn(float respTime)
{
    co_yield Seconds(respTime);
    RespawnTreasure();
}

// Drops a treasure if there has been none for too long: the client that should have dropped it might have left.
void TreasureHuntGameController::RespawnMissingTreasure()
{
    missingFor = treasure->IsHidden() ? missingFor + Clock::FrameTime() : 0;
    if (missingFor < 2 * kNextTreasure)
        return;
    missingFor = 0;
    RespawnTreasure();
}

void TreasureHuntGameController::RespawnTreasure()
{
    OnlineRound* const online = OnlineRound::Now();
    if (!treasure || !IsPlay() || (online && online->HeroSlave()))
        return;
    const int count = int(treasureRespawnPoints.size());
    if (count > 1) // never the same place twice in a row
        lastRespId = (lastRespId + Dice::Int(1, count)) % count;
    const RespawnPoint& point = *treasureRespawnPoints[std::size_t(lastRespId)];
    const Vector3 place = point.Owner().Position();
    if (online) // the server decides, because another client might be the master by now
        return online->THSpawnAt(place, point.pos);
    treasure->respauntID = point.pos;
    treasure->Drop(place, /*isWithDelay*/ true);
}

void TreasureHuntGameController::ShowTreasureRespawnPoint()
{
    for (const auto& driver : players)
        for (int slot = 0; slot < PowerUpsManager::Count; ++slot)
            driver->powerups->ReloadAbilityToMax(slot);
}

void TreasureHuntGameController::ChooseDropPlace(int respawnPoint)
{
    if (respawnPoint < 0 || respawnPoint >= int(treasureRespawnPoints.size()))
        return;
    const auto& places = treasureRespawnPoints[std::size_t(respawnPoint)]->DropPlace;
    currentDropPlace = GetIndexOfDropPlace(places[std::size_t(Dice::Int(0, int(places.size())))].Get());
}

void TreasureHuntGameController::CarCatchedTreasure(CarScript& car, int dropPlace, bool isFromNet)
{
    const Driver* const driver = GetDriverByCar(&car);
    if (!driver || !treasure || dropPlace < 0 || dropPlace >= int(dropPlaces.size())) // remote input may be invalid
        return;
    if (OnlineRound* online = OnlineRound::Now(); online && !isFromNet)
    {
        treasure->Hide(); // until the server decides who gets it
        return online->THCarCatchedTreasure(driver->index, dropPlace);
    }
    HideAllDropPlaces();
    currentDropPlace = dropPlace;
    dropPlaces[std::size_t(dropPlace)]->Owner().SetActive(true);
    treasure->Buff(car);
}

std::optional<Vector3> TreasureHuntGameController::Aim(const CarScript& car) const
{
    if (!IsPlay() || !treasure || treasure->IsHidden())
        return {};
    const TreasureHuntDropPlace* const home = CurrentDropPlace();
    return treasure->ownerCar == &car && home ? home->myPosition() : treasure->Owner().Position();
}

bool TreasureHuntGameController::CarriesTreasure(const CarScript& car) const
{
    return treasure && treasure->ownerCar == &car;
}

void TreasureHuntGameController::DropTreasure(Vector3 place)
{
    if (treasure)
        treasure->Drop(place, /*isWithDelay*/ false);
}

Vector3 TreasureHuntGameController::OnRoad(Vector3 place) const
{
    const WayPoint* const nearest = graph ? graph->Point(graph->FindClosestPoint(place)) : nullptr;
    return nearest ? nearest->Owner().Position() : place;
}

void TreasureHuntGameController::TryToChange(Driver& from, Driver& to)
{
    const CarScript* const car = from.currentCar.Get();
    if (IsPlay() && car && CarriesTreasure(*car) && car->isMy())
        treasure->ToChange(to);
}

void TreasureHuntGameController::FreezeMeteorChange()
{
    freez.Stop();
    freez = StartRoutine(FreezChange());
}

Routine TreasureHuntGameController::FreezChange()
{
    co_yield Seconds(1.5f);
}

bool TreasureHuntGameController::IsOnMeteorFreez()
{
    const TreasureHuntGameController* const hunt = Instance();
    return hunt && hunt->freez.IsRunning();
}

void TreasureHuntGameController::CarCollectTreasure(CarScript& car)
{
    const bool isLast = gameTime.Value() <= 0;
    if (Driver* driver = GetDriverByCar(&car))
    {
        ++driver->laps;
        treasure->Hide();
        HideAllDropPlaces();
        if (IsPlay() && (!isLast || OnlineRound::Now())) // online, the round continues until the server ends it
            StartRoutine(DelaySpawn(kNextTreasure));
        const bool isMine = driver->index == me;
        if (isMine)
        {
            RoundHud::ShowInfo(Join(driver->laps));
            MissionManager::instance().AddEventAction(MissionManager::kCollectMeteorites, 1);
            Message(Texts::Get(Constants::CollectedMessage), 1, "chest");
        }
        else
            RoundHud::ShowNews(*driver, WithNumber(Texts::Get(Constants::TreasureStolenMassage), Join(driver->laps)),
                               "chest");
        PlaySoundForPlayer(isMine ? "treasure_home" : "treasure_lost");
        ShowPlace();
    }
    if (!isLast)
        return;
    OnlineRound* const online = OnlineRound::Now();
    if (online && car.isMy())
        online->ThEndGame(); // the server sends this message back to this client, too
    _isCanEndGame = !online;
}

// ------------------------------------------------------------------------------------------------------ clock and end
void TreasureHuntGameController::OnFrame()
{
    GameMissionController::OnFrame();
    if (OnlineRound::Now() && IsPlay()) // the shared time: counting frames would lag behind after each stall
        gameTime.SetValue(std::max(0.f, maxGameTime - gamePlayeTime()));
    if (gamePlayeTime() > 0 && gameState != GameState::EndGame)
        ShowClock();
    if (OnlineRound::Now() && treasure && IsPlay())
        RespawnMissingTreasure();
    if (gameState == GameState::EndGame && !IsDriverFinished(me))
        EveryoneFinishes();
}

void TreasureHuntGameController::ShowClock()
{
    const float left = std::max(0.f, maxGameTime - gamePlayeTime());
    RoundHud::ShowTime(left);
    if (left > 0 || !IsPlay() || std::exchange(_lastMeteor, true))
        return;
    RoundHud::ShowTimeIsUp();
    RoundHud::Announce(Join("<color=#FF6B6B>", Texts::Get("ID_sh2_hunt_last_chance")));
    PlaySoundForPlayer("final_lap");
}

bool TreasureHuntGameController::IsEndOfGameCondition() const
{
    return GameMissionController::IsEndOfGameCondition() && _isCanEndGame;
}

// The local player finishes last, because the reward depends on everyone's result.
void TreasureHuntGameController::EveryoneFinishes()
{
    for (const bool isMe : {false, true})
        for (const auto& driver : players)
            if ((driver->index == me) == isMe && (!driver->currentCar || driver->currentCar->isMy()))
                DriverFinishedGame(driver->index, float(driver->laps), false);
}

// ------------------------------------------------------------------------------------------------------------- ranking
bool TreasureHuntGameController::AmoreB(const Driver& a, const Driver& b) const
{
    if (isInstantEndGameOnNetwork() && IsLost(a) != IsLost(b))
        return IsLost(b);
    return std::tuple(a.laps, a.LvlKill, -a.LvlDeath) > std::tuple(b.laps, b.LvlKill, -b.LvlDeath);
}

int TreasureHuntGameController::GetDriverPos(const Driver& driver)
{
    SortRacers();
    return 1 + int(std::ranges::find(racers, &driver, &Ref<Driver>::Get) - racers.begin());
}

void TreasureHuntGameController::ShowPlace()
{
    if (const Driver* driver = Me())
        RoundHud::ShowPlace(GetDriverPos(*driver), int(players.size()));
}

void TreasureHuntGameController::DriverKillDriver(int killer, int victim, DamageType type, float eventTime,
                                                  bool isFromNet)
{
    GameMissionController::DriverKillDriver(killer, victim, type, eventTime, isFromNet);
    ShowPlace();
}

void TreasureHuntGameController::SortRacers() // ties are in the same order as in the results
{
    racers.clear();
    for (const auto& driver : players)
        racers.emplace_back(*driver);
    std::ranges::stable_sort(racers, [this](const auto& a, const auto& b) { return AmoreB(*a, *b); });
}

const std::vector<Ref<Driver>>& TreasureHuntGameController::GetRacers()
{
    if (racers.size() != players.size())
        SortRacers();
    return racers;
}

const CarScript* TreasureHuntGameController::LeadingCar()
{
    const std::vector<Ref<Driver>>& order = GetRacers();
    return !order.empty() && order.front()->laps > 0 ? order.front()->currentCar.Get() : nullptr;
}

std::string_view TreasureHuntGameController::NameIcon(const CarScript& car)
{
    return CarriesTreasure(car) ? "treasure" : GameMissionController::NameIcon(car);
}

// Results arrive in any order. Sorting by index first gives the same order of ties on all clients.
void TreasureHuntGameController::SortResults()
{
    std::ranges::sort(resultPlayers, {}, [](const auto& result) { return result->index; });
    std::ranges::stable_sort(resultPlayers, [this](const auto& a, const auto& b) { return AmoreB(*a, *b); });
}

Driver& TreasureHuntGameController::ApplyFinishGameValue(Driver& driver, float deliveries)
{
    driver.laps = Truncate(deliveries);
    return driver;
}

// ------------------------------------------------------------------------------------------------------------ rewards
void TreasureHuntGameController::ReciveRewards()
{
    GameMissionController::ReciveRewards();
    MissionManager& missions = MissionManager::instance();
    missions.AddEventAction("FinishHunt", 1);
    missions.SetEventAction("KillOneHunt", float(MyResult().LvlKill));
    if (GetMyFinishPosition() == 0)
    {
        missions.AddEventAction("WinHunt", 1);
        CheckCarMission();
    }
    missions.SetEventAction("CollectMeteorites_oneHunt", float(MyResult().laps));
    ProfileStatistic::AddStatisticForKey("ID_Treasure_Hunt_Welcome_Pop_up", 1);
}

int TreasureHuntGameController::GetMapRecord() const
{
    const bool isLonger = maxGameTime > Constants::instance().DeathMatch_RoundTime; // by online vote
    return isLonger ? NoRecord : MyResult().laps;
}

int TreasureHuntGameController::GetRewardGoldBonus() const
{
    return GameMissionController::GetRewardGoldBonus() +
           MyResult().laps * Constants::instance().TreasureGoldRewardPoints;
}

void TreasureHuntGameController::ShowEndWindow()
{
    if (GetMyFinishPosition() == 0)
        PluginsManager::AddAchivment(Constants::kAchWinHunt1, 1);
    StartRoutine(ShowFinish());
}

// Gives the player time to read who delivered the last treasure.
Routine TreasureHuntGameController::ShowFinish()
{
    constexpr float reading = 1.5f; // seconds
    if (!OnlineRound::Now())        // online, the wait for the other results is long enough
        co_yield Seconds(reading);
    GameMissionController::ShowEndWindow();
    RoundHud::ShowFinishBanner();
}

// ---------------------------------------------------------------------------------------------------- texts and replay
std::string TreasureHuntGameController::GetModeName() const
{
    return Texts::Get("ID_mode_Hunt", "MainMenu");
}

std::string TreasureHuntGameController::GetModeDescription() const
{
    return Texts::Get("ID_Hint_Hunt_Mode");
}

std::string TreasureHuntGameController::GetRecordText(int record) const
{
    return Join(Texts::Get("ID_record_Hunt"), " <b>", record, "</b>");
}

int TreasureHuntGameController::StarColumn() const
{
    return int(StarSystemTasks::GameType::Hunt);
}

std::string TreasureHuntGameController::CustomReplayHeader() const
{
    return Join("Treasure Hunt replay, ", Me()->laps, " meteorites collected");
}

std::map<std::string, std::string> TreasureHuntGameController::GetReplayMetadata() const
{
    auto metadata = GameMissionController::GetReplayMetadata();
    metadata["collected"] = Join(Me()->laps);
    return metadata;
}

DESCRIBE(TreasureHuntGameController, GameMissionController);
