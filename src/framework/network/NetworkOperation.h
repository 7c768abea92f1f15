#pragma once
// The three kinds of messages: requests to the game server, its responses, and its events.
//   class VoteMapRequest : public NetworkRequest<VoteMapRequest>
//   {
//   public:
//       ByteParam CurrentType;
//       ShortParam Value;
//       VoteMapRequest() : NetworkRequest(52) { AddParam(CurrentType), AddParam(Value); }
//   };
#include "framework/network/NumberParams.h"

#include <memory>

namespace Vek::Network::TransmitProtocol
{
enum class NetworkOperationType : std::uint8_t
{
    Request,
    Response,
    Event
};

struct ErrorCode
{
    static constexpr std::uint8_t NoError = 0, UnknownError = 1, NoHandlerForOperationCode = 2, MissingParam = 3,
                                  InvalidParam = 4, DatabaseError = 5, ServerError = 6,
                                  MaxReservedCode = 16; // higher codes are free for the game
};

struct NetworkConfig // for the whole process; set before the first connection
{
    static inline std::int64_t ResponseTimeout = 35000;   // ms that a request waits for its response
    static inline std::int64_t DisconnectTimeout = 45000; // ms; unused, see ReliableUdp::DisconnectTimeout
    static constexpr int MessageMaxSize = 8192;           // bytes
    static inline std::string ConnectionKey;              // of the client; the server needs the same key
};

class INetworkOperation
{
public:
    bool IsReliable = true, IsOrdered = true; // ordered but unreliable messages are dropped if they arrive late
    bool IsEncrypted = false;                 // unused: nothing is encrypted
    bool IsDeffered = false;                  // clients send it together with the next operation that isn't deferred
    virtual ~INetworkOperation() = default;
    INetworkOperation(const INetworkOperation&) = delete; // _params points to members
    INetworkOperation& operator=(const INetworkOperation&) = delete;

    NetworkOperationType Type() const { return _type; }
    std::uint8_t OperationCode() const { return _operationCode; }
    void AddParam(BaseParam& param) { _params.Add(param); } // in wire order
    void Serialize(IWriter& writer) const { _params.Write(writer); }
    void Deserialize(IReader& reader) { _params.Read(reader); }

protected:
    INetworkOperation(NetworkOperationType type, std::uint8_t operationCode)
        : _type(type), _operationCode(operationCode)
    {
    }
    ParamsCollection _params;

private:
    NetworkOperationType _type;
    std::uint8_t _operationCode;
};

class INetworkRequest : public INetworkOperation
{
public:
    std::uint8_t TemporaryIdentifier() const { return _temporaryIdentifier.Value(); }
    void SetTemporaryIdentifier(std::uint8_t value) { _temporaryIdentifier.SetValue(value); }
    bool HasValidParams() const { return _params.IsValid(); }

protected:
    explicit INetworkRequest(std::uint8_t operationCode);

private:
    ByteParam _temporaryIdentifier;
};

class INetworkResponse : public INetworkOperation
{
public:
    bool IsHolded = false;
    std::uint8_t TemporaryIdentifier() const { return _temporaryIdentifier.Value(); }
    void SetTemporaryIdentifier(std::uint8_t value) { _temporaryIdentifier.SetValue(value); }
    bool HasError() const { return _errorCode.Value() != ErrorCode::NoError; }
    std::uint8_t ErrorCode() const { return _errorCode.Value(); }
    void SetErrorCode(std::uint8_t code) { _errorCode.SetValue(code); }

protected:
    explicit INetworkResponse(std::uint8_t operationCode);

private:
    ByteParam _temporaryIdentifier, _errorCode{Optional};
};

class INetworkEvent : public INetworkOperation
{
public:
    bool HasError() const { return _errorCode.Value() != ErrorCode::NoError; }
    std::uint8_t ErrorCode() const { return _errorCode.Value(); }
    void SetErrorCode(std::uint8_t code) { _errorCode.SetValue(code); }

protected:
    explicit INetworkEvent(std::uint8_t operationCode);

private:
    ByteParam _errorCode{Optional};
};

// Base classes for messages. T is the derived class.
template <class T>
class NetworkRequest : public INetworkRequest
{
public:
    static std::shared_ptr<INetworkOperation> Create() { return std::make_shared<T>(); }

protected:
    explicit NetworkRequest(std::uint8_t operationCode) : INetworkRequest(operationCode) {}
};

template <class T>
class NetworkResponse : public INetworkResponse
{
public:
    static std::shared_ptr<INetworkOperation> Create() { return std::make_shared<T>(); }

protected:
    explicit NetworkResponse(std::uint8_t operationCode) : INetworkResponse(operationCode) {}
};

template <class T>
class NetworkEvent : public INetworkEvent
{
public:
    static std::shared_ptr<INetworkOperation> Create() { return std::make_shared<T>(); }

protected:
    explicit NetworkEvent(std::uint8_t operationCode) : INetworkEvent(operationCode) {}
};
}
