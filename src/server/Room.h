#pragma once
#include "protocol/GameConfig.h"
#include "protocol/RoomConfig.h"
#include "server/Player.h"
#include "server/Settings.h"

#include <array>
#include <map>
#include <memory>
#include <optional>

namespace Dromvex::Server
{
// One round. It passes on what each game tells of its own player, and lets one of them, the master, decide about the
// things that belong to nobody: ball, treasure, clock.
class Room
{
public:
    Room(const Settings& settings, Post& post, const OfferedMap& map, int duration, const std::vector<Player*>& players,
         std::int64_t now);
    void Take(Player& player, const Network::INetworkRequest& request, std::int64_t now);
    void Leave(Player& player, std::int64_t now);
    void Tick(std::int64_t now);
    void Close(); // all of them lose the connection
    bool IsEmpty() const;

private:
    using Action = std::shared_ptr<Network::ActionInfoParam::MainParam>;
    struct Member // his place is the index by which the games name a driver
    {
        Player* player; // none once he has left
        int userId;
        bool isReady = false;
        Network::CarInfoParam car;
        bool hasMoved = false; // since the last update
        std::int64_t heard = 0;
        std::int64_t toldTime = 0;   // ms, when he last told the round's clock: all do, ten times a second
        std::vector<Action> actions; // still to be sent to him
        Track track;
        int lastGate = -1;         // none yet
        std::int64_t gateTime = 0; // ms
        int deliveries = 0;        // in a hunt
        Allowance tells{20, 150};  // six armed cars in a scrum: 18 in a second, 21 in six
        // Of what fires, drops and helps: every charge, again after each goal. A gatling gun tells five times of one.
        std::array<Allowance, 3> uses{{{3, 25}, {1, 12}, {1, 12}}};
    };
    struct Object
    {
        int owner = 0; // a member's place
        Network::ObjectInfoParam state;
        bool hasMoved = false;
    };

    static constexpr int StartDelay = 5000; // ms; the games still show their loading screens

    Member* Find(const Player& player);
    int PlaceOf(const Member& member) const { return int(&member - _members.data()); }
    template <class Do>
    void ForOthers(const Member* but, Do action)
    {
        for (Member& member : _members)
            if (member.player && &member != but)
                action(member);
    }
    void SendToOthers(const Member* but, const Network::INetworkOperation& operation);
    void Dismiss(Member& member);

    void SendConfig(int duration);
    void GetReady(Member& member, std::int64_t now);
    void StartWhenReady(std::int64_t now);
    void Start(std::int64_t now);

    void TakeCar(Member& member, const Network::CarInfoParam& car, std::int64_t now);
    void TakeObject(Member& member, const Network::ObjectInfoParam& object, std::int64_t now);
    void PassOnBall(const Member& master, const Network::SharedObjectInfoParam& ball, std::int64_t now);
    void TakeAction(Member& member, Action action, std::int64_t now);
    bool IsAllowed(Member& member, const Network::ActionInfoParam::MainParam& action, std::int64_t now);
    bool Hears(const Member& member, const Member& teller, const Network::ActionInfoParam::MainParam& action) const;
    double Played(std::int64_t now) const; // seconds since the countdown
    bool IsFinishTime(const Member& member, float playTime, std::int64_t now) const;
    float TimeLeft(float told, std::int64_t now) const;
    bool PassGate(Member& member, const Network::CheckpointParam& gate, std::int64_t now) const;
    bool MayHurt(const Member& member, int victim, std::int64_t now) const;
    bool OwnObject(int id, int place);
    bool CatchBall(Member& member, int driver, std::int64_t now);
    bool ScoreGoal(const Member& teller, std::int64_t now);

    void WatchHunt(std::int64_t now);

    void SendWorld();
    void SendPlayersInfo(std::int64_t now);

    void SetMaster(Member* member, std::int64_t now);
    static bool Speaks(const Member& member, std::int64_t now);
    void TellMaster();

    const Settings& _settings;
    Post& _post;
    const OfferedMap& _map;
    const float _duration; // s, of the round's clock
    std::vector<Member> _members;
    std::map<int, Object> _objects;
    const std::int64_t _opened;
    std::int64_t _firstReady = 0, _started = 0; // ms; 0: not yet
    std::int64_t _nextUpdate = 0, _nextRoles = 0, _nextInfo = 0;
    Member* _master = nullptr;
    std::int64_t _masterSince = 0;
    Vector3 _ball{0};           // a field's middle is 0
    float _ballSpeed = 0;       // m/s
    std::int64_t _ballSeen = 0; // ms, when it was there
    std::int64_t _lastGoal = 0, _lastCatch = 0;
    int _goals = 0;
    Allowance _goalsAllowed{1 / 12., 4};  // a good player alone on the field: one in 14 s
    int _ballCarrier = -1;                // who caught it last
    std::optional<Vector3> _treasure;     // where it lies, or falls
    Vector3 _fallen{0};                   // where it came from the sky; nobody is at home there
    std::int64_t _treasureNews = 0;       // ms, when it fell or changed hands; 0: the next one may fall at once
    int _carrier = -1, _lastCarrier = -1; // of the treasure; who brought the last one home
    std::int64_t _broughtHome = 0;        // ms
    bool _isOver = false;                 // a hunt that nobody ended
    float _timeLeft = 1;                  // s of the round clock
};
}
