#pragma once
#include "framework/network/ReliableUdp.h"

#include <atomic>
#include <thread>

// A small game server on this machine, on a thread of its own. It answers an EchoRequest with its text, unless that is
//   "silent"   no answer
//   "event"    the answer, and a NumberEvent with the number of requests so far
//   "numbers"  from now on a NumberEvent every 50 ms
//   "rubbish"  datagrams that nobody can read, and then the answer
//   "leave"    the end of the connection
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
