#pragma once
#include "engine/core/Component.h"
#include "modes/RoundView.h"

class CarScript;
class Graph;

// Cars on a level without a round: as many as whoever started the game asked for. The player has the first one, unless
// all of them drive by themselves.
class TestDrive : public Component, public RoundView
{
public:
    std::vector<Ref<CarScript>> cars;

    bool IsRound() const override { return true; }
    CarScript* MyCar() const override;
    void RespawnCar(CarScript& car) override; // on the road, near where it was

private:
    void OnCreated() override;
    void OnStarted() override;
    void AddCar(int number);
};

// Follows the level's way points as well as a beginner does.
class SimpleDriver : public Component
{
public:
    float speed = 1; // share of the top speed that it uses
private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<CarScript> car;
    Ref<Graph> roads;
    int next = -1;   // way point
    float stuck = 0; // seconds without getting on
    float backs = 0; // seconds left
};
