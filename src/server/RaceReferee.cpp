// Rules for online races: drivers pass all gates in order, and the best time wins.
#include "server/Referee.h"

namespace Dromvex::Server
{
using namespace Network;

class Race : public Referee
{
    using Referee::Referee;

    struct Progress
    {
        int gate = -1;         // index of the last gate, -1 before the first
        std::int64_t time = 0; // ms, when the car passed that gate
        int crossings = 0;     // of the finish line; the first one starts the race
    };
    std::map<const Member*, Progress> _progress;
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
    // missing, so that a single rejected report doesn't invalidate those after it. Before the start, only a car's first
    // gate counts, because other cars can push it across the line.
    bool PassGate(const Member& driver, const CheckpointParam& report, std::int64_t now)
    {
        const std::vector<Vector3>& gates = _room.Map().gates;
        const int count = int(gates.size()), gate = report.CheckPointIndex.Value();
        const std::int64_t time = report.Timestamp.Value();
        if (gate >= count || time > now + ClocksDiffer || !driver.track.IsAt(gates[std::size_t(gate)], time))
            return false;
        Progress& progress = _progress[&driver];
        if (progress.gate >= 0)
        {
            const int steps = (gate - progress.gate + count) % count;
            const float apart = Distance(gates[std::size_t(gate)], gates[std::size_t(progress.gate)]);
            const double driven = std::min(double(time - progress.time) / 1000, _room.Played(time)); // seconds
            if (steps < 1 || steps > 2 || driven < double(apart / Track::Fastest))
                return false;
            if (gate == count - 1 && _room.Played(time) < double(float(progress.crossings) * Lap() / Track::FastestLap))
                return false; // cars reach their top speed only for a moment, not for a whole lap
        }
        progress = {gate, time, progress.crossings + (gate == count - 1)};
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

    // Accepts a result if it is the time of the driver's last gate, or later for a driver who didn't finish. Before the
    // first driver has completed all laps, results only count if all others have left. Otherwise a false result in a
    // race of two would make the opponent the last driver, whose time then runs out.
    bool MayFinish(const Member& driver, const FinishedGameParam& report, std::int64_t now)
    {
        constexpr double differs = 0.2; // seconds
        const Progress& progress = _progress[&driver];
        const double time = double(report.Value.Value());
        if (_room.At(report.Index.Value()) != &driver || time <= _room.Played(progress.time) - differs ||
            time >= _room.Played(now + ClocksDiffer))
            return false;
        _isWon = _isWon || progress.crossings > _room.Laps();
        return _isWon || _room.Present() == 1;
    }

    bool HasClock() const override { return false; }
};

std::unique_ptr<Referee> RaceReferee(Room& room)
{
    return std::make_unique<Race>(room);
}
}
