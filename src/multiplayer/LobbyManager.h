#pragma once
#include "framework/core/TimeInfo.h"
#include "framework/network/NetworkTasks.h"
#include "protocol/MatchMakerModel.h"
#include "protocol/Messages.h"

namespace Dromvex::Client
{
// The groups in which players gather for a round, and the requests that lead into them.
class MatchMakerEvent : public Vek::Event
{
public:
    enum class EventType
    {
        StateUpdated
    };
    EventType Type = EventType::StateUpdated;
};

class MatchMakerManager : public Vek::BaseManager<MatchMakerManager>
{
public:
    MatchMakerManager();
    const std::optional<MatchMakerModel>& Model() const { return _model; } // as the server told it last
    bool ActiveMatchMaker() const { return _model && _model->TotalPlayersCount() > 0; }
    bool AboutToBegin() const; // the round is on its way, and the group is gone already
    void ResetModel();

private:
    void OnNetworkEvent(Vek::Client::NetworkEventReceived& received);
    std::optional<MatchMakerModel> _model;
    double _timeOfBattleStart = 0; // s of real time
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onNetworkEvent;
};

// Sends a request; done when the server agrees. T is the task's own class.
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
    VoteMapTask(VoteType type, int value) : _type(type), _value(value) {} // a map's id, or the number of a length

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
    void ReturnToLobby(); // out of a group or a room
    // The server hasn't answered yet: what it tells of groups and rooms is of before.
    bool IsLeaving() const { return _leave && _leave->CurrentState() == Vek::Task::State::Active; }

private:
    void OnNetworkStatus(Vek::Client::NetworkEngineEvent& event);
    std::shared_ptr<ReturnToLobbyTask> _leave; // the last one
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _onStatus;
};
}
