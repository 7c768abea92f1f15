#include "modes/FootBallMissionController.h"

#include "ai/AI_Football.h"
#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "app/ProfileStatistic.h"
#include "combat/DamagerRootNode.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/storage/Texts.h"
#include "modes/FootballGate.h"
#include "modes/FootBallItem.h"
#include "modes/InvulBall.h"
#include "modes/MapInfo.h"
#include "modes/RoundHud.h"
#include "modes/StarSystemTasks.h"
#include "profile/GlobalCalculator.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "round/MultiplayerAgentCar.h"
#include "round/OnlineRound.h"
#include "vehicle/CarRayControll.h"

FootBallMissionController* FootBallMissionController::Instance()
{
    return dynamic_cast<FootBallMissionController*>(GameMissionController::Instance());
}

// --------------------------------------------------------------------------------------------------------------- teams
void FootBallMissionController::FootballTeam::AddDriver(Driver& driver)
{
    driver.customization.usedColor = colorIndex;
    if (std::ranges::any_of(teamList, [&](const auto& member) { return member == &driver; }))
        return LogError("Driver in team ", driver.name);
    teamList.emplace_back(driver);
    driver.teamIndex = index;
}

void FootBallMissionController::FootballTeam::DropDriver(const Driver& driver)
{
    std::erase_if(teamList, [&](const auto& member) { return member == &driver; });
}

FootBallMissionController::FootballTeam* FootBallMissionController::TeamByIndex(int index)
{
    return index == 1 ? &team1 : index == 2 ? &team2 : nullptr;
}

const FootBallMissionController::FootballTeam* FootBallMissionController::TeamByIndex(int index) const
{
    return index == 1 ? &team1 : index == 2 ? &team2 : nullptr;
}

const FootBallMissionController::FootballTeam& FootBallMissionController::MyTeam() const
{
    return Me() && Me()->teamIndex == 2 ? team2 : team1;
}

void FootBallMissionController::TeamRegistration(Driver& driver)
{
    (team2.teamList.size() < team1.teamList.size() ? team2 : team1).AddDriver(driver);
}

void FootBallMissionController::DropFromTeam(Driver& driver)
{
    FootballTeam* const team = TeamByIndex(driver.teamIndex);
    if (!team)
        return;
    team->DropDriver(driver);
    FootballTeam& others = team == &team1 ? team2 : team1;
    if (!OnlineRound::Now() || !team->teamList.empty() || others.teamList.size() < 2)
        return;
    // The team is empty now, so the last driver of the other team changes sides. It is the same driver on all clients.
    Driver& changes = *others.teamList.back();
    others.DropDriver(changes);
    team->AddDriver(changes);
    if (!changes.currentCar) // the level is still loading; the car will spawn in the new colours
        return;
    if (driver.currentCar)
        driver.currentCar->Owner().SetActive(false); // frees the spawn point
    SetPlayerCurrentCarLocaly(changes.index, *changes.currentCar);
    InstantCarSyncEvent(InstantCarSyncEvent::SyncType::Instant, 1).Launch();
    PutBack(changes);
}

bool FootBallMissionController::HasOpponents() const
{
    const auto plays = [this](const Ref<Driver>& driver) { return !IsLost(*driver); };
    return std::ranges::any_of(team1.teamList, plays) && std::ranges::any_of(team2.teamList, plays);
}

void FootBallMissionController::UnregisterDriver(int index)
{
    if (index >= 0 && index < int(players.size()))
        DropFromTeam(*players[std::size_t(index)]);
    GameMissionController::UnregisterDriver(index);
}

FootBallMissionController::TeamLists FootBallMissionController::GetTeamList() const
{
    constexpr std::size_t slots = FootballTeam::MAX_DRIVERS_COUNT;
    TeamLists lists;
    for (std::size_t i = 0; i < lists.size(); ++i)
    {
        const std::vector<Ref<Driver>>& team = (i < slots ? team1 : team2).teamList;
        lists[i] = i % slots < team.size() ? team[i % slots]->index : -1;
    }
    return lists;
}

void FootBallMissionController::SetTeamLists(const TeamLists& lists)
{
    for (FootballTeam* team : {&team1, &team2})
        team->teamList.clear(), team->stupidBot = nullptr;
    for (std::size_t i = 0; i < lists.size(); ++i)
        if (Driver* driver = Player(lists[i]))
            (i < lists.size() / 2 ? team1 : team2).AddDriver(*driver);
    for (AI_Football* bot : Owner().GetAll<AI_Football>())
        bot->DropInit();
}

std::vector<Ref<Driver>> FootBallMissionController::SortDrivers(std::vector<Ref<Driver>> drivers)
{
    const auto merit = [](const Ref<Driver>& driver)
    { return std::tuple(-driver->goals, -driver->LvlKill, driver->LvlDeath); };
    std::ranges::stable_sort(drivers, {}, merit);
    return drivers;
}

std::vector<Ref<Driver>> FootBallMissionController::Standing(const FootballTeam& team) const
{
    std::vector<Ref<Driver>> drivers = team.teamList;
    for (Ref<Driver>& driver : drivers)
        for (const auto& result : resultPlayers)
            if (result->index == driver->index)
                driver = *result;
    return SortDrivers(drivers);
}

// -------------------------------------------------------------------------------------------------------- spawn points
// Each goal moves all drivers to the next spawn point of their team.
const Object& FootBallMissionController::GetRespawnForPlayer(int index)
{
    const Driver& driver = *players.at(std::size_t(index));
    const FootballTeam& team = *TeamByIndex(driver.teamIndex);
    const auto member = std::ranges::find_if(team.teamList, [&](const auto& one) { return one == &driver; });
    const int place = int(member - team.teamList.begin()) + team1.score + team2.score;
    return GameMissionController::GetRespawnForPlayer(place % FootballTeam::MAX_DRIVERS_COUNT * 2 + team.index - 1);
}

Quaternion FootBallMissionController::GetRotationToBall(Vector3 from)
{
    const FootBallItem* const ball = FootBallItem::instance.Get();
    return Turn(Heading(Flat((ball ? ball->Owner().Position() : Vector3(0)) - from)), Up);
}

Quaternion FootBallMissionController::respawnRotation(const Object& point) const
{
    return GetRotationToBall(point.Position());
}

bool FootBallMissionController::DeadStayDead() const
{
    return _onGoalAnimation || gameState == GameState::Briffing; // destroyed cars respawn at the next kick-off
}

// --------------------------------------------------------------------------------------------------------------- match
void FootBallMissionController::CompileLevel()
{
    GameMissionController::CompileLevel();
    if (!World::FindOne<FootBallItem>() || World::FindAll<FootballGate>().size() < 2)
        throw std::runtime_error(Join(levelName, " needs a ball and two goals"));
}

void FootBallMissionController::StartGame()
{
    if (const Object* set = FindTemplate("TrashballSet"))
        Copy(*set);
    for (FootballTeam* team : {&team1, &team2})
        team->score = 0, team->lastStupidTime = 0;
    GameMissionController::StartGame();
    FootBallItem::PopulateForBallColliders();
}

void FootBallMissionController::OnStartGame()
{
    GameMissionController::OnStartGame();
    roundTime = 0;
    timeControl = true;
    if (FootBallItem* ball = FootBallItem::instance.Get())
        ball->UpdateGates();
}

void FootBallMissionController::OnFrame()
{
    GameMissionController::OnFrame();
    if (gameState != GameState::EndGame)
    {
        roundTime += Clock::FrameTime();
        ReportEnd();
        return ShowClock();
    }
    // If all opponents have left, this client reports its own result: the server doesn't know the teams, so it can't
    // end the match by itself.
    const bool isFromNet = OnlineRound::Now() && !isInstantEndGameOnNetwork();
    if (!IsDriverFinished(me))
        for (std::size_t i = 0; i < players.size(); ++i)
            DriverFinishedGame(int(i), float(players[i]->goals), isFromNet);
}

// ----------------------------------------------------------------------------------------------------------------- end
bool FootBallMissionController::IsDecided() const
{
    return gameTime.Value() <= 0 && team1.score != team2.score;
}

bool FootBallMissionController::IsOver() const // already true during the animation of the last goal
{
    return GameMissionController::IsOver() || IsEndOfGameCondition() || (_endsAfterGoal && team1.score != team2.score);
}

bool FootBallMissionController::IsEndOfGameCondition() const
{
    return !OnlineRound::Now() && IsDecided();
}

// The server ends the match for all clients, because their clocks differ, and a last goal might still be on its way.
void FootBallMissionController::ReportEnd()
{
    OnlineRound* const online = OnlineRound::Now();
    if (!online || online->HeroSlave() || !IsPlay() || !IsDecided() || Clock::Now() < _nextEnd)
        return;
    _nextEnd = Clock::Now() + 1;
    online->DriverFinishedGame(me, float(Me()->goals));
}

void FootBallMissionController::EndGameLocaly()
{
    if (_onGoalAnimation)
        _endsAfterGoal = true;
    else if (team1.score != team2.score) // false if a goal has levelled the score in the meantime
        GameMissionController::EndGameLocaly();
}

void FootBallMissionController::ShowClock()
{
    constexpr int LastSeconds = 10;
    RoundHud::ShowMatchTime(gameTime.Value());
    const int second = Truncate(gameTime.Value());
    if (gameState != GameState::Play || _onGoalAnimation)
        return;
    const int shown = second == 0 && team1.score == team2.score ? Overtime : second;
    if (std::exchange(_lastShowedTime, shown) == shown)
        return;
    if (shown == Overtime)
        _overtimeMessage = StartRoutine(OverTimeMessage());
    else if (second == 0)
        RoundHud::HideCounter();
    else if (second <= LastSeconds)
    {
        RoundHud::ShowCounter(second);
        PlaySoundForPlayer("time_low");
    }
}

Routine FootBallMissionController::OverTimeMessage()
{
    RoundHud::HideCounter();
    RoundHud::ShowOvertime(true);
    co_yield Seconds(3);
    RoundHud::ShowOvertime(false);
}

void FootBallMissionController::OnRestartActions()
{
    GameMissionController::OnRestartActions();
    for (FootballTeam* team : {&team1, &team2})
        team->score = 0, team->teamList.clear();
    roundTime = 0;
    _lastShowedTime = 1000;
    _onGoalAnimation = _endsAfterGoal = false;
    ClientDriverRegistration(Driver::CreateDriver(false));
}

// --------------------------------------------------------------------------------------------------------------- goals
void FootBallMissionController::Goal(int loserTeam, int scorer, bool isFromNet)
{
    OnlineRound* const online = OnlineRound::Now();
    if (_onGoalAnimation || gameState == GameState::EndGame || !TeamByIndex(loserTeam))
        return;
    if (online && !isFromNet) // two clients may both believe they control the ball, so the server decides
    {
        if (!online->HeroSlave())
            online->FBGoal(loserTeam, scorer);
        return;
    }
    if (const FootBallItem* ball = FootBallItem::instance.Get())
        ObjectCache::ExplosionFootballGoal(ball->Owner().Position());
    StartRoutine(GoalRoutine(loserTeam, scorer));
}

static void HushCars(bool isHushed) // so that the crowd can be heard
{
    if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
        audio->MuteInGame(isHushed);
}

// Throws the cars near the goal back into the field, at first in slow motion. Then the match ends or
// continues with a kick-off.
Routine FootBallMissionController::GoalRoutine(int loserTeam, int scorer)
{
    constexpr float SlowMotion = 0.1f, SlowTime = 0.1f, FlyTime = 2.8f; // time scale; seconds of game time
    FootBallItem& ball = *FootBallItem::instance;
    _onGoalAnimation = true;
    timeControl = false;
    for (FootballTeam* team : {&team1, &team2})
        team->lastStupidTime = maxGameTime - gameTime.Value();
    TrashBallGoalSoundEffect::GoalSound();
    HushCars(true);
    if (ball.Invul)
        ball.Invul->ForceStopInvul();
    CountGoal(loserTeam, scorer);
    ball.Hide();
    for (const auto& driver : players)
        if (driver->currentCar)
            driver->currentCar->GetRootNode()->undestracted = true;
    if (const FootballGate* gate = TeamByIndex(loserTeam)->gate.Get())
        gate->PushAll();
    if (MyCar())
        ShackeCamera(MyCar()->Owner().Position(), false);
    if (OnlineRound::Now()) // lets the explosion throw remote cars, too
        InstantCarSyncEvent(InstantCarSyncEvent::SyncType::NoSync, 3.1f).Launch();

    Clock::SetScale(SlowMotion);
    co_yield Seconds(SlowTime);
    Clock::SetScale(1);
    co_yield Seconds(FlyTime);
    if (OnlineRound::Now())
    {
        InstantCarSyncEvent(InstantCarSyncEvent::SyncType::Instant, 1).Launch();
        co_yield Seconds(0.1f);
    }
    RoundHud::HideGoal();
    _onGoalAnimation = false;
    if (std::exchange(_endsAfterGoal, false) || (!OnlineRound::Now() && gameTime.Value() <= 0))
        EndGameLocaly();
    if (gameState != GameState::EndGame)
        KickOff();
}

void FootBallMissionController::CountGoal(int loserTeam, int scorer)
{
    const Driver* const me = Me();
    if (_lastShowedTime == Overtime)
    {
        _overtimeMessage.Stop();
        RoundHud::ShowOvertime(false);
        if (me && me->teamIndex != loserTeam)
            MissionManager::instance().AddEventAction(MissionManager::kGoalOvertime, 1);
    }
    ++(loserTeam == 1 ? team2 : team1).score;
    RoundHud::ShowScore(team1.score, team2.score);

    Driver* const driver = Player(scorer); // null if no driver has touched the ball
    RoundHud::ShowGoal(driver ? driver->name : "", loserTeam == 1, driver && driver->teamIndex == 2);
    if (!driver || driver->teamIndex == loserTeam)
        return;
    ++driver->goals;
    if (driver == me)
        MissionManager::instance().AddEventAction(MissionManager::kGoal, 1);
}

void FootBallMissionController::KickOff()
{
    HushCars(false);
    FootBallItem::instance->Appear();
    for (const auto& driver : players)
    {
        driver->finalTally.reset(); // set if the match was ended just before a goal levelled the score
        if (driver->currentCar && !IsLost(*driver))
            PutBack(*driver);
    }
    CleanCachedObkects();
    gameState = GameState::Briffing;
    briffingTime = 3;
    roundTime = 0;
}

void FootBallMissionController::PutBack(const Driver& driver)
{
    CarScript& car = *driver.currentCar;
    const Object& place = GetRespawnForPlayer(driver.index);
    car.HideNitroParticles();
    car.NetRespawnSync(place.Position(), respawnRotation(place));
    car.CarReborn(/*withoutInvul*/ true);
    car.SetAcceleration(false, false, 0);
    if (auto* wheels = dynamic_cast<CarRayControll*>(&car))
        wheels->SetForceToZero(); // nothing else resets the force before play begins
    car.GetRootNode()->undestracted = false;
    if (car.invul)
        car.invul->ForceStopInvul();
    car.DropBodyRoll();
    for (std::size_t slot = 0; slot < driver.powerups->powerups.size(); ++slot)
    {
        PowerUpsManager::PowerUp& powerUp = *driver.powerups->powerups[slot];
        powerUp.DropReload();
        driver.powerups->ReloadAbilityToMax(int(slot));
        powerUp.ActionBreak();
    }
    if (driver.index == me)
        RoundHud::CarReborn();
}

void FootBallMissionController::CleanCachedObkects()
{
    for (const auto& driver : players)
        if (driver->currentCar)
            driver->currentCar->StopGutlingGun();
    ObjectCache::HideBullets();
}

// ---------------------------------------------------------------------------------------------------------------- ball
// Weapons of the carrier kick the ball instead: the fire slot forward, the drop slot weakly backward.
void FootBallMissionController::CarActivateAnility(int slot, int participant)
{
    constexpr float Backward = 0.25f; // fraction of a full kick
    FootBallItem* const ball = FootBallItem::instance.Get();
    const Driver* const driver = Player(participant);
    const bool isKick = slot == int(PowerUpType::Fire) || slot == int(PowerUpType::Drop);
    if (!isKick || !ball || !driver || !(ball->owner == driver) || !driver->currentCar)
        return GameMissionController::CarActivateAnility(slot, participant);
    if (gameState != GameState::Play || _onGoalAnimation)
        return;
    const Vector3 ahead = driver->currentCar->Owner().Forward();
    if (slot == int(PowerUpType::Fire))
        ball->Kick(ahead, 1, false);
    else
        ball->Kick(-ahead, Backward, false);
}

std::string_view FootBallMissionController::NameIcon(const CarScript& car)
{
    const Driver* const driver = GetDriverByCar(&car);
    return driver && CarriesBall(*driver) ? "ball" : "";
}

Object* FootBallMissionController::Ball() const
{
    const FootBallItem* const ball = FootBallItem::instance.Get();
    return ball && !ball->IsHidden() ? &ball->Owner() : nullptr;
}

bool FootBallMissionController::CarriesBall(const Driver& driver) const
{
    return FootBallItem::instance && FootBallItem::instance->owner == &driver;
}

void FootBallMissionController::DropBall(CarScript& car)
{
    if (Driver* driver = GetDriverByCar(&car); driver && CarriesBall(*driver))
        FootBallItem::instance->Drop();
}

void FootBallMissionController::KickBall(Vector3 direction, Driver* kicker, float power)
{
    if (FootBallItem* ball = FootBallItem::instance.Get())
        ball->ExplosionKick(direction, kicker, power, /*isFromNet*/ false);
}

void FootBallMissionController::PlayerReciveDamage(Ref<CarScript> from, float, bool isFromNet)
{
    StartRoutine(TakeBall(from, isFromNet));
}

Routine FootBallMissionController::TakeBall(Ref<CarScript> from, bool isFromNet)
{
    co_yield NextFrame();
    FootBallItem* const ball = FootBallItem::instance.Get();
    Driver* const driver = from && !from->isDestroyed ? from->GetDriver() : nullptr;
    if (!ball || !driver || _onGoalAnimation || !ball->owner || ball->owner->teamIndex == driver->teamIndex ||
        (freez.IsRunning() && !isFromNet))
        co_return;
    freez.Stop();
    freez = StartRoutine(FreezChange());
    ball->PickUp(*driver, false);
}

Routine FootBallMissionController::FreezChange()
{
    co_yield Seconds(0.75f);
}

// ----------------------------------------------------------------------------------------------------------- results
Driver& FootBallMissionController::ApplyFinishGameValue(Driver& driver, float goals)
{
    driver.goals = Truncate(goals);
    return driver;
}

// By participant index, because online results arrive in any order.
void FootBallMissionController::SortResults()
{
    std::ranges::sort(resultPlayers, {}, [](const auto& result) { return result->index; });
}

bool FootBallMissionController::IsMyTemaWin() const
{
    return isInstantEndGameOnNetwork() || MyTeam().score > AnotherTeam(MyTeam().index).score;
}

int FootBallMissionController::WinnerTeam() const
{
    if (isInstantEndGameOnNetwork())
        return MyTeam().index;
    return team1.score > team2.score ? 1 : 2;
}

// Winners take the places 1 to 3, losers 4 to 6.
int FootBallMissionController::GetMyFinishPosition() const
{
    const std::vector<Ref<Driver>> team = Standing(MyTeam());
    const auto mine = std::ranges::find_if(team, [this](const auto& driver) { return driver->index == me; });
    return int(mine - team.begin()) + (IsMyTemaWin() ? 0 : FootballTeam::MAX_DRIVERS_COUNT);
}

void FootBallMissionController::ShowEndWindow()
{
    LogInfo("ShowEndWindow");
    GameMissionController::ShowEndWindow();
    _overtimeMessage.Stop();
    RoundHud::ShowOvertime(false);
    if (IsMyTemaWin())
        PluginsManager::AddAchivment(Constants::kAchWinHunt1, 1);
    RoundHud::ShowFinishBanner();
}

void FootBallMissionController::ReciveRewards()
{
    GameMissionController::ReciveRewards();
    if (MyTeam().score > AnotherTeam(MyTeam().index).score)
        ProfileStatistic::AddStatisticForKey("ID_sh2_tbWins", 1);
    if (IsMyTemaWin())
        CheckCarMission();
    ProfileStatistic::AddStatisticForKey("ID_sh2_tbGoals", MyResult().goals);
}

// All members of a team get the same reward, apart from bonuses.
int FootBallMissionController::GetRewardGold() const
{
    return GoldOfPlace(IsMyTemaWin() ? 0 : 5);
}

int FootBallMissionController::GetRewardXP() const
{
    return XPOfPlace(IsMyTemaWin() ? 0 : 5);
}

int FootBallMissionController::GetRewardGoldBonus() const
{
    return GameMissionController::GetRewardGoldBonus() +
           MyResult().goals * Constants::instance().FootballGoldRewardPoints;
}

// --------------------------------------------------------------------------------------------------------------- texts
std::string FootBallMissionController::GetModeName() const
{
    return Texts::Get(IsHockey() ? "ID_mode_Hockey" : "ID_mode_Football", "MainMenu");
}

std::string FootBallMissionController::GetModeDescription() const
{
    return Texts::Get("ID_sh2_preloader_text_17", "list2");
}

int FootBallMissionController::StarColumn() const
{
    return int(StarSystemTasks::GameType::Trashball);
}

std::string FootBallMissionController::CustomReplayHeader() const
{
    return Join("Trashball match ", team1.score, ":", team2.score);
}

std::map<std::string, std::string> FootBallMissionController::GetReplayMetadata() const
{
    auto metadata = GameMissionController::GetReplayMetadata();
    metadata["goals"] = Join(Me()->goals);
    return metadata;
}

DESCRIBE(FootBallMissionController, GameMissionController, matesPace);
