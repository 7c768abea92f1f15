#pragma once
#include "combat/ObjectCacheItem.h"
#include "combat/PowerUpsManager.h"

class Model;
class ShieldPuddleScript;

// What helps the own car.

struct PowerUpsManager::AddEffects
{
    static void ApplyNitro(CarScript& car, float power); // m/s that it brings
};

// A push forward, and a harder nose while it lasts.
class PowerUpsManager::AgresivNitro : public PowerUp
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;

private:
    float NitroPower = 0;
};

// The push alone. No item of the catalogue is one.
class PowerUpsManager::Nitro : public PowerUp
{
public:
    float NitroPower = 0; // m/s
    void Action(CarScript& car, const std::vector<std::string>&) override { AddEffects::ApplyNitro(car, NitroPower); }
};

// Lasts for a while. Its text tells when it began, so that it ends everywhere at the same time.
class PowerUpsManager::PowerUpContinous : public PowerUp
{
public:
    std::string AbilityParams(CarScript& car) override;
    static float StringParamToTimeShift(const std::string& text); // seconds since then
};

// Little comes through it.
class PowerUpsManager::Shield : public PowerUpContinous
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
    void Update() override;
    void ActionBreak() override;

private:
    float shieldTimer = 0, life = 0; // seconds: left, and in all
    Ref<ShieldPuddleScript> shield;
};

// To where the car would come back after a death, at full speed.
class PowerUpsManager::Teleport : public PowerUp
{
public:
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
};

// A weaker nitro that nobody can hit or see.
class PowerUpsManager::NitroWithInvul : public PowerUpContinous
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;

private:
    float NitroPower = 0;
};

// What is seen of a hidden car. When it goes back to the pool, its power-up begins to load.
class NitroInvul : public ObjectCacheNetItem
{
public:
    Ref<Model> ghost; // of the car
    Ref<PowerUpsManager::PowerUp> powerUpToReload;
    void Wrap(const CarScript& car);
    void OCShow() override;
    void OCHide() override;
};
