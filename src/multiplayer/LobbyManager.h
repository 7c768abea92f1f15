#pragma once
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkTasks.h"
#include "protocol/MatchMakerModel.h"
#include "protocol/Messages.h"

namespace Dromvex::Client
{
// Launched when the state of the matchmaking group has changed.
class MatchMakerEvent : public Vek::Event
{
public:
    enum class EventType
    {
        StateUpdated
    };
    EventType Type = EventType::StateUpdated;
};

// The matchmaking group that the player is in.
class MatchMakerManager : public Vek::BaseManager<MatchMakerManager>
{
public:
    MatchMakerManager();
    const std::optional<MatchMakerModel>& Model() const { return _model; } // latest state from the server
    bool ActiveMatchMaker() const { return _model && _model->TotalPlayersCount() > 0; }
    // True from the last second of the countdown until the room is joined, for at most three seconds.
    bool AboutToBegin() const;
    void ResetModel();

private:
    void OnNetworkEvent(Vek::Client::NetworkEventReceived& received);
    std::optional<MatchMakerModel> _model;
    double _timeOfBattleStart = 0; // seconds of real time
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onNetworkEvent;
};

// Sends a request, and completes when the server accepts it. T is the derived class.
template <class T>
class LobbyTask : public Vek::SubscribableTask<T>
{
public:
    void Activate() override
    {
        Vek::SubscribableTask<T>::Activate();
        _send = std::make_shared<Vek::Client::SendRequestTask>(
            Request(),
            Vek::Client::SendRequestTask::ResponseHandler{this, [this](Vek::Client::INetworkResponse& response)
                                                          {
                                                              OnResponse();
                                                              if (response.HasError())
                                                                  this->Fail(response.ErrorCode());
                                                              else
                                                                  this->Complete();
                                                          }});
        _send->AddOnFail({this, [this](Vek::Client::SendRequestTask& send) { this->Fail(send.FailReason()); }});
        _send->Launch();
    }
    void Destroy() override
    {
        if (const auto send = std::exchange(_send, nullptr); send && send->CurrentState() == Vek::Task::State::Active)
            send->Destroy();
        Vek::SubscribableTask<T>::Destroy();
    }

protected:
    virtual std::shared_ptr<Vek::Client::INetworkRequest> Request() const = 0;
    virtual void OnResponse() {}

private:
    std::shared_ptr<Vek::Client::SendRequestTask> _send;
};

class JoinMatchMakerTask : public LobbyTask<JoinMatchMakerTask>
{
public:
    JoinMatchMakerTask(Gameplay::RoomType roomType, int playerLevel, Network::ByteArray vehicleConfig)
        : _roomType(roomType), _playerLevel(playerLevel), _vehicleConfig(std::move(vehicleConfig))
    {
    }

private:
    std::shared_ptr<Vek::Client::INetworkRequest> Request() const override;
    Gameplay::RoomType _roomType;
    int _playerLevel;
    Network::ByteArray _vehicleConfig;
};

class VoteMapTask : public LobbyTask<VoteMapTask>
{
public:
    using VoteType = Network::VoteMapRequest::VoteType;
    VoteMapTask(VoteType type, int value) : _type(type), _value(value) {} // value: map id or index of the duration

private:
    std::shared_ptr<Vek::Client::INetworkRequest> Request() const override;
    void OnResponse() override { Vek::Log::Info("OnResponse"); }
    VoteType _type;
    int _value;
};

class ChangeTeamTask : public LobbyTask<ChangeTeamTask>
{
public:
    explicit ChangeTeamTask(int desiredTeam) : _desiredTeam(desiredTeam) {}

private:
    std::shared_ptr<Vek::Client::INetworkRequest> Request() const override;
    void OnResponse() override { Vek::Log::Info("OnResponse"); }
    int _desiredTeam;
};

class ReturnToLobbyTask : public LobbyTask<ReturnToLobbyTask>
{
    void OnComplete() override;
    std::shared_ptr<Vek::Client::INetworkRequest> Request() const override;
};

class LobbyManager : public Vek::BaseManager<LobbyManager>
{
public:
    LobbyManager();
    void ResetContextModels();
    void ReturnToLobby(); // leaves the group or the room
    // True after ReturnToLobby(), until the server responds. Ignore its messages about groups and rooms until then:
    // they are outdated.
    bool IsLeaving() const { return _leave && _leave->CurrentState() == Vek::Task::State::Active; }

private:
    void OnNetworkStatus(Vek::Client::NetworkEngineEvent& event);
    std::shared_ptr<ReturnToLobbyTask> _leave;
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _onStatus;
};
}
