#pragma once
#include "framework/core/Encryptor.h"
#include "framework/network/WebManager.h"

namespace Vek::Client
{
// An HTTP request with separate callbacks for success and failure. It can be used once: create it with make_shared, set
// the callbacks, and send it.
class WebServerRequest : public std::enable_shared_from_this<WebServerRequest>
{
public:
    std::function<void(const std::string& report)> ErrorHandler;
    std::function<void(const std::string& result)> OnComplete;
    std::function<void()> OnFail, OnExit; // OnExit is always called, after the others
    std::shared_ptr<IEncryptor> Encryptor;

    explicit WebServerRequest(std::shared_ptr<IWebClient> client) : _webClient(std::move(client)) {}
    void SendGet(const std::string& url, const std::string& resultPath); // resultPath: member of the reply, or empty
    void SendPost(const std::string& url, const std::string& json, const std::string& resultPath);

private:
    IWebClient::Callback Handler();
    void ResponseHandler(const std::optional<std::string>& response);
    std::string ReadResult(const std::string& response);
    void Complete(const std::string& result) const;
    void Fail() const;
    void Exit();
    void OnError(const std::string& reason) const;
    std::shared_ptr<IWebClient> _webClient;
    HttpRequest::Form _postData;
    std::string _responseData, _url, _resultPath;
};
}
