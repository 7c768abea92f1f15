#include "multiplayer/AuthManager.h"

#include "engine/core/Log.h"
#include "framework/storage/DeviceId.h"
#include "profile/PlayerScript.h"
#include "protocol/Messages.h"

namespace Dromvex::Client
{
using namespace Vek::Client;
using State = AuthState;

AuthManager::AuthManager()
{
    _onStatus.Subscribe({this, &AuthManager::OnNetworkStatus});
}

std::string AuthManager::PlayerName() const
{
    return PlayerScript::playerScript().data.name;
}

void AuthManager::SetAuthState(State state)
{
    if (std::exchange(_authState, state) != state)
        AuthEvent(state).Launch();
}

void AuthManager::OnAuthStarted()
{
    SetAuthState(State::InProcess);
    UserId = -1;
}

void AuthManager::OnAuthCompleted(int userId)
{
    Vek::Log::Test(Join("Player authorized with id = ", userId));
    SetAuthState(State::FullyValid);
    UserId = userId;
}

void AuthManager::OnAuthFailed()
{
    SetAuthState(State::Invalid);
    UserId = -1;
}

void AuthManager::OnNetworkStatus(NetworkEngineEvent& event)
{
    if (event.Status == NetworkEngine::Status::Disconnected)
        SetAuthState(State::Invalid);
}

void AuthTask::Activate()
{
    SubscribableTask::Activate();
    AuthManager::Instance().OnAuthStarted();
    const auto request = std::make_shared<Network::AuthRequest>();
    request->PlatformType.SetValue(Network::Platform::Type);
    request->PlatformUid.SetValue(Vek::DeviceId::For(Vek::Client::NetworkEngine::Instance().ServerAddress()));
    request->BillingType.SetValue(Network::BillingType::NoBilling);
    request->SocialNetworkType.SetValue(Network::SocialNetworkType::Undefined);
    request->IsBot.SetValue(false);

    constexpr float patience = 25; // seconds
    _wait = std::make_shared<WaitForNetworkEventTask>(
        Network::Event::Auth,
        WaitForNetworkEventTask::EventHandler{this, [this](INetworkEvent& event)
                                              {
                                                  if (event.HasError())
                                                      return Fail(event.ErrorCode());
                                                  const auto& auth = static_cast<Network::AuthEvent&>(event);
                                                  AuthManager::Instance().OnAuthCompleted(auth.UserId.Value());
                                                  Complete();
                                              }});
    _wait->Timeout = patience;
    _wait->AddOnFail({this, [this](WaitForNetworkEventTask& wait) { Fail(wait.FailReason()); }});
    _wait->Launch();
    _request = std::make_shared<SendRequestTask>(
        request, SendRequestTask::ResponseHandler{this, [this](INetworkResponse& response)
                                                  {
                                                      if (response.HasError())
                                                          Fail(response.ErrorCode());
                                                  }});
    _request->AddOnFail({this, [this](SendRequestTask& request) { Fail(request.FailReason()); }});
    _request->Launch();
}

void AuthTask::OnFail()
{
    AuthManager::Instance().OnAuthFailed();
    SubscribableTask::OnFail();
}

// Cancels what is still pending, because the attempt is over.
void AuthTask::Destroy()
{
    if (const auto wait = std::exchange(_wait, nullptr); wait && wait->CurrentState() == State::Active)
        wait->Destroy();
    if (const auto request = std::exchange(_request, nullptr); request && request->CurrentState() == State::Active)
        request->Destroy();
    SubscribableTask::Destroy();
}
}
