#include "LoopbackPeer.h"

#include "TestMessages.h"

#include <chrono>

using namespace TestMessages;
using Vek::Client::Delivery;
using Vek::Client::ReliableUdp;

LoopbackPeer::LoopbackPeer()
    : _socket(ReliableUdp::Listen("127.0.0.1", 0, Key, 8)), _port(_socket->Port()), _thread([this] { Run(); })
{
}

LoopbackPeer::~LoopbackPeer()
{
    _ended = true;
    _thread.join();
}

static void Send(ReliableUdp& socket, ReliableUdp::Peer peer, const INetworkOperation& operation)
{
    BinaryCacheWriter writer(NetworkConfig::MessageMaxSize);
    NetworkOperationFactory().Serialize(writer, operation);
    socket.Send(peer, writer.Data(), Delivery::ReliableOrdered);
}

static void SendNumber(ReliableUdp& socket, ReliableUdp::Peer peer, int number)
{
    NumberEvent event;
    event.number.SetValue(number);
    Send(socket, peer, event);
}

void LoopbackPeer::Run()
{
    for (int number = 0; !_ended; std::this_thread::sleep_for(std::chrono::milliseconds(5)))
    {
        for (const ReliableUdp::Notice& notice : _socket->Poll())
        {
            if (notice.kind == ReliableUdp::Notice::Kind::Connected)
                ++_connections;
            else if (notice.kind == ReliableUdp::Notice::Kind::Received)
                Answer(notice.peer, notice.data);
        }
        if (_numbersFor && ++number % 10 == 0)
            SendNumber(*_socket, _numbersFor, number / 10);
    }
}

void LoopbackPeer::Answer(ReliableUdp::Peer peer, std::span<const std::uint8_t> data)
{
    ++_requests;
    BinaryCacheReader reader(data);
    const auto operation = NetworkOperationFactory().Deserialize(reader);
    if (operation->OperationCode() != EchoRequest().OperationCode())
        return;
    const EchoRequest& request = static_cast<EchoRequest&>(*operation);
    const std::string& text = request.text.Value();
    if (text == "silent")
        return;
    if (text == "leave")
        return _socket->Disconnect(peer);
    if (text == "rubbish")
        for (const ByteArray& rubbish :
             {ByteArray{0xFE, 0xFF, 2, 8}, ByteArray{9, 0, 2, 8, 0}, ByteArray{4, 0, 0, 7, 1, 0},
              ByteArray{2, 0, 2, 200}, ByteArray(3000, 0xFF), ByteArray{1}})
            _socket->Send(peer, rubbish, Delivery::ReliableOrdered);
    EchoResponse response;
    response.SetTemporaryIdentifier(request.TemporaryIdentifier());
    response.text.SetValue(text);
    Send(*_socket, peer, response);
    if (text == "event")
        SendNumber(*_socket, peer, _requests);
    if (text == "numbers")
        _numbersFor = peer;
}
