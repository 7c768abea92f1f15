#pragma once
#include "protocol/MatchMakerModel.h"
#include "server/Player.h"
#include "server/Settings.h"

#include <functional>
#include <list>
#include <random>

namespace Dromvex::Server
{
// Players who wait for a round and vote for its map and duration.
class Group
{
public:
    Gameplay::RoomType mode;
    std::vector<Player*> players;
    Client::MatchMakerModel model; // sent to the players; has a single team, in the same order as `players`
    std::int64_t nextSecond = 0;   // ms, when the timer counts down next
    bool hasNews = false;          // the model has changed, and is sent with the next tick
};

class MatchMaker
{
public:
    using StartRound = std::function<void(const OfferedMap&, int duration, const std::vector<Player*>&)>;
    MatchMaker(const Settings& settings, MessageSender& messageSender, StartRound startRound);

    void Join(Player& player, Gameplay::RoomType mode, std::int64_t now);
    void Leave(Player& player);
    bool HasMaps(Gameplay::RoomType mode) const;
    bool MayVote(const Player& player, Network::VoteMapRequest::VoteType type, int value) const;
    void Vote(Player& player, Network::VoteMapRequest::VoteType type, int value);
    void Tick(std::int64_t now);

private:
    bool Takes(const Group& group, Gameplay::RoomType mode, std::size_t players) const;
    Group& FindGroup(Gameplay::RoomType mode);
    void Enter(Group& group, Player& player, std::int64_t now);
    void JoinOthers(Group& group, std::int64_t now);
    void Close(Group& group, std::int64_t now);
    void Share(Group& group, std::int64_t now);
    void OfferMaps(Group& group);
    void SetStatus(Group& group, MatchMakerGroupStatus status, int timer, std::int64_t now);
    void CountDown(Group& group, std::int64_t now);
    void Start(Group& group);
    void NotifyGroup(const Group& group);
    const OfferedMap& ChosenMap(const Group& group);
    static int ChosenDuration(const Group& group);
    static bool Fits(const OfferedMap& map, Gameplay::RoomType mode);

    const Settings& _settings;
    MessageSender& _messageSender;
    StartRound _startRound;
    std::list<Group> _groups;
    std::mt19937 _dice{std::random_device()()};
};
}
