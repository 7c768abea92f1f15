#include "vehicle/CarServices.h"

#include "ai/AI_Autonom.h"
#include "ai/AI_Endless.h"
#include "ai/AI_TutorialPlayer.h"
#include "ai/Graph.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/GUIinGame2.h"
#include "hud/TitleScript.h"
#include "modes/MapInfo.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"

namespace CarServices
{
bool HasAutonomousBot(const CarScript& car)
{
    return car.Owner().Get<AI_Autonom>();
}
void RespawnAutonomousBot(CarScript& car)
{
    if (AI_Autonom* bot = car.Owner().Get<AI_Autonom>())
        bot->Respawn();
}

std::vector<Ref<Driver>> OpponentsOfAutonomousBot(const Object& car)
{
    AI_Deathmatch* const bot = car.Get<AI_Deathmatch>();
    return bot ? bot->CompletePlayers() : std::vector<Ref<Driver>>();
}
void NotifyBotOfRam(CarScript& car, CarScript& rammer, float damage)
{
    if (car.myAi)
        car.myAi->RamWith(rammer, damage);
}
void NotifyBotOfDamage(CarScript& car, float damage)
{
    if (car.myAi)
        car.myAi->DamageMassage(damage);
}

bool IsSparedByZones(const CarScript& car)
{
    const auto* const bot = dynamic_cast<const AI_Endless*>(car.myAi.Get());
    return bot && bot->IsSparedByZones();
}

bool IsOnScreen(Vector3 place)
{
    MapInfo* const map = MapInfo::instance();
    return !map || map->IsOnScreen(place);
}
Bounds CameraBounds()
{
    const MapInfo* const map = MapInfo::instance();
    return map ? map->cameraBounds : Bounds();
}
// Returns the nearest way point, or null. Levels without checkpoints have no race track.
static const WayPoint* RaceTrack(Vector3 place)
{
    const MapInfo* const map = MapInfo::instance();
    const Graph* const roads = map && !map->checkPoints.empty() ? World::FindOne<Graph>() : nullptr;
    return roads && roads->Count() > 0 ? roads->Point(roads->FindClosestPoint(place)) : nullptr;
}
Vector3 RoadAhead(Vector3 place, float metres)
{
    const WayPoint* point = RaceTrack(place);
    while (point && !point->OutWays().empty() && metres > 0)
    {
        const WayPoint::Way& way = point->OutWays().front();
        metres -= way.distance;
        point = point->parentGraph->Point(way.bIndex);
    }
    return point ? point->Owner().Position() : place;
}
Vector3 OffRoad(Vector3 place)
{
    const WayPoint* const point = RaceTrack(place);
    if (!point)
        return Vector3(0);
    const Vector3 away = Flat(place - point->Owner().Position()), along = point->Owner().Forward();
    return away - along * Dot(away, along);
}
const std::vector<const TrailPreset*>* TrailPresets()
{
    MapInfo* const map = MapInfo::instance();
    return map ? &map->GetTrailPresets() : nullptr;
}

Object* AddTitle(CarScript& car, const std::string& name, const Color& color, bool isShown)
{
    TitleScript* const title = TitleScript::Over(car, isShown ? name : "", color);
    return title && isShown ? &title->Owner() : nullptr;
}

ControlType ControlScheme()
{
    return UI_SettingsPanel::controlType();
}
bool IsControlAutomove()
{
    return UI_SettingsPanel::isControlAutomove();
}
void DriveByKeys()
{
    UI_SettingsPanel::SetDrivesByKeys(true);
}
CarScript* ControlledCar()
{
    const GUIinGame2* const hud = GUIinGame2::instance.Get();
    CarScript* const car = hud ? hud->car() : nullptr;
    return car ? car : RoundView::Now().MyCar();
}
bool SwitchAutopilot(PlayerInputReciver& hub)
{
    CarScript* const car = ControlledCar();
    if (!car || !car->GetDriver())
        return false;
    AI_TutorialPlayer* player_ai = hub.Owner().Get<AI_TutorialPlayer>();
    if (!player_ai)
    {
        player_ai = &hub.Owner().Add<AI_TutorialPlayer>();
        player_ai->SetOn(false);
        player_ai->botPlayerIndex = car->GetDriver();
        player_ai->CheckGraph();
    }
    player_ai->SetOn(!player_ai->IsOn());
    if (!player_ai->IsOn() && car->myAi == player_ai)
        car->myAi = nullptr;
    else if (player_ai->IsOn())
        car->myAi = player_ai;
    return player_ai->IsOn();
}
void ShowBrake(bool on)
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->isBackNow = on;
}
void ShowSteering(bool held, float angle, float magnitud)
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud)
        return;
    if (held)
        return hud->UseSteeringWheel(360 - angle, magnitud, 0);
    hud->SteeringWheelDrop(0);
    hud->UseAcceleration(false, 0, 1);
}
void UseAbility(int slot)
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud || !hud->TakesTaps())
        return;
    RoundView::Now().FirstTap();
    hud->UseAbility(slot);
}
void Pause()
{
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->Pause();
}
}
