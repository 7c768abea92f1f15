// Car football and hockey online: who has the ball, and when a goal counts.
#include "server/Referee.h"

namespace Dromvex::Server
{
using namespace Network;

static constexpr int GoalScene = 8000;  // ms until the next one: the kick-off takes 7 s, and the ball has its way
static constexpr int BallStays = 300;   // ms with whoever caught it first
static constexpr int MasterStays = 200; // ms

class Football : public Referee
{
    using Referee::Referee;

    Vector3 _ball{0};                 // a field's middle is 0
    float _speed = 0;                 // m/s
    std::int64_t _seen = 0;           // ms, when it was there
    const Member* _carrier = nullptr; // who caught it last
    std::int64_t _lastCatch = 0, _lastGoal = 0;
    Allowance _goalsAllowed{1 / 12., 4}; // a good player alone on the field: one in 14 s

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
            if (!isMaster || !_room.At(As<FinishedGameParam>(told).Index.Value()))
                return Nobody;
            return _room.TimeLeft() < 1 ? All : Nobody;
        default: // a blast that kicks would put the ball anywhere; games tell of theirs in other ways
            return Nobody;
        }
    }

    // The ball lies before a goal by what the others have seen, unless the teller's line stood still.
    bool ScoreGoal(const Member& teller, std::int64_t now)
    {
        constexpr float nearest = 30; // metres from the middle; the lines lie at 42
        const float rolled = _speed * float(now - _seen) / 1000;
        const bool isThere = Length(Flat(_ball)) + rolled > nearest || teller.track.HasGaps(now);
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
        if (!driver || !mayTell || now - _lastCatch < BallStays || !driver->track.IsLatelyAt(_ball, now))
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
            now - _room.MasterSince() >= MasterStays && Room::Speaks(teller, now) &&
            teller.track.IsLatelyAt(_ball, now, blastReach))
            _room.SetMaster(&teller, now);
    }

    void PassOn(const Member& master, const SharedObjectInfoParam& ball, std::int64_t now)
    {
        const std::int64_t time = PossibleTime(ball.Timestamp.Value(), now);
        if (time <= _seen) // of before another one touched it
            return;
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
