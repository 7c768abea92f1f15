#pragma once
// What combat asks of rooms above it: online play, and the rounds with a ball or a treasure. Only CombatNeighbours.cpp
// includes those rooms. As long as one of them does not stand, what is said there holds.
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"
#include <string>
#include <vector>

class CarScript;
class Damage;
class DamagerRootBarrel;
class DamagerRootNode;
class DamagerRootNodeBase;
class Driver;
class Object;
class ObjectCacheNetItem;

namespace CombatNeighbours
{
// --- online
bool IsSlave(const DamagerRootNodeBase& model);                                // another device simulates it
void SendDamage(const Damage& hit, const Driver& victim);                      // to the victim's device
void SendReciveDamage(DamagerRootNode& target, const Damage& hit);             // what was taken, and what is left
void SendTeslaSplashDamage(Object& from, Object& to, int owner, float damage); // one jump
void SendPowerUpUse(CarScript& car, int slot, const std::vector<std::string>& texts);
void SendDropObjectEnterCar(ObjectCacheNetItem& dropped);
void SendTreasureDrop(Vector3 place);
void SetNetworkSyncIndex(Object& barrel, int index);
bool LightBarrel(DamagerRootBarrel& barrel); // and tells the others; false when it belongs to another device

// --- the ball of trashball
bool IsTrashball();
Object* Ball();                                                // none in other rounds
void KickBall(Vector3 direction, Driver* kicker, float power); // by a weapon
bool CarriesBall(const Driver& driver);
void DropBall(CarScript& car); // if it carries it

// --- the treasure of the hunt
bool CarriesTreasure(const CarScript& car);
void DropTreasure(Vector3 place);
void TryToChangeTreasure(Driver& from, Driver& to); // a ram takes it away

// --- the delivery
void Rage(CarScript& truck, bool left); // shoves it and its trailer aside
void BlowHorn();                        // bots let go of it
void HeatTrailer(float amount);         // of the player's truck, which is told so
bool IsSpared(const CarScript& car);    // a bot that only just comes up from behind
}
