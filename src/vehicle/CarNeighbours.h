#pragma once
// What cars, their controls and weapons ask of rooms above them: bots, level, HUD, settings. Only
// hud/CarNeighbours.cpp includes those rooms.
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

namespace CarNeighbours
{
// --- bots that drive without a round
bool IsAlone(const CarScript& car); // one of them drives it
void RespawnAlone(CarScript& car);
std::vector<Ref<Driver>> OpponentsAlone(const Object& car); // of the bot that drives it

// --- the bot at a car's wheel, if any
void TellBotOfRam(CarScript& car, CarScript& rammer, float damage);
void TellBotOfDamage(CarScript& car, float damage);
bool IsSparedByZones(const CarScript& car); // places that kill let it live

// --- the level
bool IsOnScreen(Vector3 place);                        // near what the camera looks at; everywhere, outside of levels
Bounds CameraBounds();                                 // empty: it looks anywhere
Vector3 RoadAhead(Vector3 place, float metres);        // in races; the same place elsewhere
Vector3 OffRoad(Vector3 place);                        // in races, from the middle of the road to there
const std::vector<const TrailPreset*>* TrailPresets(); // for the surfaces of this level; none outside of levels

// --- the player's side
Object* AddTitle(CarScript& car, const std::string& text, const Color& color, bool shown); // gives its panel
enum class ControlType
{
    wheel,
    arrows,
    stick,
    stickDynamic,
    arrowsBig,
    maxValue // their number
};
ControlType ControlScheme();
bool IsControlAutomove();                      // the car gives gas by itself
void DriveByKeys();                            // keys or a gamepad do: the screen needs nothing for thumbs
CarScript* ControlledCar();                    // that the HUD steers
bool SwitchAutopilot(PlayerInputReciver& hub); // a bot drives the player's car, or no longer
void ShowBrake(bool on);
void ShowSteering(bool held, float angle, float magnitud);
void UseAbility(int slot); // gun, mine, help; the first one ends the briefing
void Pause();
}
