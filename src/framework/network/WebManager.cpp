#include "framework/network/WebManager.h"

#include "framework/timing/TimingManager.h"
#include "framework/timing/YieldInstructions.h"

namespace Vek::Client
{
void WebManager::RunGETRequest(const std::string& url, Callback callback)
{
    TimingManager::Instance().StartCoroutine(Request(url, {}, std::move(callback)));
}

void WebManager::RunPOSTRequest(const std::string& url, HttpRequest::Form form, Callback callback)
{
    TimingManager::Instance().StartCoroutine(Request(url, std::move(form), std::move(callback)));
}

Enumerator WebManager::Request(std::string url, std::optional<HttpRequest::Form> form, Callback callback)
{
    const HttpRequest request(url, form);
    for (float timer = 0; !request.IsDone();)
    {
        if (timer > Timeout)
        {
            callback.Invoke(Status::Timeout, "");
            co_return;
        }
        timer += TimingManager::DeltaTime();
        co_yield YieldNextTick();
    }
    if (request.Text())
        callback.Invoke(Status::Successfully, *request.Text());
    else
        callback.Invoke(Status::Failed, "");
}

void WebClient::SendPostRequest(const std::string& url, const HttpRequest::Form& postData, Callback callback)
{
    _resultHandler = std::move(callback);
    WebManager::Instance().RunPOSTRequest(url, postData, Answer());
}

void WebClient::SendGetRequest(const std::string& url, Callback callback)
{
    _resultHandler = std::move(callback);
    WebManager::Instance().RunGETRequest(url, Answer());
}

WebManager::Callback WebClient::Answer()
{
    ++_pendingRequests;
    return [alive = std::static_pointer_cast<WebClient>(shared_from_this())](
               WebManager::Status status, const std::string& text) { alive->OnRequestDone(status, text); };
}

void WebClient::OnRequestDone(WebManager::Status status, const std::string& text)
{
    const bool isGood = status == WebManager::Status::Successfully && !text.empty();
    const auto handle = _resultHandler;
    if (--_pendingRequests == 0)
        _resultHandler = nullptr; // it may own this client
    if (handle)
        handle(isGood ? std::optional(text) : std::nullopt);
}
}
