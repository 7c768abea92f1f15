#pragma once
#include "ai/AI_Race.h"

class RaceCheckpoint;

// An autopilot on a car that works without a round: it finds the other autopilots of the scene by itself, fires
// directly and respawns anywhere on the road. Only test scenes use it. If a car in a race has a disabled one, the race
// enables it when the driver has finished.
class AI_Autonom : public AI_Race
{
public:
    bool runBot = true;
    Ref<CarScript> myCar;

    void EnteredCheckpoint(RaceCheckpoint& checkpoint); // the race isn't notified
    void Respawn();
    void RecalculatePath(); // to a random point

    std::vector<Ref<Driver>> CompletePlayers() override; // created on first use
    CarScript* car() override { return myCar.Get(); }
    void OnFrame() override;
    const std::vector<Ref<Driver>>& GetPlayers() override { return players = CompletePlayers(); }
    std::vector<Ref<Driver>> GetRacers() override { return CompletePlayers(); }
    void LaunchRocket() override;
    void LaunchMine() override;

protected:
    virtual std::vector<const Object*> PlacesToReturn() const; // positions on the road

private:
    void OnEnabled() override;
    void TryUse(PowerUpType slot);

    std::vector<std::shared_ptr<Driver>> localDrivers;
    Ref<RaceCheckpoint> wasCheckpoint;
};
