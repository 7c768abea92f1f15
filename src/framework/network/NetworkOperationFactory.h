#pragma once
#include "framework/network/NetworkOperation.h"

namespace Vek::Network::TransmitProtocol
{
// Turns operations into frames and back: a 16-bit length of what follows it, the type, the code, the parameters.
// A datagram holds one or more frames. Every message class is registered once, before the first connection.
class NetworkOperationFactory
{
public:
    using CreateRequestDelegate = std::shared_ptr<INetworkOperation> (*)(); // a new, empty one
    using CreateResponseDelegate = CreateRequestDelegate;
    using CreateEventDelegate = CreateRequestDelegate;

    template <class... Messages>
    static void Init() // a list of all message classes
    {
        (Register(Messages().Type(), Messages().OperationCode(), &Messages::Create), ...);
    }
    static void RegisterRequest(std::uint8_t code, CreateRequestDelegate creator) { Register(Request, code, creator); }
    static void RegisterResponse(std::uint8_t code, CreateResponseDelegate creator)
    {
        Register(Response, code, creator);
    }
    static void RegisterEvent(std::uint8_t code, CreateEventDelegate creator) { Register(Event, code, creator); }
    static void CheckExistingRequest(std::uint8_t code) { CheckExisting(Request, code); } // logs when there is one
    static void CheckExistingResponse(std::uint8_t code) { CheckExisting(Response, code); }
    static void CheckExistingEvent(std::uint8_t code) { CheckExisting(Event, code); }

    // Appends a frame. When that fails the writer is back where it was, and the error tells why.
    void Serialize(IWriter& writer, const INetworkOperation& operation) const;
    // Reads the next frame; none when it makes no sense. Throws when the rest of the datagram is unreadable.
    std::shared_ptr<INetworkOperation> Deserialize(IReader& reader) const;

    std::shared_ptr<INetworkOperation> CreateRequest(std::uint8_t code) const; // none, and logged, when not registered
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
