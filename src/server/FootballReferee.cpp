// Rules for online car football and hockey: who controls the ball, and when a goal counts.
#include "server/Referee.h"

namespace Dromvex::Server
{
using namespace Network;

static constexpr int GoalScene = 8000;  // ms, minimum time between two goals; celebration and kick-off take 7 s
static constexpr int BallStays = 300;   // ms after a catch until another player can catch the ball
static constexpr int MasterStays = 200; // ms until a touch can change the master again
// Metres from the centre of the field. Further out, the ball is near a goal. The goals are at 42.
static constexpr float BeforeGoal = 30;

class Football : public Referee
{
    using Referee::Referee;

    Vector3 _ball{0};                 // metres; the centre of the field is 0
    float _speed = 0;                 // m/s, of the ball
    bool _isPlausible = true;         // false if the ball can't have reached its last reported position
    std::int64_t _ballTime = 0;       // ms, time of the position in _ball
    Vector3 _beforeJump{0};           // position of the ball before its last jump, see PassOn
    std::int64_t _jumpTime = 0;       // ms, time of that jump
    const Member* _carrier = nullptr; // last player who caught the ball
    std::int64_t _lastCatch = 0, _lastGoal = 0;
    struct Distrust
    {
        std::int64_t lasts = 5000, until = 0; // ms: length of the next distrust, which doubles; end of the current one
    };
    // If a master reports an impossible position of the ball, the catches and touches that it reports are ignored for a
    // while.
    std::map<const Member*, Distrust> _distrusted;
    RateLimit _goalsAllowed{1 / 12., 4}; // a good player alone on the field scores every 14 s

    Recipients Judge(Member& sender, const MainParam& action, std::int64_t now) override
    {
        const bool isMaster = _room.IsMaster(sender);
        switch (action.ActionType())
        {
        case Type::FootballGoal:
            return isMaster && ScoreGoal(sender, now) ? All : Nobody;
        case Type::FootballCatch:
            return Catch(sender, _room.At(As<FootballCatchParam>(action).Driver.Value()), now) ? All : Nobody;
        case Type::FootballKick: // another player may have taken the ball in the meantime
            return (_carrier ? _carrier == &sender : sender.track.WasRecentlyNear(_ball, now)) ? Others : Nobody;
        case Type::DriverFinishedGame: // the master ends the round for both teams
        case Type::ServerFinishedGame:
            // Counts for IsOver() even if the action is rejected: a player whose opponents have left finishes early.
            sender.finished = now;
            if (!isMaster || !_room.At(As<FinishedGameParam>(action).Index.Value()) || _room.TimeLeft() >= 1)
                return Nobody;
            for (int place = 0; Member* const member = _room.At(place); ++place)
                member->finished = now;
            return All;
        default: // FootballKickExplosion could put the ball anywhere; clients become master to push it instead
            return Nobody;
        }
    }

    // A goal counts only if the ball can have rolled near a goal since its last report, or if the master's connection
    // had stalled.
    bool ScoreGoal(const Member& sender, std::int64_t now)
    {
        const float rolled = _speed * float(now - _ballTime) / 1000;
        const bool isNearGoal = _isPlausible && Length(Flat(_ball)) + rolled > BeforeGoal;
        if (_room.Played(now) < 0 || now - _lastGoal < GoalScene || !(isNearGoal || sender.track.HasGaps(now)) ||
            !_goalsAllowed.Use(now))
            return false;
        _lastGoal = now;
        _ball = Vector3(0), _speed = 0;
        _room.StopClock(8); // seconds, like GoalScene
        return true;
    }

    bool Catch(Member& sender, const Member* driver, std::int64_t now)
    {
        const bool mayTell = driver == &sender || _room.IsMaster(sender);
        if (!driver || !mayTell || now < _distrusted[&sender].until || now - _lastCatch < BallStays ||
            !driver->track.WasRecentlyNear(_ball, now))
            return false;
        _lastCatch = now;
        _carrier = driver;
        if (!_room.IsMaster(sender))
            _room.SetMaster(&sender, now); // before the catch is sent, so that the others already follow the new master
        return true;
    }

    void Take(Member& sender, const INetworkRequest& request, std::int64_t now) override
    {
        constexpr float blastReach = 50; // metres from the shooter to a ball that an explosion pushes
        const bool isMaster = _room.IsMaster(sender);
        if (request.OperationCode() == Request::SharedObjectInfo && isMaster)
            PassOn(sender, static_cast<const SharedObjectInfoRequest&>(request).SharedObjectInfo, now);
        if (request.OperationCode() == Request::SharedObjectCollision && !isMaster &&
            static_cast<const SharedObjectCollisionRequest&>(request).Collided.Value() &&
            now - _room.MasterSince() >= MasterStays && now >= _distrusted[&sender].until &&
            Room::IsResponding(sender, now) && sender.track.WasRecentlyNear(_ball, now, blastReach))
            _room.SetMaster(&sender, now);
    }

    // Returns false if the ball appears in front of a goal without having rolled there. Differences of some metres are
    // normal: clients see the ball at slightly different positions, and with a lossy connection, a player can touch it
    // far from where the others see it.
    bool IsPlausible(const Member& master, Vector3 to, std::int64_t time, std::int64_t now) const
    {
        if (Length(Flat(to)) < BeforeGoal)
            return true;
        constexpr float touches = 10; // metres from a car to the ball that it touches
        const float tolerance = master.track.WasRecentlyNear(to, now, touches) ? 25 : 12; // metres
        // ms; limits how long the ball is assumed to have rolled since its last report. A moving ball is reported many
        // times per second, unless the connection stalls. A resting one isn't reported at all.
        constexpr std::int64_t unseen = 500;
        const float rolled = _speed * float(std::min(time - _ballTime, unseen)) / 1000;
        if (Distance(Flat(to), Flat(_ball)) < tolerance + rolled)
            return true;
        constexpr std::int64_t late = 1000; // ms; other clients may still touch the ball where it was before a jump
        return time - _jumpTime < late && Distance(Flat(to), Flat(_beforeJump)) < tolerance;
    }

    void PassOn(const Member& master, const SharedObjectInfoParam& ball, std::int64_t now)
    {
        const std::int64_t time = PossibleTime(ball.Timestamp.Value(), now);
        if (time <= _ballTime) // older than the last report, maybe from the previous master
            return;
        _isPlausible = IsPlausible(master, ball.Position.Value(), time, now) || master.track.HasGaps(now);
        if (!_isPlausible)
        {
            // After a goal, some clients still see the ball there.
            if (_room.Played(now) < 0 || now - _lastGoal < GoalScene)
                return;
            Distrust& distrust = _distrusted[&master];
            distrust.until = now + distrust.lasts, distrust.lasts *= 2;
            _room.SetNextMaster(now);
            return;
        }
        constexpr float jump = 25; // metres
        if (Distance(Flat(ball.Position.Value()), Flat(_ball)) > jump)
            _beforeJump = _ball, _jumpTime = time;
        _ballTime = time;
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
