#pragma once
#include "combat/ObjectCacheItem.h"
#include "combat/PowerUpsManager.h"

class Model;
class ShieldPuddleScript;

struct PowerUpsManager::AddEffects
{
    static void ApplyNitro(CarScript& car, float power); // power: added speed, m/s
};

// Pushes the car forward. While the nitro lasts, the car's collisions do more damage.
class PowerUpsManager::AgresivNitro : public PowerUp
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;

private:
    float NitroPower = 0;
};

// Only pushes the car forward. Not used: the shop sells AgresivNitro.
class PowerUpsManager::Nitro : public PowerUp
{
public:
    float NitroPower = 0; // m/s
    void Action(CarScript& car, const std::vector<std::string>&) override { AddEffects::ApplyNitro(car, NitroPower); }
};

// Base of power-ups with a lasting effect. AbilityParams contains the activation time, so that the effect ends
// simultaneously on all devices.
class PowerUpsManager::PowerUpContinous : public PowerUp
{
public:
    std::string AbilityParams(CarScript& car) override;
    static float StringParamToTimeShift(const std::string& text); // seconds since the activation
};

// Absorbs most of the damage that the car takes.
class PowerUpsManager::Shield : public PowerUpContinous
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
    void Update() override;
    void ActionBreak() override;

private:
    float shieldTimer = 0, life = 0; // seconds: remaining, total
    Ref<ShieldPuddleScript> shield;
};

// Moves the car to the point where it would respawn. The car keeps its speed.
class PowerUpsManager::Teleport : public PowerUp
{
public:
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
};

// Weaker nitro that also makes the car invulnerable and hard to see.
class PowerUpsManager::NitroWithInvul : public PowerUpContinous
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;

private:
    float NitroPower = 0;
};

// Semi-transparent model that replaces a car during stealth. The power-up's cooldown starts when this object returns to
// the pool.
class NitroInvul : public ObjectCacheNetItem
{
public:
    Ref<Model> ghost;
    Ref<PowerUpsManager::PowerUp> powerUpToReload;
    void Wrap(const CarScript& car);
    void OCShow() override;
    void OCHide() override;
};
