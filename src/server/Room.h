#pragma once
#include "protocol/GameConfig.h"
#include "protocol/RoomConfig.h"
#include "server/Player.h"
#include "server/Settings.h"

#include <array>
#include <map>
#include <memory>

namespace Dromvex::Server
{
class Referee;
using MainParam = Network::ActionInfoParam::MainParam;
using Action = std::shared_ptr<MainParam>;
enum class Hearers // of what a game tells
{
    Nobody, // it does not count
    Others,
    All // also who told it
};

struct Member // of a round
{
    Player* player; // none once he has left
    int userId;
    bool isReady = false;
    Network::CarInfoParam car;
    bool hasMoved = false; // since the last update
    std::int64_t heard = 0;
    std::int64_t toldTime = 0;   // ms, when he last told the round's clock: all do, ten times a second
    std::int64_t finished = 0;   // ms, when his result was known; 0: he still plays
    std::vector<Action> actions; // still to be sent to him
    Track track;
    Allowance tells{20, 150}; // six armed cars in a scrum: 18 in a second, 21 in six
    // Of what fires, drops and helps: every charge, again after each goal. A gatling gun tells five times of one.
    std::array<Allowance, 3> uses{{{3, 25}, {1, 12}, {1, 12}}};
};

// One round. It passes on what each game tells of its own player, and lets one of them, the master, decide about the
// things that belong to nobody: ball, treasure, clock. What a mode has rules for, its referee judges.
class Room
{
public:
    Room(const Settings& settings, Post& post, const OfferedMap& map, int duration, const std::vector<Player*>& players,
         std::int64_t now);
    ~Room();
    void Take(Player& player, const Network::INetworkRequest& request, std::int64_t now);
    void Leave(Player& player, std::int64_t now);
    void Tick(std::int64_t now);
    void Close(); // all of them lose the connection
    bool IsEmpty() const { return Present() == 0; }
    bool IsOver(std::int64_t now) const; // whoever is still here looks at the results, maybe for an hour

    // --- for the referee
    const OfferedMap& Map() const { return _map; }
    Member* At(int place);                 // in the list, by which the games name a driver; none for other numbers
    int Present() const;                   // members who have not left
    double Played(std::int64_t now) const; // seconds since the countdown
    float Duration() const { return _duration; }
    int Laps() const { return _laps; }
    float TimeLeft() const { return _timeLeft; }
    void StopClock(float seconds) { _stood += seconds; }
    void Tell(const Action& action, const Member* but = nullptr); // in the next update
    void SendToOthers(const Member* but, const Network::INetworkOperation& operation);

    bool IsMaster(const Member& member) const { return &member == _master; }
    std::int64_t MasterSince() const { return _masterSince; } // ms
    void SetMaster(Member* member, std::int64_t now);         // none: the first who is there
    bool SetNextMaster(std::int64_t now);                     // false: nobody else speaks
    static bool Speaks(const Member& member, std::int64_t now);

private:
    struct Object
    {
        const Member* owner = nullptr; // who pushed it last
        Network::ObjectInfoParam state;
        bool hasMoved = false;
    };

    static constexpr int StartDelay = 5000; // ms; the games still show their loading screens

    Member* Find(const Player& player);
    template <class Do>
    void ForOthers(const Member* but, Do action)
    {
        for (Member& member : _members)
            if (member.player && &member != but)
                action(member);
    }
    void Dismiss(Member& member);

    void SendConfig(int duration);
    void GetReady(Member& member, std::int64_t now);
    void StartWhenReady(std::int64_t now);
    void Start(std::int64_t now);

    void TakeCar(Member& member, const Network::CarInfoParam& car, std::int64_t now);
    void TakeObject(Member& member, const Network::ObjectInfoParam& object, std::int64_t now);
    void TakeAction(Member& member, const Action& action, std::int64_t now);
    Hearers Judge(Member& member, const Action& action, std::int64_t now);
    void TakeClock(Member& member, const Network::RoundTimerSetRequest& clock, std::int64_t now);
    float PossibleTimeLeft(float told, std::int64_t now) const;
    Member* FindVictim(const Member& of, int userId, std::int64_t now);

    void SendWorld();
    void SendPlayersInfo(std::int64_t now);
    void TellMaster();

    const Settings& _settings;
    Post& _post;
    const OfferedMap& _map;
    const std::unique_ptr<Referee> _referee;
    const float _duration; // s, of the round's clock
    const int _laps;       // of a race
    std::vector<Member> _members;
    std::map<int, Object> _objects;
    const std::int64_t _opened;
    std::int64_t _firstReady = 0, _started = 0; // ms; 0: not yet
    std::int64_t _nextUpdate = 0, _nextRoles = 0, _nextInfo = 0;
    Member* _master = nullptr;
    std::int64_t _masterSince = 0;
    float _timeLeft = 1, _stood = 0; // s of the round's clock
};
}
