#include "multiplayer/MultiplayerController.h"

#include "combat/ObjectCacheItem.h"
#include "combat/PowerUpsManager.h"
#include "engine/app/Application.h"
#include "engine/core/World.h"
#include "framework/EngineLoop.h"
#include "framework/network/NetworkTasks.h"
#include "framework/timing/YieldInstructions.h"
#include "modes/FootBallItem.h"
#include "modes/GameMissionController.h"
#include "modes/InvulBall.h"
#include "modes/RoundHud.h"
#include "multiplayer/AuthManager.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/MultiplayerCarUDPInter.h"
#include "multiplayer/MultiplayerNonCarInter.h"
#include "multiplayer/NetProblemIndicator.h"
#include "multiplayer/RoomManager.h"
#include "protocol/GameConfig.h"
#include "round/SendTasks.h"
#include "round/SharedObjectsController.h"
#include "vehicle/CarScript.h"

using namespace Dromvex;
using namespace Vek::Client;
using Network::Event;
using Limits = Gameplay::GameConfig::Round;

// The network subscriptions of one round. The controller itself exists until the end of the program.
struct MultiplayerController::Connection : Referable
{
    Vek::EventObserver<NetworkEventReceived> onEvent;
    Vek::EventObserver<NetworkEngineEvent> onStatus;
    std::shared_ptr<WaitForNetworkEventTask> startWait;
    Vek::TimingUpdate watch;
    Vek::TimingCoroutine ready, start;
    ~Connection() override { ready.Complete(), start.Complete(); }
};

MultiplayerController::MultiplayerController() : _sharedObjects(SharedObjectsController::Instance()) {}
MultiplayerController::~MultiplayerController() = default;

MultiplayerController& MultiplayerController::Instance()
{
    static MultiplayerController* const instance = new MultiplayerController;
    return *instance;
}

int MultiplayerController::myNetID() const
{
    const Client::AuthManager& auth = Client::AuthManager::Instance();
    return auth.AuthValid() ? auth.UserId : -1;
}

Driver* MultiplayerController::me()
{
    const GameMissionController* const round = GameMissionController::Instance();
    return round ? round->Me() : nullptr;
}

bool MultiplayerController::HeroSlave() const
{
    return _sharedObjects.HeroSlave();
}

// ----------------------------------------------------------------------------------------------- course of the round
void MultiplayerController::BeginRound()
{
    Clear();
    OnlineRound::Begin(*this);
    Application::keepsPace = true;
    _lastServerRecievedTime = Vek::TimeInfo::RealSeconds();
    _connection = std::make_unique<Connection>();
    _connection->onEvent.Subscribe(
        {this, [this](NetworkEventReceived& received)
         {
             const Network::INetworkEvent& event = *received.NetworkEvent;
             _lastServerRecievedTime = Vek::TimeInfo::RealSeconds();
             if (event.OperationCode() == Event::PlayerLeftRoom)
                 PlayerDisconnect(static_cast<const Network::PlayerLeftRoomEvent&>(event).PlayerId.Value());
             if (event.OperationCode() == Event::WorldUpdate)
                 HandleWorldUpdateEvent(static_cast<const Network::WorldUpdateEvent&>(event));
             if (event.OperationCode() == Event::RoundTime)
                 HandleRoundTime(static_cast<const Network::RoundTimerGetEvent&>(event));
         }});
    _connection->onStatus.Subscribe({this, [this](NetworkEngineEvent& event)
                                     {
                                         if (event.Status == NetworkEngine::Status::Disconnected)
                                             CloseConnectionAndDestroy();
                                     }});
    _connection->watch = Vek::TimingUpdate([this] { WatchNetwork(); });
}

void MultiplayerController::Reset()
{
    LogInfo("MultiplayerContoller Reset");
    if (_connection)
    {
        _connection->ready.Complete(), _connection->start.Complete();
        if (const auto wait = std::exchange(_connection->startWait, nullptr);
            wait && wait->CurrentState() == Vek::Task::State::Active)
            wait->Destroy();
    }
    players.clear();
    carIdsThatsUpdated.clear();
    staticNetItems.clear();
    _unknown.clear();
    _sharedObjects.Reset();
    _startRoundTimestamp = 0;
    _internetProblem = false;
}

void MultiplayerController::Clear()
{
    Reset();
    _connection.reset();
}

void MultiplayerController::AfterLevelLoad()
{
    if (_connection)
        _connection->ready = Vek::TimingManager::Instance().StartCoroutine(ConnectionRoutine());
}

Vek::Enumerator MultiplayerController::ConnectionRoutine()
{
    InitPlayers();
    _connection->startWait = std::make_shared<WaitForNetworkEventTask>(
        Event::StartRound,
        WaitForNetworkEventTask::EventHandler{
            this,
            [this](INetworkEvent& event) { OnStartRoundEvent(static_cast<const Network::StartRoundEvent&>(event)); }});
    _connection->startWait->Timeout = float(Limits::WaitForPlayersTimeout) / 1000;
    _connection->startWait->AddOnFail({this, [this](WaitForNetworkEventTask&) { CloseConnectionAndDestroy(); }});
    _connection->startWait->Launch();

    constexpr int attempts = 3;
    constexpr float between = 3; // seconds
    using Client::SendReadyForRoundTask;
    Vek::YieldWaitForTask ready(std::make_shared<TryUntilCompleteTask<SendReadyForRoundTask>>(
        [] { return std::make_shared<SendReadyForRoundTask>(); }, attempts, between));
    co_yield ready;
    if (ready.IsTaskFailed())
        CloseConnectionAndDestroy();
}

void MultiplayerController::InitPlayers()
{
    using NetState = MultiplayerAgentCar::NetState;
    GameMissionController& round = *GameMissionController::Instance();
    round.CompileLevel();
    round.StartGame();
    for (const auto& driver : round.players)
    {
        const NetState state = driver->IsHero() ? NetState::Master : NetState::Slave;
        const int id = driver->netPlayerID();
        driver->currentCar->Owner().Add<MultiplayerCarUDPInter>().InitNetwork(id, state);
        RegisterCar(*driver->currentCar, state, id);
        driver->netPlayer = *players.back();
        players.back()->isLoaded = driver->IsHero();
    }
    RoundHud::ShowWaitPlayers(true);
}

void MultiplayerController::RegisterCar(CarScript& car, MultiplayerAgentCar::NetState netState, int netID)
{
    LogInfo("Register Car\t", netState == MultiplayerAgentCar::NetState::Master ? "Master\t" : "Slave\t", netID);
    NetPlayer& player = *players.emplace_back(std::make_unique<NetPlayer>());
    player.networkID = netID;
    player.car = car;
    player.mpCar = car.Owner().Get<MultiplayerAgentCar>();
}

void MultiplayerController::OnStartRoundEvent(const Network::StartRoundEvent& event)
{
    GameMissionController* const round = GameMissionController::Instance();
    if (!round)
        return;
    const std::vector<int> active = event.ActivePlayerIds();
    for (const int id : active)
        if (NetPlayer* player = PlayerByNetID(id))
            player->isLoaded = true;
    StartRound(event.StartRoundTimestamp.Value());
    if (!OnLoadDisconnectedPlayersCheck())
        return;
    for (const int id : active)
        if (const Driver* driver = GetGameDriverByNetID(id))
            round->ReadyForHide(driver->index);
    _startRoundTimestamp = event.StartRoundTimestamp.Value();
}

bool MultiplayerController::OnLoadDisconnectedPlayersCheck()
{
    std::vector<int> lost;
    for (const auto& player : players)
        if (!player->isLoaded)
            lost.push_back(player->networkID);
    for (const int id : lost)
        PlayerDisconnect(id);
    if (players.size() <= 1)
        CloseConnectionAndDestroy();
    return OnlineRound::Now() == this;
}

void MultiplayerController::StartRound(std::int64_t timestamp)
{
    // Set before the countdown: otherwise, a car that is pushed over the line too early would get a time greater than
    // all later ones.
    GameMissionController::Instance()->SetServerStartTime(timestamp + Limits::Countdown);
    _connection->start = Vek::TimingManager::Instance().StartCoroutine(ProcessStartRound(timestamp));
}

// Starts the countdown on all clients at the same time.
Vek::Enumerator MultiplayerController::ProcessStartRound(std::int64_t eventTime)
{
    do
        co_yield Vek::YieldWaitForFixedUpdate();
    while (Vek::TimeInfo::GlobalTimestamp() < eventTime);
    GameMissionController* const round = GameMissionController::Instance();
    if (!round)
        co_return;
    RoundHud::ShowWaitPlayers(false);
    RoundHud::LeaveBriefing();
    round->PreFirstTap(); // in case the player hasn't ended the briefing
    round->FirstTapConfirm();
}

void MultiplayerController::CloseConnection()
{
    if (OnlineRound::Now() != this)
        return;
    if (Client::ConnectionManager::Instance().IsConnectedProperly())
        Client::LobbyManager::Instance().ReturnToLobby();
    else
        Client::LobbyManager::Instance().ResetContextModels();
    Clear();
    OnlineRound::End();
    Application::keepsPace = false;
}

void MultiplayerController::CloseConnectionAndDestroy()
{
    if (OnlineRound::Now() != this) // single-player rounds continue
        return;
    if (GameMissionController* round = GameMissionController::Instance())
        round->OnDisconnectedFromServer();
    CloseConnection();
}

// ----------------------------------------------------------------------------------------------------- other players
NetPlayer* MultiplayerController::PlayerByNetID(int netId) const
{
    const auto found = std::ranges::find_if(players, [=](const auto& player) { return player->networkID == netId; });
    return found == players.end() ? nullptr : found->get();
}

NetPlayer* MultiplayerController::PlayerByCar(const CarScript& car) const
{
    const auto found = std::ranges::find_if(players, [&](const auto& player) { return player->car == &car; });
    return found == players.end() ? nullptr : found->get();
}

int MultiplayerController::PlayerNetIDByCar(const CarScript& car) const
{
    const NetPlayer* const player = PlayerByCar(car);
    return player ? player->networkID : -1;
}

Driver* MultiplayerController::GetGameDriverByNetID(int netId)
{
    for (const auto& driver : RoundView::Now().Drivers())
        if (driver->netPlayerID() == netId)
            return driver.get();
    return nullptr;
}

template <class Info>
static FrameData FrameOf(const Info& info)
{
    constexpr double ahead = 1000; // ms; a state from further in the future would block those after it
    return {.Time = std::min(double(info.Timestamp.Value()), Vek::SharedTime() + ahead),
            .pos = info.Position.Value(),
            .velo = info.LinearVelocity.Value(),
            .avelo = info.AngularVelocity.Value(),
            .rot = FromEuler(info.Rotation.Value())};
}

void MultiplayerController::HandleRoundTime(const Network::RoundTimerGetEvent& clock)
{
    GameMissionController* const round = GameMissionController::Instance();
    if (round && clock.Time.IsValid())
        round->gameTime.OnMasterRecievedTime(clock.Time.Value(), clock.Timestamp.Value());
}

void MultiplayerController::HandleWorldUpdateEvent(const Network::WorldUpdateEvent& event)
{
    for (const auto& car : event.CarsInfoParam.Params())
        HandleCarInfo(car);
    for (const auto& object : event.ObjectsInfoParam.Params())
        HandleObjectInfo(object);
    for (const auto& action : event.ActionsInfoParam.Params())
        try
        {
            HandleActionInfo(action);
        }
        catch (const std::exception& error) // continue with the actions of other players
        {
            LogError("ignoring an invalid action of a player: ", error.what());
        }
}

void MultiplayerController::HandleCarInfo(const Network::CarInfoParam& info)
{
    if (players.empty()) // the cars haven't spawned yet
        return;
    const int id = info.Id.Value();
    if (std::ranges::find(carIdsThatsUpdated, id) == carIdsThatsUpdated.end())
        carIdsThatsUpdated.push_back(id);
    NetPlayer* const player = PlayerByNetID(id);
    if (!player)
        return LogUnknown("car for CarInfoParam", id);
    SetNetworkProblemForPlayer(*player, false, 0);
    player->lastUpdateLocalTimestamp = Vek::TimeInfo::LocalTimestamp();
    if (!player->mpCar)
        return;
    FrameData frame = FrameOf(info);
    frame.TargetAcceleration = info.Acceleration();
    frame.TargetSteeringAngle = info.TargetSteeringAngle.Value();
    static_cast<MultiplayerCarUDPInter&>(*player->mpCar).SetNetworkSyncData(frame);
}

void MultiplayerController::HandleObjectInfo(const Network::ObjectInfoParam& info)
{
    const auto item = staticNetItems.find(info.Id.Value());
    if (item == staticNetItems.end())
        return LogUnknown("object for ObjectInfoParam", info.Id.Value());
    if (item->second)
        item->second->SetNetworkSyncData(FrameOf(info));
}

// Logs each id once, because states arrive many times per second. Until the cars have spawned, every id is unknown.
void MultiplayerController::LogUnknown(std::string_view what, int id)
{
    if (!players.empty() && _unknown.emplace(what, id).second)
        LogError("cannot find ", what, " id= ", id);
}

// The player drops the ball before their car is removed. The treasure notices by itself that its car is gone.
void MultiplayerController::PlayerDisconnect(int netId)
{
    LogInfo("*****\tPlayer Disconnect ", netId);
    GameMissionController* const round = GameMissionController::Instance();
    Driver* const driver = GetGameDriverByNetID(netId);
    if (!round || !driver)
        return;
    const Ref<CarScript> car = driver->currentCar;
    std::erase_if(players, [=](const auto& player) { return player->networkID == netId; });
    _unknown.emplace("car for CarInfoParam", netId); // don't log states that are still on their way
    driver->SetMultiplayerID(netId);                 // the NetPlayer with the id was deleted above
    round->PlayerWasDisconnected(driver->index);
    if (!car)
        return;
    round->DropBall(*car);
    for (ObjectCacheItem* lent : car->Owner().GetAllBelow<ObjectCacheItem>(/*inactiveToo*/ true))
        lent->OCHide(); // returns attached effects to the pool
    RoundHud::TakeOffMap(*car);
    if (car->myTitle)
        car->myTitle->Destroy();
    car->Owner().Destroy();
}

// ------------------------------------------------------------------------------------------------ connection problems
void MultiplayerController::WatchNetwork()
{
    _internetProblemDelta = int((Vek::TimeInfo::RealSeconds() - _lastServerRecievedTime) * 1000);
    const bool problem = _internetProblemDelta > Limits::NetworkProblemsTimeout;
    if (std::exchange(_internetProblem, problem) != problem)
    {
        RoundHud::ShowConnectionProblem(problem);
        if (const NetPlayer* self = PlayerByNetID(myNetID()))
            SetNetworkProblemForPlayer(*self, problem, _internetProblemDelta);
        HoldBall(problem);
    }
    const std::int64_t now = Vek::TimeInfo::LocalTimestamp();
    for (const auto& player : players)
        if (const std::int64_t last = player->lastUpdateLocalTimestamp;
            last && player->networkID != myNetID() && now - last > Limits::NetworkProblemsTimeout)
            SetNetworkProblemForPlayer(*player, true, now - last);
}

// While the connection is down, the ball blinks and cars drive through it, because the other players wouldn't see it
// being pushed. It isn't frozen: a ball that is already moving rolls on.
void MultiplayerController::HoldBall(bool isHeld)
{
    InvulBall* const hold = FootBallItem::instance ? FootBallItem::instance->Invul.Get() : nullptr;
    if (hold && isHeld)
        hold->StartInvul(1, InvulBall::Effect::Blink);
    else if (hold)
        hold->handling = false;
}

void MultiplayerController::SetNetworkProblemForPlayer(const NetPlayer& player, bool hasProblems, std::int64_t delta)
{
    Client::RoomManager::Instance().Players.OnPlayerNetworkProblem(player.networkID, hasProblems, delta);
    if (!RoundView::Now().HasBegun() || !player.mpCar)
        return;
    if (NetProblemIndicator* indicator = player.mpCar->Owner().Get<NetProblemIndicator>())
        indicator->SetEffect(hasProblems);
}

void MultiplayerController::AddNetProblemIndicator(CarScript& car)
{
    car.netProblemIndicator = car.Owner().Add<NetProblemIndicator>();
}

// -------------------------------------------------------------------------------------------------- explosive barrels
void MultiplayerController::SetNetworkSyncIndex(Object& thing, int index)
{
    thing.Add<MultiplayerNonCarInter>().SetNetworkSyncIndex(index);
}

void MultiplayerController::RegisterStaticNetItem(MultiplayerNonCarInter& item, int key)
{
    if (OnlineRound::Now() != this)
        return;
    if (!staticNetItems.try_emplace(key, item).second)
        return LogError("Item With Key ", key, " already registered\t", item.Owner().Name());
    LogInfo("Register static net item ", item.Owner().Name(), '\t', key);
}
