#include "framework/network/NetworkOperationFactory.h"

#include "engine/core/Log.h"
#include "framework/core/Log.h"

#include <stdexcept>

namespace Vek::Network::TransmitProtocol
{
static constexpr std::array<std::string_view, 3> names{"request", "response", "event"}; // index: NetworkOperationType
using Creator = NetworkOperationFactory::CreateRequestDelegate; // the same for requests, responses and events
static std::array<Creator, 256> _requestCreator{}, _responseCreator{}, _eventCreator{}; // index: operation code

static Creator& CreatorOf(NetworkOperationType type, std::uint8_t code)
{
    return type == NetworkOperationType::Request    ? _requestCreator[code]
           : type == NetworkOperationType::Response ? _responseCreator[code]
                                                    : _eventCreator[code];
}

void NetworkOperationFactory::Register(NetworkOperationType type, std::uint8_t code, Creator creator)
{
    CreatorOf(type, code) = creator;
}

void NetworkOperationFactory::CheckExisting(NetworkOperationType type, std::uint8_t code)
{
    if (CreatorOf(type, code))
        Log::Error(Join("Already exists with code ", code, " ", names[std::size_t(type)]));
}

std::shared_ptr<INetworkOperation> NetworkOperationFactory::Create(NetworkOperationType type, std::uint8_t code)
{
    const Creator creator = CreatorOf(type, code);
    return creator ? creator() : nullptr;
}

void NetworkOperationFactory::Serialize(IWriter& writer, const INetworkOperation& operation) const
{
    const std::size_t start = writer.Position();
    try
    {
        writer.Write(std::int16_t(0)); // space for the length
        const std::size_t from = writer.Position();
        writer.Write(std::uint8_t(operation.Type()));
        writer.Write(operation.OperationCode());
        operation.Serialize(writer);
        const std::size_t end = writer.Position();
        writer.SetPosition(start);
        writer.Write(std::int16_t(end - from));
        writer.SetPosition(end);
    }
    catch (...)
    {
        writer.SetPosition(start); // otherwise half a frame would be sent with the next message
        throw;
    }
}

std::shared_ptr<INetworkOperation> NetworkOperationFactory::Deserialize(IReader& reader) const
{
    std::int16_t length = 0;
    std::uint8_t type = 0, code = 0;
    reader.Read(length);
    const std::size_t from = reader.Position();
    if (length < 2 || std::size_t(length) > reader.Remaining()) // the position of the next frame is unknown
        throw std::runtime_error(Join("Invalid frame length = ", length));
    reader.Read(type);
    reader.Read(code);
    if (type >= names.size())
        throw std::invalid_argument(Join("Unknown network operation type = ", type));

    const std::size_t end = from + std::size_t(length);
    const auto operation = Create(NetworkOperationType(type), code);
    if (!operation)
        Log::Error(Join("Cannot create network ", names[type]));
    try
    {
        if (operation)
            operation->Deserialize(reader);
    }
    catch (const std::exception& error) // the next frame may be valid
    {
        Log::Error(Join("Cannot read network ", names[type], " ", code, ": ", error.what()));
        reader.SetPosition(end);
        return nullptr;
    }
    if (reader.Position() != end)
    {
        reader.SetPosition(end);
        Log::Error("Invalid network protocol, change the reader position");
    }
    return operation;
}

static void LogMissing(NetworkOperationType type, std::uint8_t code)
{
    Log::Error(Join("Cannot create ", names[std::size_t(type)], " operation code ", code));
}

std::shared_ptr<INetworkOperation> NetworkOperationFactory::CreateRequest(std::uint8_t code) const
{
    const auto request = Create(Request, code);
    if (!request)
        LogMissing(Request, code);
    return request;
}

std::shared_ptr<INetworkOperation> NetworkOperationFactory::CreateEvent(std::uint8_t code) const
{
    const auto event = Create(Event, code);
    if (!event)
        LogMissing(Event, code);
    return event;
}

std::shared_ptr<INetworkResponse> NetworkOperationFactory::CreateResponse(const INetworkRequest& request) const
{
    const auto response = std::static_pointer_cast<INetworkResponse>(Create(Response, request.OperationCode()));
    if (response)
        response->SetTemporaryIdentifier(request.TemporaryIdentifier());
    else
        LogMissing(Response, request.OperationCode());
    return response;
}
}
