#pragma once
// What cars and their controls ask of rooms above them: bots, HUD, settings. Only CarNeighbours.cpp
// includes those rooms.
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"
#include <string>

class CarScript;
class Object;
class PlayerInputReciver;

namespace CarNeighbours
{
// --- bots that drive without a round
bool IsAlone(const CarScript& car); // one of them drives it
void RespawnAlone(CarScript& car);

// --- the player's side
Object* AddTitle(CarScript& car, const std::string& text, const Color& color, bool shown); // gives its panel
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
CarScript* ControlledCar();                    // that the HUD steers
bool SwitchAutopilot(PlayerInputReciver& hub); // a bot drives the player's car, or no longer
void ShowBrake(bool on);
void ShowSteering(bool held, float angle);
void UseAbility(int slot);
void Pause();
}
