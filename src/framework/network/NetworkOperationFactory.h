#pragma once
#include "framework/network/NetworkOperation.h"

namespace Vek::Network::TransmitProtocol
{
// Converts operations to frames and back. A frame consists of a 16-bit length (of what follows it), the type, the
// operation code and the parameters. A datagram contains one or more frames. Register every message class once, before
// the first connection.
class NetworkOperationFactory
{
public:
    using CreateRequestDelegate = std::shared_ptr<INetworkOperation> (*)();
    using CreateResponseDelegate = CreateRequestDelegate;
    using CreateEventDelegate = CreateRequestDelegate;

    template <class... Messages>
    static void Init()
    {
        (Register(Messages().Type(), Messages().OperationCode(), &Messages::Create), ...);
    }
    static void RegisterRequest(std::uint8_t code, CreateRequestDelegate creator) { Register(Request, code, creator); }
    static void RegisterResponse(std::uint8_t code, CreateResponseDelegate creator)
    {
        Register(Response, code, creator);
    }
    static void RegisterEvent(std::uint8_t code, CreateEventDelegate creator) { Register(Event, code, creator); }
    static void CheckExistingRequest(std::uint8_t code) { CheckExisting(Request, code); } // logs an error if it exists
    static void CheckExistingResponse(std::uint8_t code) { CheckExisting(Response, code); }
    static void CheckExistingEvent(std::uint8_t code) { CheckExisting(Event, code); }

    // Appends a frame. On failure, it throws and restores the writer's position.
    void Serialize(IWriter& writer, const INetworkOperation& operation) const;
    // Reads the next frame. Returns null if only this frame is invalid or unknown, and throws if the rest of the
    // datagram is unusable, too.
    std::shared_ptr<INetworkOperation> Deserialize(IReader& reader) const;

    std::shared_ptr<INetworkOperation> CreateRequest(std::uint8_t code) const; // null and logged if not registered
    std::shared_ptr<INetworkOperation> CreateEvent(std::uint8_t code) const;
    std::shared_ptr<INetworkResponse> CreateResponse(const INetworkRequest& request) const;

private:
    static constexpr auto Request = NetworkOperationType::Request, Response = NetworkOperationType::Response,
                          Event = NetworkOperationType::Event;
    static void Register(NetworkOperationType type, std::uint8_t code, CreateRequestDelegate creator);
    static void CheckExisting(NetworkOperationType type, std::uint8_t code);
    static std::shared_ptr<INetworkOperation> Create(NetworkOperationType type, std::uint8_t code);
};
}
