#pragma once
// Requests to the master server. Its replies are JSON objects whose member "data" holds the result.
#include "framework/core/Encryptor.h"
#include "framework/core/WeakDelegate.h"
#include "framework/network/WebManager.h"

#include <nlohmann/json_fwd.hpp>

namespace Vek::Network::MasterServer
{
enum class RequestType
{
    POST,
    GET
};

struct INetworkRequest
{
    MasterServer::RequestType RequestType = MasterServer::RequestType::GET;
    std::string Url;
    std::string EncryptionKey; // for the reply; empty if it isn't encrypted
    std::string PostData;      // JSON
};

class IResponseData // what a reply is parsed into
{
public:
    virtual ~IResponseData() = default;
    virtual void Read(const nlohmann::json& data) = 0; // throws if the data is invalid
};

class NetworkClient : public std::enable_shared_from_this<NetworkClient>
{
public:
    explicit NetworkClient(std::shared_ptr<Client::IWebClient> client) : _client(std::move(client)) {}

    // Calls back with true and the result, or with false and an empty T. The client stays alive until then:
    //   std::make_shared<NetworkClient>(web)->Load<ClientSettingsResponse>(request, {this, &X::OnSettings});
    template <class T>
    void Load(const INetworkRequest& request, WeakDelegate<bool, T&> callback)
    {
        const auto result = std::make_shared<T>();
        Load(request, result,
             [result, callback](bool success) mutable
             {
                 T empty;
                 callback.Invoke(success, success ? *result : empty);
             });
    }

private:
    void Load(const INetworkRequest& request, std::shared_ptr<IResponseData> result, std::function<void(bool)> tell);
    bool Read(const std::string& text, IResponseData& result) const;
    std::unique_ptr<IEncryptor> _encryptor; // for the key of the latest request that had one
    std::shared_ptr<Client::IWebClient> _client;
};
}
