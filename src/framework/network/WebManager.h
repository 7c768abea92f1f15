#pragma once
#include "framework/core/GlobalContext.h"
#include "framework/core/WeakDelegate.h"
#include "framework/network/HttpRequest.h"

namespace Vek::Client
{
class WebManager : public BaseManager<WebManager>
{
public:
    // Seconds of game time. Ticks of all three types add to it, so requests time out after about seven seconds.
    static constexpr float Timeout = 20;
    enum class Status
    {
        Successfully,
        Failed,
        Timeout
    };
    using Callback = WeakDelegate<Status, const std::string&>; // the reply is empty on failure
    void RunGETRequest(const std::string& url, Callback callback);
    void RunPOSTRequest(const std::string& url, HttpRequest::Form form, Callback callback);

private:
    Enumerator Request(std::string url, std::optional<HttpRequest::Form> form, Callback callback);
};

class IWebClient : public std::enable_shared_from_this<IWebClient>
{
public:
    using Callback = std::function<void(const std::optional<std::string>&)>; // null on failure
    virtual ~IWebClient() = default;
    virtual void SendPostRequest(const std::string& url, const HttpRequest::Form& postData, Callback callback) = 0;
    virtual void SendGetRequest(const std::string& url, Callback callback) = 0;
};

// Sends requests through WebManager, and stays alive until the reply. Use it for one request at a time, because all
// results go to the latest callback. An empty reply counts as a failure.
class WebClient : public IWebClient
{
public:
    void SendPostRequest(const std::string& url, const HttpRequest::Form& postData, Callback callback) override;
    void SendGetRequest(const std::string& url, Callback callback) override;

private:
    WebManager::Callback Answer();
    void OnRequestDone(WebManager::Status status, const std::string& text);
    Callback _resultHandler;
    int _pendingRequests = 0;
};
}
