#include "framework/network/NetworkClient.h"

#include "framework/core/Log.h"

#include <nlohmann/json.hpp>

namespace Vek::Network::MasterServer
{
using nlohmann::json;

void NetworkClient::Load(const INetworkRequest& request, std::shared_ptr<IResponseData> result,
                         std::function<void(bool)> tell)
{
    if (!request.EncryptionKey.empty())
        _encryptor = std::make_unique<XOR>(request.EncryptionKey);
    const auto answer =
        [alive = shared_from_this(), result, tell = std::move(tell)](const std::optional<std::string>& text)
    {
        Log::Info("result=" + text.value_or(""));
        tell(text && alive->Read(*text, *result));
    };
    if (request.RequestType == RequestType::GET)
    {
        Log::Info("Requesting (get) url = " + request.Url);
        _client->SendGetRequest(request.Url, answer);
    }
    else if (request.RequestType == RequestType::POST)
    {
        Log::Info("Requesting (post) url = " + request.Url);
        const json posted{{"Data", request.PostData.empty() ? json() : json::parse(request.PostData)}};
        _client->SendPostRequest(request.Url, {{"data", posted.dump()}}, answer);
    }
}

bool NetworkClient::Read(const std::string& text, IResponseData& result) const
{
    try
    {
        const json reply = json::parse(text);
        const auto data = reply.find("data");
        if (data == reply.end())
        {
            Log::Error("data property not found");
            Log::Info("response = " + text);
            return false;
        }
        if (!data->is_string())
            result.Read(*data); // don't copy it: deeply nested lists would overflow the stack
        else if (_encryptor)
            result.Read(json::parse(_encryptor->Decrypt(data->get<std::string>())));
        else
            throw std::runtime_error("the reply is encrypted, and there is no key");
        return true;
    }
    catch (...)
    {
        Log::Error(std::current_exception());
        return false;
    }
}
}
