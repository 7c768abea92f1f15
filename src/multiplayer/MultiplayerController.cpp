#include "multiplayer/MultiplayerController.h"

#include "combat/ObjectCacheItem.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/World.h"
#include "framework/network/NetworkTasks.h"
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
#include "multiplayer/SharedObjectsController.h"
#include "protocol/GameConfig.h"
#include "vehicle/CarScript.h"

using namespace Dromvex;
using namespace Vek::Client;
using Network::Event;
using Limits = Gameplay::GameConfig::Round;

// Lives on from round to round, and hears of the network only while one is played.
struct MultiplayerController::Connection : Referable
{
    Vek::EventObserver<NetworkEventReceived> onEvent;
    Vek::EventObserver<NetworkEngineEvent> onStatus;
    std::shared_ptr<WaitForNetworkEventTask> startWait;
    Vek::TimingUpdate watch;
    Vek::TimingFixedUpdate startWatch;
};

MultiplayerController::MultiplayerController() : _sharedObjects(std::make_unique<SharedObjectsController>()) {}
MultiplayerController::~MultiplayerController() = default;

MultiplayerController& MultiplayerController::Instance()
{
    static MultiplayerController* const instance = new MultiplayerController; // outlives whatever still asks at the end
    return *instance;
}

double MultiplayerController::SharedTime()
{
    return Instance()._clockOffset + Clock::Now() * 1000;
}

int MultiplayerController::myNetID() const
{
    const Client::AuthManager& auth = Client::AuthManager::Instance();
    return auth.AuthValid() ? auth.UserId : -1;
}

bool MultiplayerController::HeroSlave() const
{
    return _sharedObjects->HeroSlave();
}

// -------------------------------------------------------------------------------------------------------- its course
void MultiplayerController::BeginRound()
{
    Reset();
    OnlineRound::Begin(*this);
    _lastServerRecievedTime = Vek::TimeInfo::RealSeconds();
    _clockOffset = double(Vek::TimeInfo::GlobalTimestamp()) - Clock::Now() * 1000;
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
    if (_connection && _connection->startWait && _connection->startWait->CurrentState() == Vek::Task::State::Active)
        _connection->startWait->Destroy();
    _connection.reset();
    _players.clear();
    _staticNetItems.clear();
    _unknown.clear();
    _sharedObjects->Reset();
    _startRoundTimestamp = 0;
    _hasStarted = _internetProblem = false;
}

void MultiplayerController::AfterLevelLoad()
{
    GameMissionController* const round = GameMissionController::Instance();
    if (!round || !_connection) // the server went away while the level loaded
        return;
    InitPlayers(*round);
    _connection->startWait = std::make_shared<WaitForNetworkEventTask>(
        Event::StartRound,
        WaitForNetworkEventTask::EventHandler{this, [this](INetworkEvent& event) {
                                                  OnStartRoundEvent(
                                                      static_cast<const Network::StartRoundEvent&>(event));
                                              }});
    _connection->startWait->Timeout = float(Limits::WaitForPlayersTimeout) / 1000;
    _connection->startWait->AddOnFail({this, [this](WaitForNetworkEventTask&) { CloseConnectionAndDestroy(); }});
    _connection->startWait->Launch();

    constexpr int attempts = 3;
    constexpr float between = 3; // seconds
    const auto ready = std::make_shared<TryUntilCompleteTask<SendRequestTask>>(
        [] { return std::make_shared<SendRequestTask>(std::make_shared<Network::ReadyForRoundRequest>()); }, attempts,
        between);
    ready->AddOnFail({this, [this](TryUntilCompleteTask<SendRequestTask>&) { CloseConnectionAndDestroy(); }});
    ready->Launch();
}

void MultiplayerController::InitPlayers(GameMissionController& round)
{
    using NetState = MultiplayerAgentCar::NetState;
    round.CompileLevel();
    round.StartGame();
    for (const auto& driver : round.players)
    {
        MultiplayerCarUDPInter& agent = driver->currentCar->Owner().Add<MultiplayerCarUDPInter>();
        agent.InitNetwork(driver->netPlayerID(), driver->IsHero() ? NetState::Master : NetState::Slave);
        NetPlayer& player = *_players.emplace_back(std::make_unique<NetPlayer>());
        player.networkID = driver->netPlayerID();
        player.mpCar = agent;
        player.isLoaded = driver->IsHero();
        driver->netPlayer = player;
        LogInfo("Register Car\t", driver->IsHero() ? "Master\t" : "Slave\t", player.networkID);
    }
    RoundHud::ShowWaitPlayers(true);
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
    std::vector<int> lost;
    for (const auto& player : _players)
        if (!player->isLoaded)
            lost.push_back(player->networkID);
    for (const int id : lost)
        PlayerDisconnect(id);
    if (OnlineRound::Now() != this) // nobody else is there
        return;
    for (const int id : active)
        if (const Driver* driver = GetGameDriverByNetID(id))
            round->ReadyForHide(driver->index);
    _startRoundTimestamp = event.StartRoundTimestamp.Value();
    // Now: who is pushed over the line before the start would have a time that nothing later is behind.
    round->SetServerStartTime(_startRoundTimestamp + Limits::Countdown);
    _connection->startWatch = Vek::TimingFixedUpdate([this] { ProcessStartRound(); });
}

// Play begins when the countdown is over, on all devices at once.
void MultiplayerController::ProcessStartRound()
{
    GameMissionController* const round = GameMissionController::Instance();
    if (_hasStarted || !round || Vek::TimeInfo::GlobalTimestamp() < _startRoundTimestamp)
        return;
    _hasStarted = true;
    RoundHud::ShowWaitPlayers(false);
    RoundHud::LeaveBriefing();
    round->PreFirstTap();
    round->FirstTapConfirm();
}

void MultiplayerController::CloseConnection()
{
    if (OnlineRound::Now() != this)
        return;
    Reset();
    if (Client::ConnectionManager::Instance().IsConnectedProperly())
        Client::LobbyManager::Instance().ReturnToLobby();
    else
        Client::LobbyManager::Instance().ResetContextModels();
    OnlineRound::End();
}

void MultiplayerController::CloseConnectionAndDestroy()
{
    if (OnlineRound::Now() != this) // a round alone goes on
        return;
    if (GameMissionController* round = GameMissionController::Instance())
        round->OnDisconnectedFromServer();
    CloseConnection();
}

// ----------------------------------------------------------------------------------------------------- other players
NetPlayer* MultiplayerController::PlayerByNetID(int netId) const
{
    const auto found = std::ranges::find_if(_players, [=](const auto& player) { return player->networkID == netId; });
    return found == _players.end() ? nullptr : found->get();
}

Driver* MultiplayerController::GetGameDriverByNetID(int netId)
{
    const GameMissionController* const round = GameMissionController::Instance();
    if (!round)
        return nullptr;
    const auto found =
        std::ranges::find_if(round->players, [=](const auto& driver) { return driver->netPlayerID() == netId; });
    return found == round->players.end() ? nullptr : found->get();
}

template <class Info>
static FrameData FrameOf(const Info& info)
{
    constexpr double ahead = 1000; // ms: clocks differ a little, and a server may tell anything
    return {.Time = std::min(double(info.Timestamp.Value()), MultiplayerController::SharedTime() + ahead),
            .pos = info.Position.Value(),
            .velo = info.LinearVelocity.Value(),
            .avelo = info.AngularVelocity.Value(),
            .rot = FromEuler(info.Rotation.Value())};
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
        catch (const std::exception& error) // what others told comes right behind it
        {
            LogError("a player's word counts for nothing: ", error.what());
        }
}

void MultiplayerController::HandleCarInfo(const Network::CarInfoParam& info)
{
    NetPlayer* const player = PlayerByNetID(info.Id.Value());
    if (!player)
        return TellUnknown("car for CarInfoParam", info.Id.Value());
    if (!player->mpCar)
        return; // not there yet
    if (std::exchange(player->lastUpdateLocalTimestamp, Vek::TimeInfo::LocalTimestamp()) != 0)
        SetNetworkProblemForPlayer(*player, false, 0);
    FrameData frame = FrameOf(info);
    frame.TargetAcceleration = info.Acceleration();
    frame.TargetSteeringAngle = info.TargetSteeringAngle.Value();
    static_cast<MultiplayerCarUDPInter&>(*player->mpCar).SetNetworkSyncData(frame);
}

void MultiplayerController::HandleObjectInfo(const Network::ObjectInfoParam& info)
{
    const auto item = _staticNetItems.find(info.Id.Value());
    if (item == _staticNetItems.end())
        return TellUnknown("object for ObjectInfoParam", info.Id.Value());
    if (item->second)
        item->second->SetNetworkSyncData(FrameOf(info));
}

// Once for each, as states come many times a second. While the level loads, nobody is there yet.
void MultiplayerController::TellUnknown(std::string_view what, int id)
{
    if (!_players.empty() && _unknown.emplace(what, id).second)
        LogError("cannot find ", what, " id= ", id);
}

// Who leaves drops what he carries before his car goes.
void MultiplayerController::PlayerDisconnect(int netId)
{
    LogInfo("*****\tPlayer Disconnect ", netId);
    GameMissionController* const round = GameMissionController::Instance();
    Driver* const driver = GetGameDriverByNetID(netId);
    if (!round || !driver)
        return;
    const Ref<CarScript> car = driver->currentCar;
    std::erase_if(_players, [=](const auto& player) { return player->networkID == netId; });
    _unknown.emplace("car for CarInfoParam", netId); // his last words may still be on their way
    driver->SetMultiplayerID(netId);                 // without his record he is still known by it
    round->PlayerWasDisconnected(driver->index);
    if (!car)
        return;
    round->DropBall(*car);
    for (ObjectCacheItem* lent : car->Owner().GetAllBelow<ObjectCacheItem>(/*inactiveToo*/ true))
        lent->OCHide(); // effects that hang on it go back into the pool
    RoundHud::TakeOffMap(*car);
    if (car->myTitle)
        car->myTitle->Destroy();
    car->Owner().Destroy();
}

// ---------------------------------------------------------------------------------------------------------- bad lines
void MultiplayerController::WatchNetwork()
{
    _clockOffset = double(Vek::TimeInfo::GlobalTimestamp()) - Clock::Now() * 1000;
    if (GameMissionController* round = GameMissionController::Instance())
        round->gameTime.Report();
    _internetProblemDelta = int((Vek::TimeInfo::RealSeconds() - _lastServerRecievedTime) * 1000);
    const bool problem = _internetProblemDelta > Limits::NetworkProblemsTimeout;
    if (std::exchange(_internetProblem, problem) != problem)
    {
        RoundHud::ShowConnectionProblem(problem);
        HoldBall(problem);
        if (const NetPlayer* self = PlayerByNetID(myNetID()))
            SetNetworkProblemForPlayer(*self, problem, _internetProblemDelta);
    }
    const std::int64_t now = Vek::TimeInfo::LocalTimestamp();
    for (const auto& player : _players)
        if (const std::int64_t last = player->lastUpdateLocalTimestamp;
            last && player->networkID != myNetID() && now - last > Limits::NetworkProblemsTimeout)
            SetNetworkProblemForPlayer(*player, true, now - last);
}

// Nobody moves the ball here while the others can't see it.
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
    const GameMissionController* const round = GameMissionController::Instance();
    if (!round || round->gameState <= GameMissionController::GameState::Briffing || !player.mpCar)
        return;
    if (NetProblemIndicator* indicator = player.mpCar->Owner().Get<NetProblemIndicator>())
        indicator->SetEffect(hasProblems);
}

void MultiplayerController::AddNetProblemIndicator(CarScript& car)
{
    car.netProblemIndicator = car.Owner().Add<NetProblemIndicator>();
}

// ------------------------------------------------------------------------------------------------------- loose things
void MultiplayerController::SetNetworkSyncIndex(Object& thing, int index)
{
    thing.Add<MultiplayerNonCarInter>().SetNetworkSyncIndex(index);
}

void MultiplayerController::RegisterStaticNetItem(MultiplayerNonCarInter& item, int key)
{
    if (OnlineRound::Now() != this)
        return;
    if (!_staticNetItems.try_emplace(key, item).second)
        return LogError("Item With Key ", key, " already registered\t", item.Owner().Name());
    LogInfo("Register static net item ", item.Owner().Name(), '\t', key);
}
