#pragma once
#include "framework/network/ReliableUdp.h"

#include <atomic>
#include <thread>

// A small game server on this machine, running on its own thread. It answers an EchoRequest with the same text. Some
// texts have a special effect:
//   "silent"   sends no answer
//   "event"    also sends a NumberEvent with the number of requests so far
//   "numbers"  also sends a NumberEvent every 50 ms from now on
//   "rubbish"  sends malformed datagrams before the answer
//   "leave"    closes the connection instead
class LoopbackPeer
{
public:
    static constexpr const char* Key = "0123456789abcdefghijklmnopqrstuv";
    LoopbackPeer();
    ~LoopbackPeer();
    int Port() const { return _port; }
    int Connections() const { return _connections; } // so far
    int Requests() const { return _requests; }

private:
    void Run();
    void Answer(Vek::Client::ReliableUdp::Peer peer, std::span<const std::uint8_t> data);
    std::unique_ptr<Vek::Client::ReliableUdp> _socket;
    int _port;
    std::atomic<int> _connections = 0, _requests = 0;
    std::atomic<bool> _ended = false;
    Vek::Client::ReliableUdp::Peer _numbersFor = 0;
    std::thread _thread;
};
