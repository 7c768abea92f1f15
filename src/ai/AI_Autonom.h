#pragma once
#include "ai/AI_Race.h"

class RaceCheckpoint;

// Sits on a car and drives it without asking a round: it knows the other autopilots of the scene, fires by itself and
// comes back anywhere on the road. A car may carry one switched off; a race switches it on when its driver has
// finished.
class AI_Autonom : public AI_Race
{
public:
    bool runBot = true;
    Ref<CarScript> myCar;

    void EnteredCheckpoint(RaceCheckpoint& checkpoint); // the race does not hear of it
    void Respawn();
    void RecalculatePath(); // to anywhere

    std::vector<Ref<Driver>> CompletePlayers() override; // made at first use
    CarScript* car() override { return myCar.Get(); }
    void OnFrame() override;
    const std::vector<Ref<Driver>>& GetPlayers() override { return players = CompletePlayers(); }
    std::vector<Ref<Driver>> GetRacers() override { return CompletePlayers(); }
    void LaunchRocket() override;
    void LaunchMine() override;

protected:
    virtual std::vector<const Object*> PlacesToReturn() const; // on the road

private:
    void OnEnabled() override;
    void TryUse(PowerUpType slot);

    std::vector<std::shared_ptr<Driver>> localDrivers;
    Ref<RaceCheckpoint> wasCheckpoint;
};
