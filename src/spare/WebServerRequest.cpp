#include "spare/WebServerRequest.h"

#include "engine/core/Log.h"

#include <nlohmann/json.hpp>

namespace Vek::Client
{
void WebServerRequest::SendGet(const std::string& url, const std::string& resultPath)
{
    _url = url;
    _resultPath = resultPath;
    _postData.clear();
    _webClient->SendGetRequest(url, Handler());
}

void WebServerRequest::SendPost(const std::string& url, const std::string& json, const std::string& resultPath)
{
    _url = url;
    _resultPath = resultPath;
    _postData = {{"data", Encryptor ? Encryptor->Encrypt(json) : json}};
    _webClient->SendPostRequest(url, _postData, Handler());
}

IWebClient::Callback WebServerRequest::Handler()
{
    return [alive = shared_from_this()](const std::optional<std::string>& text) { alive->ResponseHandler(text); };
}

void WebServerRequest::ResponseHandler(const std::optional<std::string>& response)
{
    std::optional<std::string> result;
    try
    {
        if (!response)
            throw std::runtime_error("Response is NULL");
        result = _resultPath.empty() || !OnComplete ? "" : ReadResult(*response);
    }
    catch (const std::exception& error)
    {
        OnError(error.what());
    }
    result ? Complete(*result) : Fail();
    Exit();
}

void WebServerRequest::Complete(const std::string& result) const
{
    if (OnComplete)
        OnComplete(result);
}

void WebServerRequest::Fail() const
{
    if (OnFail)
        OnFail();
}

void WebServerRequest::Exit()
{
    _webClient.reset();
    if (OnExit)
        OnExit();
}

std::string WebServerRequest::ReadResult(const std::string& response)
{
    _responseData = Encryptor ? Encryptor->Decrypt(response) : response;
    const nlohmann::json result = nlohmann::json::parse(_responseData).at(_resultPath);
    return result.is_string() ? result.get<std::string>() : result.dump();
}

void WebServerRequest::OnError(const std::string& reason) const
{
    if (!ErrorHandler)
        return;
    const std::string posted = _postData.empty() ? "NULL" : nlohmann::json(_postData).dump();
    const std::string response = _responseData.empty() ? "" : "\n responseData = " + _responseData;
    ErrorHandler(Join("WebServerRequest ERROR:\n reason = ", reason, "\nrequest url = ", _url, "\npostData = ", posted,
                      response));
}
}
