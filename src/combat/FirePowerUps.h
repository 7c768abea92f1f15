#pragma once
#include "combat/ObjectCacheBullet.h"
#include "combat/PowerUpsManager.h"
#include <deque>

class PowerUpsManager::PowerUpFire : public PowerUp
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    float CalculateDamageToSend(float amount) const override; // adds the owner's perks
    std::string AbilityParams(CarScript& car) override;
    virtual DamageType MyDamageType() const { return DamageType::rocket; }

protected:
    virtual ObjectCacheBullet::Aim FindTarget(const CarScript& car) const;
    virtual float TimeShift() const { return 0; } // seconds from now until this shot is launched
    void Launch(Object* bullet, CarScript& car, const std::string& text) const;

private:
    float damage = 0;
};

class PowerUpsManager::RocketAbil : public PowerUpFire
{
public:
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
};

class PowerUpsManager::TeslaAbil : public PowerUpFire
{
public:
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
    DamageType MyDamageType() const override { return DamageType::tesla; }
};

// Fires five volleys of two bullets. Each bullet chooses its own target.
class PowerUpsManager::GatlingGun : public PowerUpFire
{
public:
    static constexpr int SHOOT_ARRAY_COUNT = 5, SHOOT_PER_ARRAY_COUNT = 2;
    static constexpr float SHOOT_DELTHA_TIME = 0.2f; // seconds between volleys

    void Update() override;
    void ActionBreak() override;
    void ActionFromWeb(CarScript& car, const std::vector<std::string>& texts) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
    void StartGatlingFire(); // fires a burst without pausing the cooldown
    int Shots() const override { return SHOOT_ARRAY_COUNT * SHOOT_PER_ARRAY_COUNT; }
    DamageType MyDamageType() const override { return DamageType::gatling; }

private:
    ObjectCacheBullet::Aim FindTarget(const CarScript& car) const override;
    float TimeShift() const override { return timeShiftValue; }
    void Volley(CarScript& car);
    void AddShoots(const std::vector<std::string>& texts);
    void LaunchGatling(const std::string& text) const;
    void SpinBarrels(bool on) const;

    struct ShootRoutineNode
    {
        std::string param;
        double launchTime; // Clock::Now
    };
    std::deque<ShootRoutineNode> shootsList;
    bool _isOnFireMode = false;
    int _shootCount = 0;
    float _curTime = 0, timeShiftValue = 0;
};

// The delivery truck's horn. Keeps bots from ramming it for a while.
class PowerUpsManager::Gudok : public PowerUp
{
public:
    void Action(CarScript& car, const std::vector<std::string>& texts) override;
};
