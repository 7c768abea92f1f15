#pragma once
#include "framework/network/NetworkOperationFactory.h"
#include "framework/network/Sockets.h"
#include "protocol/MatchMakerModel.h"
#include "protocol/Messages.h"
#include "protocol/RoomConfig.h"

// A client without a game: sends what the test wants, and stores everything it receives.
class ScriptedPlayer
{
public:
    static constexpr const char* Key = "0123456789abcdefghijklmnopqrstuv";
    ScriptedPlayer(int port, std::string device, const std::string& key = Key)
        : device(std::move(device)), _socket(Vek::Client::ReliableUdp::Connect("127.0.0.1", port, key))
    {
    }
    void Update();
    void Send(Dromvex::Network::INetworkRequest& request);
    void SendBytes(std::span<const std::uint8_t> bytes);
    void Tell(std::shared_ptr<Dromvex::Network::ActionInfoParam::MainParam> action);
    void LogIn();
    void Join(Dromvex::Gameplay::RoomType mode);
    void Vote(Dromvex::Network::VoteMapRequest::VoteType type, int value);
    void Drive(std::int64_t time, Vector3 place = {1, 2, 3});
    template <class T>
    void Send()
    {
        T request;
        Send(request);
    }

    // Returns all messages of one class received so far.
    template <class T>
    std::vector<std::shared_ptr<T>> All() const
    {
        std::vector<std::shared_ptr<T>> found;
        for (const auto& operation : received)
            if (const auto event = std::dynamic_pointer_cast<T>(operation))
                found.push_back(event);
        return found;
    }
    template <class T>
    std::shared_ptr<T> Last() const
    {
        const auto all = All<T>();
        return all.empty() ? nullptr : all.back();
    }
    std::vector<std::shared_ptr<Dromvex::Network::ActionInfoParam::MainParam>> Actions() const;
    int Id() const;
    std::optional<Dromvex::Client::MatchMakerModel> Group() const;
    bool IsSlave() const;

    const std::string device;
    bool isConnected = false, isOut = false;
    std::vector<std::shared_ptr<Dromvex::Network::INetworkOperation>> received;

private:
    std::unique_ptr<Vek::Client::ReliableUdp> _socket;
    Vek::Client::ReliableUdp::Peer _server = 0;
    std::uint8_t _identifier = 0;
};
