#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <vector>

class CarScript;
class Graph;

// The middle of a level's road, from its way points, and a faster line through it.
class TestRoad
{
public:
    explicit TestRoad(const Graph& roads);
    int Nearest(Vector3 place) const;
    Vector3 Ahead(Vector3 place, float metres, bool fastLine) const; // along the road from there
    float Bend(Vector3 place, float metres) const;                   // degrees that the fast line turns on the way
    int Count() const { return int(middle.size()); }

private:
    std::vector<Vector3> middle, line;
    mutable int last = 0; // nearest one
};

// Drivers with hands and eyes of people, to measure how cars feel. They see the road as it was a moment ago.
class TestDriver : public Component
{
public:
    float reaction = 0.15f; // seconds
    int laps = -1;          // the start line makes it 0
    std::vector<float> lapTimes;
    int wallHits = 0;       // harder than a scrape
    bool knowsBrake = true; // and backs out of walls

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
    bool IsBacking(float speed); // out of a wall
    Ref<CarScript> car;
    std::unique_ptr<TestRoad> road;

private:
    std::vector<Sight> seen;
    int lastPoint = -1;
    double lapBegan = 0;
    float stuck = 0, backs = 0; // seconds
};

// Practised: knows where the road goes, and cuts its bends.
class SimpleDriver : public TestDriver
{
public:
    float speed = 1; // share of the top speed that he uses
    float nitro = 0; // m/s that each of his boosts brings; 0: he has none

protected:
    void Drive(const Sight& seen) override;

private:
    double nextNitro = 0;
};
