#pragma once
#include "engine/core/Ref.h"
#include "profile/ShopItemObj.h"
#include <array>
#include <memory>

class PowerUpDial;
class CarScript;
class Driver;

// The three power-ups of a participant: one to fire, one to drop, one that helps the driver's own car. Most of
// them create a short text when used (target, damage, position, time), from which all devices show the same effect.
class PowerUpsManager
{
public:
    using PowerUpType = ::PowerUpType;
    static constexpr int Count = 3;
    static constexpr char kParamsSeparator = '&';
    static constexpr const char *kActivation = "Activation", *kUnavaible = "unavaible";

    class PowerUp : public Referable
    {
    public:
        Driver* myDriver = nullptr; // owner of this power-up
        int index = 0;              // index into the shop's list for this slot
        std::string icon;
        int count = 1, maxCount = 1; // charges
        float cooldown = 0;          // seconds
        float delay = 0;             // seconds left of the cooldown
        bool waitEnd = false;        // an effect is active; the cooldown waits for its end
        float boosterBonus = 0;      // fraction by which a booster shortens the cooldown
        Ref<PowerUpDial> button;     // in the local player's HUD, null for other drivers

        virtual void ActionBreak() { waitEnd = false; } // ends an active effect early
        virtual float CalculateDamageToSend(float damage) const { return damage; }
        virtual void Update();
        virtual std::string AbilityParams(CarScript& car);
        virtual void ActionFromWeb(CarScript& car, const std::vector<std::string>& texts) { Action(car, texts); }
        void Action(CarScript& car, const std::string& text) { Action(car, std::vector{text}); }
        virtual void Action(CarScript& car, const std::vector<std::string>& texts);
        virtual void InitWithData(const ShopPowerUp& item, int level);
        virtual int Shots() const { return 1; } // shots per charge

        std::string TryFire(CarScript& car); // returns the text for Action, or kUnavaible
        void DropReload();                   // restarts the cooldown
        void Reload();                       // adds a charge
        void ReloadEffect();                 // updates the button after a new charge
        void UpdateButtonFillState();

    private:
        void PlaySoundForPlayer(const char* sound) const;
    };

    PowerUpsManager(int fire, int drop, int buff, int fireLevel, int dropLevel, int buffLevel, Driver& owner);
    ~PowerUpsManager();
    void ClearPowerUps(Driver& owner); // creates new power-ups
    static std::unique_ptr<PowerUp> GetPowerUp(const ShopPowerUp& item, int level);

    std::array<std::unique_ptr<PowerUp>, Count> powerups; // indexed by PowerUpType
    std::array<int, Count> powUpsIndexes, powUpsLevels;

    void Update(); // call once per frame during play
    void UpdateButtonsFillState();
    void SetAbilButton(int slot, Ref<PowerUpDial> button);
    void ReloadAbility(int slot); // adds a charge, up to the maximum
    void ReloadAbilityToMax(int slot);
    void RefreshReload(); // restarts all cooldowns, ignoring the booster
    bool IsCanReload(int slot) const;
    bool IsCanUseAbility(int slot) const;

    // Power-ups to fire
    class PowerUpFire;
    class RocketAbil;
    class TeslaAbil;
    class GatlingGun;
    class Gudok;
    // Power-ups to drop
    class PowerUpMineBasic;
    class MineCommon;
    class MineSplash;
    class MineEMP;
    class Puddle;
    class OilPuddle;
    class SlowPuddle;
    class Splash;
    class RageAbil;
    // Power-ups for the driver's own car
    struct AddEffects;
    class PowerUpContinous;
    class Nitro;
    class AgresivNitro;
    class Shield;
    class Teleport;
    class NitroWithInvul;
};
