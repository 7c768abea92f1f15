#pragma once
#include "engine/core/Ref.h"
#include "profile/ShopItemObj.h"
#include <array>
#include <memory>

class PowerUpDial;
class CarScript;
class Driver;

// A participant's three power-ups: one that is fired, one that is dropped, one for the own car. Each use makes a short
// text (target, damage, place, time) from which every device shows the same thing.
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
        Driver* myDriver = nullptr; // the owner, who owns this too
        int index = 0;              // in the catalogue's list of its kind
        std::string icon;
        float count = 1; // charges left
        int maxCount = 1;
        float cooldown = 0;      // seconds
        float delay = 0;         // of the cooldown, left
        bool waitEnd = false;    // an effect lasts; the cooldown stands until it ends
        float boosterBonus = 0;  // share by which every cooldown is shortened
        Ref<PowerUpDial> button; // of the player at this device

        virtual void ActionBreak() { waitEnd = false; } // ends a lasting effect
        virtual float CalculateDamageToSend(float damage) const { return damage; }
        virtual void Update();
        virtual std::string AbilityParams(CarScript& car);
        virtual void ActionFromWeb(CarScript& car, const std::vector<std::string>& texts) { Action(car, texts); }
        void Action(CarScript& car, const std::string& text) { Action(car, std::vector{text}); }
        virtual void Action(CarScript& car, const std::vector<std::string>& texts);
        virtual void InitWithData(const ShopPowerUp& item, int level);
        virtual int Shots() const { return 1; } // of one charge

        std::string TryFire(CarScript& car); // the text of this use, or kUnavaible
        void DropReload();                   // the cooldown begins anew
        void Reload();                       // one charge
        void ReloadEffect();                 // on the button
        void UpdateButtonFillState();

    private:
        void SayToPlayer(const char* sound) const; // only if he is at this device
    };

    PowerUpsManager(int fire, int drop, int buff, int fireLevel, int dropLevel, int buffLevel, Driver& owner);
    ~PowerUpsManager();
    void ClearPowerUps(Driver& owner); // fresh ones
    static std::unique_ptr<PowerUp> GetPowerUp(const ShopPowerUp& item, int level);

    std::array<std::unique_ptr<PowerUp>, Count> powerups; // by PowerUpType
    std::array<int, Count> powUpsIndexes, powUpsLevels;

    void Update(); // each frame of play
    void UpdateButtonsFillState();
    void SetAbilButton(int slot, Ref<PowerUpDial> button);
    void ReloadAbility(int slot); // one charge, up to the limit
    void ReloadAbilityToMax(int slot);
    void RefreshReload(); // every cooldown begins anew, without the booster's share
    bool IsCanReload(int slot) const;
    bool IsCanUseAbility(int slot) const;

    // The kinds. Fired:
    class PowerUpFire;
    class RocketAbil;
    class TeslaAbil;
    class GatlingGun;
    class Gudok;
    // dropped:
    class PowerUpMineBasic;
    class MineCommon;
    class MineSplash;
    class MineEMP;
    class Puddle;
    class OilPuddle;
    class SlowPuddle;
    class Splash;
    class RageAbil;
    // for the own car:
    struct AddEffects;
    class PowerUpContinous;
    class Nitro;
    class AgresivNitro;
    class Shield;
    class Teleport;
    class NitroWithInvul;
};
