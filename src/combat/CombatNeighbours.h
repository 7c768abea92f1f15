#pragma once
// What combat asks of the rounds with a ball, a treasure or a truck. As long as one of them does not stand, what
// CombatNeighbours.cpp says holds.
#include "engine/maths/Maths.h"

class CarScript;
class Driver;
class Object;

namespace CombatNeighbours
{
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
