// Car football and hockey online: who has the ball, and when a goal counts.
#include "server/Referee.h"

namespace Dromvex::Server
{
using namespace Network;

static constexpr int GoalScene = 8000;  // ms until the next one: the kick-off takes 7 s, and the ball has its way
static constexpr int BallStays = 300;   // ms with whoever caught it first
static constexpr int MasterStays = 200; // ms
static constexpr float BeforeGoal = 30; // metres from the middle; the lines lie at 42

class Football : public Referee
{
    using Referee::Referee;

    Vector3 _ball{0};                 // a field's middle is 0
    float _speed = 0;                 // m/s
    bool _hasWay = true;              // to where it was last said to be
    std::int64_t _seen = 0;           // ms, when it was there
    Vector3 _left{0};                 // where it was until its carrier took it along on a jump
    std::int64_t _leftAt = 0;         // ms
    const Member* _carrier = nullptr; // who caught it last
    std::int64_t _lastCatch = 0, _lastGoal = 0;
    struct Distrust
    {
        std::int64_t lasts = 5000, until = 0; // ms; the next one is twice as long
    };
    std::map<const Member*, Distrust> _distrusted; // they decide nothing about the ball
    Allowance _goalsAllowed{1 / 12., 4};           // a good player alone on the field: one in 14 s

    Hearers Judge(Member& teller, const MainParam& told, std::int64_t now) override
    {
        const bool isMaster = _room.IsMaster(teller);
        switch (told.ActionType())
        {
        case Type::FootballGoal:
            return isMaster && ScoreGoal(teller, now) ? All : Nobody;
        case Type::FootballCatch:
            return Catch(teller, _room.At(As<FootballCatchParam>(told).Driver.Value()), now) ? All : Nobody;
        case Type::FootballKick: // somebody may have taken it from him meanwhile
            return (_carrier ? _carrier == &teller : teller.track.IsLatelyAt(_ball, now)) ? Others : Nobody;
        case Type::DriverFinishedGame: // both teams end at once, when the master says so
        case Type::ServerFinishedGame:
            teller.finished = now; // or he alone, since his rivals have left
            if (!isMaster || !_room.At(As<FinishedGameParam>(told).Index.Value()) || _room.TimeLeft() >= 1)
                return Nobody;
            for (int place = 0; Member* const member = _room.At(place); ++place)
                member->finished = now;
            return All;
        default: // a blast that kicks would put the ball anywhere; games tell of theirs in other ways
            return Nobody;
        }
    }

    // The ball has come before a goal by what the others have seen, unless the teller's line stood still.
    bool ScoreGoal(const Member& teller, std::int64_t now)
    {
        const float rolled = _speed * float(now - _seen) / 1000;
        const bool hasCome = _hasWay && Length(Flat(_ball)) + rolled > BeforeGoal;
        const bool isThere = hasCome || teller.track.HasGaps(now);
        if (_room.Played(now) < 0 || now - _lastGoal < GoalScene || !isThere || !_goalsAllowed.Use(now))
            return false;
        _lastGoal = now;
        _ball = Vector3(0), _speed = 0;
        _room.StopClock(8); // seconds: cheers and a new kick-off take 7
        return true;
    }

    bool Catch(Member& teller, const Member* driver, std::int64_t now)
    {
        const bool mayTell = driver == &teller || _room.IsMaster(teller);
        if (!driver || !mayTell || now < _distrusted[&teller].until || now - _lastCatch < BallStays ||
            !driver->track.IsLatelyAt(_ball, now))
            return false;
        _lastCatch = now;
        _carrier = driver;
        if (!_room.IsMaster(teller))
            _room.SetMaster(&teller, now); // before the others hear of the catch: they are told to follow
        return true;
    }

    void Take(Member& teller, const INetworkRequest& request, std::int64_t now) override
    {
        constexpr float blastReach = 50; // metres from who fires to a ball that it pushes
        const bool isMaster = _room.IsMaster(teller);
        if (request.OperationCode() == Request::SharedObjectInfo && isMaster)
            PassOn(teller, static_cast<const SharedObjectInfoRequest&>(request).SharedObjectInfo, now);
        if (request.OperationCode() == Request::SharedObjectCollision && !isMaster &&
            static_cast<const SharedObjectCollisionRequest&>(request).Collided.Value() &&
            now - _room.MasterSince() >= MasterStays && now >= _distrusted[&teller].until &&
            Room::Speaks(teller, now) && teller.track.IsLatelyAt(_ball, now, blastReach))
            _room.SetMaster(&teller, now);
    }

    // It rolls before a goal, and never lies there all at once. Two games see it some metres apart, and on a bad line
    // whoever touches it may have met it far from where the others saw it.
    bool HasWay(const Member& master, Vector3 to, std::int64_t time, std::int64_t now) const
    {
        constexpr float touches = 10; // metres
        const float differs = master.track.IsLatelyAt(to, now, touches) ? 25 : 12;
        constexpr std::int64_t unseen = 500; // ms, at most: for longer only a line is silent that stands still
        const float rolled = _speed * float(std::min(time - _seen, unseen)) / 1000;
        constexpr std::int64_t late = 1000; // ms: others still meet it where it was before a jump
        return Length(Flat(to)) < BeforeGoal || Distance(Flat(to), Flat(_ball)) < differs + rolled ||
               (time - _leftAt < late && Distance(Flat(to), Flat(_left)) < differs);
    }

    void PassOn(const Member& master, const SharedObjectInfoParam& ball, std::int64_t now)
    {
        const std::int64_t time = PossibleTime(ball.Timestamp.Value(), now);
        if (time <= _seen) // of before another one touched it
            return;
        _hasWay = HasWay(master, ball.Position.Value(), time, now) || master.track.HasGaps(now);
        if (!_hasWay)
        {
            if (_room.Played(now) < 0 || now - _lastGoal < GoalScene) // some still see it in the goal
                return;
            Distrust& distrust = _distrusted[&master];
            distrust.until = now + distrust.lasts, distrust.lasts *= 2;
            _room.SetNextMaster(now);
            return;
        }
        constexpr float jump = 25; // metres
        if (Distance(Flat(ball.Position.Value()), Flat(_ball)) > jump)
            _left = _ball, _leftAt = time;
        _seen = time;
        _ball = ball.Position.Value(), _speed = Length(ball.LinearVelocity.Value());
        SharedObjectInfoEvent event;
        event.IsReliable = false;
        event.Slave.SetValue(true);
        event.SharedObjects.Params().push_back(ball);
        event.SharedObjects.Params().back().Timestamp.SetValue(time);
        _room.SendToOthers(&master, event);
    }
};

std::unique_ptr<Referee> FootballReferee(Room& room)
{
    return std::make_unique<Football>(room);
}
}
