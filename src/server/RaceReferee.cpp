// Rules for online races: drivers pass all gates in order, and the best time wins.
#include "server/Referee.h"

namespace Dromvex::Server
{
using namespace Network;

class Race : public Referee
{
    using Referee::Referee;

    struct Way
    {
        int gate = -1;         // index of the last gate, -1 before the first
        std::int64_t time = 0; // ms, when the car passed that gate
        int crossings = 0;     // of the finish line; the first one starts the race
    };
    std::map<const Member*, Way> _ways;
    bool _isWon = false;

    Recipients Judge(Member& sender, const MainParam& action, std::int64_t now) override
    {
        if (const auto* gate = dynamic_cast<const CheckpointParam*>(&action))
            return PassGate(sender, *gate, now) ? Others : Nobody;
        if (const auto* finish = dynamic_cast<const FinishedGameParam*>(&action))
        {
            if (!MayFinish(sender, *finish, now))
                return Nobody;
            sender.finished = now;
            return All;
        }
        return Nobody;
    }

    // Accepts a gate if the car was there, in the right order, and not sooner than a car can get there. One gate may be
    // missing, as the clients only count laps at the last one. Before the start, only a car's first gate counts,
    // because others may push it across the line.
    bool PassGate(const Member& driver, const CheckpointParam& word, std::int64_t now)
    {
        const std::vector<Vector3>& gates = _room.Map().gates;
        const int count = int(gates.size()), gate = word.CheckPointIndex.Value();
        const std::int64_t time = word.Timestamp.Value();
        if (gate >= count || time > now + ClocksDiffer || !driver.track.IsAt(gates[std::size_t(gate)], time))
            return false;
        Way& way = _ways[&driver];
        if (way.gate >= 0)
        {
            const int steps = (gate - way.gate + count) % count;
            const float apart = Distance(gates[std::size_t(gate)], gates[std::size_t(way.gate)]);
            const double driven = std::min(double(time - way.time) / 1000, _room.Played(time)); // seconds
            if (steps < 1 || steps > 2 || driven < double(apart / Track::Fastest))
                return false;
            if (gate == count - 1 && _room.Played(time) < double(float(way.crossings) * Lap() / Track::FastestLap))
                return false; // cars reach their top speed only for a moment, not for a whole lap
        }
        way = {gate, time, way.crossings + (gate == count - 1)};
        return true;
    }

    float Lap() const // metres
    {
        const std::vector<Vector3>& gates = _room.Map().gates;
        float length = Distance(gates.back(), gates.front());
        for (std::size_t i = 1; i < gates.size(); ++i)
            length += Distance(gates[i - 1], gates[i]);
        return length;
    }

    // The result must be the time of the last gate, or later if the driver didn't finish. Nobody can finish before a
    // driver has completed all laps, unless the others have left. Otherwise a false result in a race of two would make
    // the opponent the last driver, whose time then runs out.
    bool MayFinish(const Member& driver, const FinishedGameParam& word, std::int64_t now)
    {
        constexpr double differs = 0.2; // seconds
        const Way& way = _ways[&driver];
        const double time = double(word.Value.Value());
        if (_room.At(word.Index.Value()) != &driver || time <= _room.Played(way.time) - differs ||
            time >= _room.Played(now + ClocksDiffer))
            return false;
        _isWon = _isWon || way.crossings > _room.Laps();
        return _isWon || _room.Present() == 1;
    }

    bool HasClock() const override { return false; }
};

std::unique_ptr<Referee> RaceReferee(Room& room)
{
    return std::make_unique<Race>(room);
}
}
