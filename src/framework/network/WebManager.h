#pragma once
#include "framework/core/GlobalContext.h"
#include "framework/core/WeakDelegate.h"
#include "framework/network/HttpRequest.h"

namespace Vek::Client
{
// Runs requests over HTTP and tells how they ended.
class WebManager : public BaseManager<WebManager>
{
public:
    // Of game time, summed over the ticks of every type: about seven seconds in a running game.
    static constexpr float Timeout = 20;
    enum class Status
    {
        Successfully,
        Failed,
        Timeout
    };
    using Callback = WeakDelegate<Status, const std::string&>; // the reply is empty unless it came
    void RunGETRequest(const std::string& url, Callback callback);
    void RunPOSTRequest(const std::string& url, HttpRequest::Form form, Callback callback);

private:
    Enumerator Request(std::string url, std::optional<HttpRequest::Form> form, Callback callback);
};

class IWebClient : public std::enable_shared_from_this<IWebClient>
{
public:
    using Callback = std::function<void(const std::optional<std::string>&)>; // none: it failed
    virtual ~IWebClient() = default;
    virtual void SendPostRequest(const std::string& url, const HttpRequest::Form& postData, Callback callback) = 0;
    virtual void SendGetRequest(const std::string& url, Callback callback) = 0;
};

// Asks through the web manager, and lives until the answer came. One request at a time: the end of an earlier one is
// told to the callback of the last. An empty reply counts as none.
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
