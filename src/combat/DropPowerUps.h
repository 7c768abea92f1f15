#pragma once
#include "combat/PowerUpsManager.h"
#include "engine/maths/Maths.h"

class MineScript;

class PowerUpsManager::PowerUpMineBasic : public PowerUp
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    float CalculateDamageToSend(float amount) const override; // adds the owner's perks
    std::string AbilityParams(CarScript& car) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;

protected:
    virtual MineScript* CreateMine(Vector3 /*place*/) const { return nullptr; }

private:
    float lifeTime = 0, damage = 0;
};

class PowerUpsManager::MineCommon : public PowerUpMineBasic
{
    MineScript* CreateMine(Vector3 place) const override;
};

class PowerUpsManager::MineSplash : public PowerUpMineBasic
{
    MineScript* CreateMine(Vector3 place) const override;
};

class PowerUpsManager::MineEMP : public PowerUpMineBasic
{
    MineScript* CreateMine(Vector3 place) const override;
};

class PowerUpsManager::Puddle : public PowerUp
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    std::string AbilityParams(CarScript& car) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;

private:
    virtual std::string_view Kind() const = 0; // template name
    float life = 0, timeEffect = 0;            // seconds: of the puddle, and of its effect on a car
};

class PowerUpsManager::OilPuddle : public Puddle
{
    std::string_view Kind() const override;
};

class PowerUpsManager::SlowPuddle : public Puddle
{
    std::string_view Kind() const override;
};

// Blast wave that damages other cars and pushes them aside.
class PowerUpsManager::Splash : public PowerUp
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;

private:
    float damage = 0, splashPower = 0;
};

// Makes the delivery truck and its trailer lurch sideways.
class PowerUpsManager::RageAbil : public PowerUp
{
public:
    void InitWithData(const ShopPowerUp& item, int level) override;
    void Action(CarScript& car, const std::vector<std::string>& texts) override;

private:
    bool vector = false; // true: to the left
};
