#pragma once
// Base for combat tests: a round with four cars far apart on an empty plain. They have 100 health, and don't move.
#include "../modes/Rounds.h"
#include "app/Constants.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "combat/PowerUpsManager.h"
#include "engine/physics/Body.h"
#include "profile/PlayerScript.h"
#include "vehicle/CarScript.h"

class PlainFight : public GameMissionController
{
    const std::vector<Ref<Driver>>& GetRacers() override;
    std::vector<Ref<Driver>> racers;
};

struct Fight : WithRound
{
    void SetUp() override;
    CarScript& Car(int player) { return *round->players[std::size_t(player)]->currentCar; }
    DamagerRootNode& Health(int player) { return *Car(player).GetRootNode(); }
    void Hit(int victim, float amount, DamageType type = DamageType::rocket, int by = 1)
    {
        Damage::SendDamage(amount, by, Health(victim), type);
    }
    void Place(int player, Vector3 at, float yaw = 0, float speed = 0); // m/s, forward
    // Equips a new power-up and uses it. `kind` is its index in the catalogue.
    PowerUpsManager::PowerUp& Use(int player, PowerUpType type, int kind);
    Ref<GameMissionController> round;
};
