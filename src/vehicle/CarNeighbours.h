#pragma once
// What cars and their controls ask of rooms above them: combat, bots, HUD, settings. Only CarNeighbours.cpp includes
// those rooms. As long as one of them does not stand, what is said there holds.
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"
#include <span>
#include <string>

class CarScript;
class DamagerRootNode;
class Driver;
class GUIinGame2;
class InvulCar;
class MultiplayerAgentCar;
class Object;
class PlayerInputReciver;
class ShopGear;
enum class DamageType;

namespace CarNeighbours
{
// --- health
DamagerRootNode* FindHealth(Object& car);
void SwitchHealth(CarScript& car, bool on);
bool IsDead(const CarScript& car);
void SetGears(CarScript& car, std::span<const ShopGear* const> gears,
              std::span<const int> levels); // armour and ram damage
void ReleasePart(Object& part);             // of the car, before it is taken off
void SetBotHealth(CarScript& car, float factor);
bool TakeMassUpdate(CarScript& car); // parts came or went: its centre of mass is to be set again
void BeginDeath(CarScript& car, bool isFromNet);
bool IsSilentDeath(const CarScript& car);
void MarkDeepDeath(CarScript& car);
void Kill(CarScript& car, DamageType reason, int blamed); // whatever health it has
void CreditDeath(CarScript& car);
void RestoreHealth(CarScript& car);
int LastTouchCar(const CarScript& car);    // participant, or -1
int LastDamageMaker(const CarScript& car); // participant, or -1
Ref<InvulCar> AddInvul(Object& car);
void StartInvul(CarScript& car);
void AddOil(CarScript& car, float seconds);

// --- effects
enum class Spark
{
    Metal,
    CarToWall,
    Tire,
    Wood,
    Barrel
};
void ShowSpark(Spark kind, Vector3 position, const Quaternion& rotation);
void ShowWaterDeath(Vector3 position);
void ShowRespawnDial(CarScript& car);
Object* AddTitle(CarScript& car, const std::string& text, const Color& color, bool shown); // gives its panel

// --- bots that drive without a round
bool IsAlone(const CarScript& car); // one of them drives it
void RespawnAlone(CarScript& car);

// --- online
MultiplayerAgentCar* AgentOf(const CarScript& car);
bool IsMaster(const CarScript& car); // this device simulates it
void AddNetProblemIndicator(CarScript& car);

// --- the player's side
enum class ControlType
{
    wheel,
    arrows,
    stick,
    stickDynamic,
    arrowsBig
};
ControlType ControlScheme();
bool IsControlAutomove();                      // the car gives gas by itself
bool IsFlip();                                 // mirrored, for left-handed play
CarScript* ControlledCar();                    // that the HUD steers
bool SwitchAutopilot(PlayerInputReciver& hub); // a bot drives the player's car, or no longer
void ShowBrake(bool on);
void ShowSteering(bool held, float angle);
void UseAbility(int slot);
void Pause();
}
