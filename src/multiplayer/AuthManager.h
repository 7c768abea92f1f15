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

class AuthEvent : public Vek::Event // launched at each change
{
public:
    Client::AuthState AuthState;
    explicit AuthEvent(Client::AuthState state) : AuthState(state) {}
};

// Who this player is on the game server.
class AuthManager : public Vek::BaseManager<AuthManager>
{
public:
    AuthManager();
    int UserId = 0;                 // the server's; -1 while it isn't known
    std::string PlayerName() const; // of the profile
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

// One attempt to log in, by what this server knows the device by.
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
