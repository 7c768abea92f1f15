#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <vector>

class CarScript;
class Graph;

// The centre line of a level's road, built from its way points, and a faster racing line.
class TestRoad
{
public:
    explicit TestRoad(const Graph& roads);
    int Nearest(Vector3 place) const;
    Vector3 Ahead(Vector3 place, float metres, bool fastLine) const; // `metres` further along the road
    float Bend(Vector3 place, float metres) const; // degrees that the racing line turns within that distance
    int Count() const { return int(middle.size()); }

private:
    std::vector<Vector3> middle, line;
    mutable int last = 0; // last result of Nearest: the search starts there
};

// Base class of simulated players. They react with a delay.
class TestDriver : public Component
{
public:
    float reaction = 0.15f; // seconds
    int laps = -1;          // -1 until the car first crosses the start line
    std::vector<float> lapTimes;
    int wallHits = 0;       // not counting light scrapes
    bool knowsBrake = true; // reverses when stuck

protected:
    struct Sight
    {
        double time;
        Vector3 place;
        float heading, speed;
    };
    virtual void Drive(const Sight& seen) = 0;
    void OnStarted() override;
    void OnFrame() override;
    void OnContactBegan(const Contact& hit) override;
    void CountLaps();
    bool IsBacking(float speed); // true while reversing after being stuck
    Ref<CarScript> car;
    std::unique_ptr<TestRoad> road;

private:
    std::vector<Sight> seen;
    int lastPoint = -1;
    double lapBegan = 0;
    float stuck = 0, backs = 0; // seconds
};

// An experienced driver: follows the racing line.
class SimpleDriver : public TestDriver
{
public:
    float speed = 1; // fraction of the top speed
    float nitro = 0; // m/s per nitro boost; 0: no nitro

protected:
    void Drive(const Sight& seen) override;

private:
    double nextNitro = 0;
};
