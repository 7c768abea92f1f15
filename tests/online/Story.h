#pragma once
// Compares what players saw in a round, based on the facts that each game has logged: did all of them see the same?
#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <string>
#include <vector>

struct Fact // valid until the next fact with the same name
{
    double time = 0; // ms of the shared clock
    std::string word = "none";
    double x = 0, z = 0;

    bool operator==(const Fact& other) const
    {
        constexpr double same = 3; // metres
        return word == other.word && std::hypot(x - other.x, z - other.z) <= same;
    }
};
using Facts = std::map<std::string, std::vector<Fact>>; // by name: "ball", "place-3"

struct Agreement
{
    double watched = 0, differed = 0; // seconds; the usual latency doesn't count as a difference
    double longest = 0;               // longest difference between two games, in seconds
    std::string about;
    double Share() const { return watched > 0 ? 100 * differed / watched : 0; } // percent
};

class Story
{
public:
    std::map<std::string, Agreement> kinds; // "place" for all places

    // Compares two games at all times for which isOnTime returns true.
    void Compare(const Facts& one, const Facts& other, const std::function<bool(double)>& isOnTime)
    {
        for (const auto& [name, facts] : one)
            CompareFact(name, facts, other.contains(name) ? other.at(name) : std::vector<Fact>(), isOnTime);
        for (const auto& [name, facts] : other)
            if (!one.contains(name))
                CompareFact(name, {}, facts, isOnTime);
    }

private:
    static Fact At(const std::vector<Fact>& facts, double time)
    {
        const auto next = std::ranges::upper_bound(facts, time, {}, &Fact::time);
        return next == facts.begin() ? Fact() : next[-1];
    }
    void CompareFact(const std::string& name, const std::vector<Fact>& one, const std::vector<Fact>& other,
                     const std::function<bool(double)>& isOnTime)
    {
        constexpr double step = 0.1, onItsWay = 1; // seconds: on a bad connection a message may be lost once
        Agreement& kind = kinds[name.substr(0, name.find('-'))];
        double first = 1e300, last = 0, differs = 0;
        for (const auto* facts : {&one, &other})
            if (!facts->empty())
                first = std::min(first, facts->front().time), last = std::max(last, facts->back().time);
        for (double time = first; time <= last; time += step * 1000)
        {
            if (!isOnTime(time))
                continue;
            kind.watched += step;
            const Fact here = At(one, time), there = At(other, time);
            differs = here == there ? 0 : differs + step;
            kind.differed += differs > onItsWay ? step : 0;
            if (differs > kind.longest)
                kind.longest = differs, kind.about = name + " is " + here.word + " and " + there.word;
        }
    }
};
