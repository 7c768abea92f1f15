#include "framework/network/NetworkTasks.h"

#include "engine/core/Log.h"
#include "framework/core/Log.h"
#include "framework/timing/YieldInstructions.h"

#include <limits>

namespace Vek::Client
{
// ---------------------------------------------------------------------------------------------- requests
template <class T>
BaseSendRequestTask<T>::BaseSendRequestTask(std::shared_ptr<INetworkRequest> request) : _request(std::move(request))
{
    _request->SetTemporaryIdentifier(_tempIdentifierCounter++);
}

template <class T>
void BaseSendRequestTask<T>::Check()
{
    if (!_request->HasValidParams())
        Log::Error("Request has invalid params");
}

template <class T>
void BaseSendRequestTask<T>::Activate()
{
    SubscribableTask<T>::Activate();
    if (!NetworkEngine::Instance().Send(*_request))
    {
        Log::Error("Activate wasSendingSuccesseded: false");
        this->Fail();
        return;
    }
    if (!WaitForResponse())
    {
        this->Complete();
        return;
    }
    _onResponseObserver.Subscribe({this, &BaseSendRequestTask::OnAnyResponse});
    // The client is connected here, so any change of the status means that the connection has ended.
    _onStatusObserver.Subscribe({this, [this](NetworkEngineEvent&) { _isConnectionLost = true; }});
    _responseTimeoutCheck = TimingManager::Instance().StartCoroutine(FailAfterTimeout(ResponseTimeout));
}

template <class T>
void BaseSendRequestTask<T>::OnAnyResponse(NetworkResponseReceived& received)
{
    const auto alive = this->weak_from_this().lock(); // the handler may destroy the task
    INetworkResponse& response = *received.NetworkResponse;
    if (response.OperationCode() == _request->OperationCode() &&
        response.TemporaryIdentifier() == _request->TemporaryIdentifier())
        OnResponse(response);
}

template <class T>
Enumerator BaseSendRequestTask<T>::FailAfterTimeout(std::int64_t milliseconds)
{
    co_yield YieldWaitForMilliseconds(milliseconds);
    const std::string text = Join("BaseSendRequest:FailAfterTimeout  ", TypeName<T>(),
                                  " RequestOperationCode = ", _request->OperationCode());
    _isConnectionLost ? Log::Info(text) : Log::Error(text); // not an error if the connection was lost
    this->Fail();                                           // may have deleted this task
}

template <class T>
void BaseSendRequestTask<T>::Destroy()
{
    SubscribableTask<T>::Destroy();
    _onResponseObserver.Unsubscribe();
    _onStatusObserver.Unsubscribe();
    _responseTimeoutCheck.Complete();
}

template class BaseSendRequestTask<SendRequestTask>;

SendRequestTask::SendRequestTask(std::shared_ptr<INetworkRequest> request, ResponseHandler handler)
    : BaseSendRequestTask(std::move(request)), _responseHandler(std::move(handler))
{
}

void SendRequestTask::OnResponse(INetworkResponse& response)
{
    _responseHandler.Invoke(response);
    if (IsWaiting())
        Complete();
}

// ---------------------------------------------------------------------------------------------- events
WaitForNetworkEventTask::WaitForNetworkEventTask(std::uint8_t eventOperationCode, EventHandler eventHandler)
    : _eventOperationCode(eventOperationCode), _eventHandler(std::move(eventHandler))
{
}

void WaitForNetworkEventTask::SetUnlimitedTimeout()
{
    Timeout = std::numeric_limits<float>::max();
}

void WaitForNetworkEventTask::Activate()
{
    SubscribableTask::Activate();
    _observingEventTimeoutCheck = TimingManager::Instance().StartCoroutine(FailAfterTimeout(Timeout));
    _onNetworkEventObserver.Subscribe({this, &WaitForNetworkEventTask::OnAnyServerEvent});
}

void WaitForNetworkEventTask::OnAnyServerEvent(NetworkEventReceived& received)
{
    if (received.NetworkEvent->OperationCode() != _eventOperationCode)
        return;
    const auto alive = weak_from_this().lock(); // the handler may destroy the task
    _eventHandler.Invoke(*received.NetworkEvent);
    if (_onNetworkEventObserver.IsSubscribed())
        Complete();
}

Enumerator WaitForNetworkEventTask::FailAfterTimeout(float seconds)
{
    co_yield YieldWaitForSeconds(seconds);
    Log::Error("WaitForNetworkEventTask:FailAfterTimeout");
    Fail(); // may have deleted this task
}

void WaitForNetworkEventTask::Destroy()
{
    SubscribableTask::Destroy();
    _observingEventTimeoutCheck.Complete();
    _onNetworkEventObserver.Unsubscribe();
}
}
