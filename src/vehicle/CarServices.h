#pragma once
// Access to higher-level modules for cars, controls and weapons: bots, level, HUD and settings.
// Implemented in hud/CarServices.cpp.
#include "engine/core/Ref.h"
#include "engine/drawing/Mesh.h"
#include "engine/maths/Maths.h"
#include <string>
#include <vector>

class CarScript;
class Driver;
class Object;
class PlayerInputReciver;
struct TrailPreset;

namespace CarServices
{
// --- bots outside of rounds
bool HasAutonomousBot(const CarScript& car);
void RespawnAutonomousBot(CarScript& car);
std::vector<Ref<Driver>> OpponentsOfAutonomousBot(const Object& car);

// --- the bot that drives a car; without a bot, nothing happens
void NotifyBotOfRam(CarScript& car, CarScript& rammer, float damage);
void NotifyBotOfDamage(CarScript& car, float damage);
bool IsSparedByZones(const CarScript& car); // see AI_Endless::IsSparedByZones

// --- level
bool IsOnScreen(Vector3 place);                        // near the visible area; always true outside of levels
Bounds CameraBounds();                                 // limits for the camera's focus point; empty: no limits
Vector3 RoadAhead(Vector3 place, float metres);        // further along the track; `place` without checkpoints
Vector3 OffRoad(Vector3 place);                        // vector from the middle of the track; zero without checkpoints
const std::vector<const TrailPreset*>* TrailPresets(); // for the surfaces of this level; null outside of levels

// --- HUD and controls
// Adds a health bar above the car, and its name if `shown`. Returns their panel, or null if `shown` is false. Without a
// HUD, adds nothing and returns null.
Object* AddTitle(CarScript& car, const std::string& text, const Color& color, bool shown);
enum class ControlType
{
    wheel,
    arrows,
    stick,
    stickDynamic,
    arrowsBig,
    maxValue
};
ControlType ControlScheme();
bool IsControlAutomove();                      // the car accelerates automatically
void DriveByKeys();                            // hides the touch controls, because the player uses keys or a gamepad
CarScript* ControlledCar();                    // the car that the HUD controls, or else the player's car; may be null
bool SwitchAutopilot(PlayerInputReciver& hub); // toggles a bot for the player's car; returns whether it drives
void ShowBrake(bool on);
void ShowSteering(bool held, float angle, float magnitud);
void UseAbility(int slot); // 0 fire, 1 drop, 2 buff; during the briefing, also a tap to start
void Pause();
}
