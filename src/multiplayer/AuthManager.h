#pragma once
#include "framework/network/NetworkTasks.h"

namespace Dromvex::Client
{
enum class AuthState
{
    Undefined,
    Invalid,
    InProcess,
    FullyValid
};

class AuthEvent : public Vek::Event // launched when the state changes
{
public:
    Client::AuthState AuthState;
    explicit AuthEvent(Client::AuthState state) : AuthState(state) {}
};

// The player's login state and id on the game server.
class AuthManager : public Vek::BaseManager<AuthManager>
{
public:
    AuthManager();
    int UserId = 0; // assigned by the server; only meaningful while AuthValid()
    std::string PlayerName() const;
    Client::AuthState AuthState() const { return _authState; }
    bool AuthValid() const { return _authState == Client::AuthState::FullyValid; }
    void OnAuthStarted();
    void OnAuthCompleted(int userId);
    void OnAuthFailed();

private:
    void SetAuthState(Client::AuthState state);
    void OnNetworkStatus(Vek::Client::NetworkEngineEvent& event);
    Client::AuthState _authState = Client::AuthState::Invalid;
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _onStatus;
};

// One login attempt, with the id that DeviceId::For returns for this game server.
class AuthTask : public Vek::SubscribableTask<AuthTask>
{
public:
    void Activate() override;
    void OnFail() override;
    void Destroy() override;

private:
    std::shared_ptr<Vek::Client::WaitForNetworkEventTask> _wait;
    std::shared_ptr<Vek::Client::SendRequestTask> _request;
};
}
