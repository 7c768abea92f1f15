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
enum class Recipients // who receives an action
{
    Nobody, // it is invalid, or was already delivered
    Others,
    All // including the sender
};

struct Member // a player in a round
{
    Player* player; // null after the player has left
    int userId;
    bool isReady = false;
    Network::CarInfoParam car;
    bool hasMoved = false;         // since the last update
    std::int64_t lastCarState = 0; // ms, when the last car state arrived
    std::int64_t lastClock = 0;    // ms, when the client last sent its round clock; ten times per second
    std::int64_t finished = 0;     // ms, when the result arrived; 0 while playing
    std::vector<Action> actions;   // to be sent with the next update
    Track track;
    RateLimit actionLimit{20, 150}; // measured with six armed cars close together: 18 within one second, 21 within six
    // Limits for each PowerUpType. They allow using all charges at once, and again after a goal, which refills them. A
    // gatling gun sends five actions per charge.
    std::array<RateLimit, 3> uses{{{3, 25}, {1, 12}, {1, 12}}};
};

// One round. The room forwards what each client reports about its own player. One client is the master: it simulates
// the ball, creates the treasures and runs the clock. The referee checks the rules of the mode.
class Room
{
public:
    Room(const Settings& settings, MessageSender& messageSender, const OfferedMap& map, int duration,
         const std::vector<Player*>& players, std::int64_t now);
    ~Room();
    void Take(Player& player, const Network::INetworkRequest& request, std::int64_t now);
    void Leave(Player& player, std::int64_t now);
    void Tick(std::int64_t now);
    void Close(); // disconnects all players
    bool IsEmpty() const { return Present() == 0; }
    bool IsOver(std::int64_t now) const; // all results are known; players may still be looking at them

    // --- Used by the referees
    const OfferedMap& Map() const { return _map; }
    Member* At(int place);                 // by index in the list of participants; null if out of range
    int Present() const;                   // number of players who haven't left
    double Played(std::int64_t now) const; // seconds since the countdown ended; negative before
    float Duration() const { return _duration; }
    int Laps() const { return _laps; }
    float TimeLeft() const { return _timeLeft; }
    void StopClock(float seconds) { _stood += seconds; }
    void Broadcast(const Action& action, const Member* but = nullptr); // sends it with the next update, except to `but`
    void SendToOthers(const Member* but, const Network::INetworkOperation& operation);

    bool IsMaster(const Member& member) const { return &member == _master; }
    std::int64_t MasterSince() const { return _masterSince; } // ms
    void SetMaster(Member* member, std::int64_t now);         // null: chooses one of the remaining players
    bool SetNextMaster(std::int64_t now);                     // returns false if no other client responds
    static bool IsResponding(const Member& member, std::int64_t now);

private:
    struct Object
    {
        const Member* owner = nullptr; // the client that simulates it; the others can't move it
        Network::ObjectInfoParam state;
        bool hasMoved = false;
    };

    static constexpr int StartDelay = 5000; // ms from StartRoundEvent to the countdown

    Member& Find(const Player& player);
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
    Recipients Judge(Member& member, const Action& action, std::int64_t now);
    void TakeClock(Member& member, const Network::RoundTimerSetRequest& clock, std::int64_t now);
    float PossibleTimeLeft(float reported, std::int64_t now) const;
    Member* FindVictim(const Member& of, int userId, std::int64_t now);

    void SendWorld();
    void SendPlayersInfo(std::int64_t now);
    void AnnounceMaster();

    const Settings& _settings;
    MessageSender& _messageSender;
    const OfferedMap& _map;
    const std::unique_ptr<Referee> _referee;
    const float _duration; // seconds on the round clock
    const int _laps;       // for races
    std::vector<Member> _members;
    std::map<int, Object> _objects;
    const std::int64_t _opened;
    std::int64_t _firstReady = 0, _started = 0; // ms; 0: not yet
    std::int64_t _nextUpdate = 0, _nextRoles = 0, _nextInfo = 0;
    Member* _master = nullptr;
    std::int64_t _masterSince = 0;
    float _timeLeft = 1, _stood = 0; // seconds left on the round clock, and seconds for which it was stopped
};
}
