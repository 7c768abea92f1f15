#pragma once
#include "ai/AI_Race.h"
#include "vehicle/CarScript.h"

class RaceCheckpoint;

// Drives the car that it is attached to, without a round: the other autopilots in the scene are its opponents, it uses
// its power-ups directly and respawns anywhere on the road. Only test scenes use it. When a driver finishes a race, the
// race would enable this component on the car, but no car in the game has it.
class AI_Autonom : public AI_Race
{
public:
    bool runBot = true;
    Ref<CarScript> myCar;

    void EnteredCheckpoint(RaceCheckpoint& checkpoint); // called by the checkpoint, which doesn't notify the race
    void Respawn();
    void RecalculatePath(); // plans a route to a random point

    std::vector<Ref<Driver>> CompletePlayers() override; // drivers of all autopilots in the scene, created on first use
    CarScript* car() override { return myCar.Get(); }
    void OnFrame() override;
    const std::vector<Ref<Driver>>& GetPlayers() override { return players = CompletePlayers(); }
    std::vector<Ref<Driver>> GetRacers() override { return CompletePlayers(); }
    void LaunchRocket() override;
    void LaunchMine() override;

protected:
    virtual std::vector<const Object*> PlacesToReturn() const; // objects at which the car can respawn

private:
    void OnEnabled() override;
    void TryUse(PowerUpType slot);

    std::vector<std::shared_ptr<Driver>> localDrivers;
    Ref<RaceCheckpoint> wasCheckpoint;
};
