#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include <array>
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

// Somebody who has played for a while: his line gets better, his hand steadier, and he fires at whom he can hit.
// After some hundred rounds he drives as well as a test driver can.
class LearnedDriver : public SimpleDriver
{
public:
    int rounds = 40; // that he has played
    float Skill() const { return float(rounds) / float(rounds + 40); }

private:
    void OnStarted() override;
    void Drive(const Sight& seen) override;
    void UsePowerUps();
    float slip = 0; // degrees that he steers beside the line
    double slipsUntil = 0;
    std::array<double, 3> readyAt{}; // by slot: he needs a moment to see a chance
};

// Holds the arrow keys, sees what the camera shows of the road, up to 25 m, has never been here, and fires when he
// remembers to.
class NewcomerDriver : public TestDriver
{
public:
    NewcomerDriver() { reaction = 0.3f; }
    float sight = 25; // metres of the road that he looks at

private:
    void Drive(const Sight& seen) override;
    void OnDisabled() override;
    float SeenRoad(Vector3 place) const; // metres
    void UsePowerUps();
    std::array<float, 3> readyFor{}; // seconds, by slot
    int side = 0;                    // that he presses: -1 left, 1 right
    double holdsUntil = 0, decidesAt = 0;
};
