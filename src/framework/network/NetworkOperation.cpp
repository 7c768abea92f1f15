#include "framework/network/NetworkOperation.h"

namespace Vek::Network::TransmitProtocol
{
INetworkRequest::INetworkRequest(std::uint8_t operationCode)
    : INetworkOperation(NetworkOperationType::Request, operationCode)
{
    AddParam(_temporaryIdentifier);
}

INetworkResponse::INetworkResponse(std::uint8_t operationCode)
    : INetworkOperation(NetworkOperationType::Response, operationCode)
{
    AddParam(_temporaryIdentifier);
    AddParam(_errorCode);
}

INetworkEvent::INetworkEvent(std::uint8_t operationCode) : INetworkOperation(NetworkOperationType::Event, operationCode)
{
    AddParam(_errorCode);
}
}
