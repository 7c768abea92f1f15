#include "combat/CombatNeighbours.h"

// Each function names whom it will call.
namespace CombatNeighbours
{
bool IsTrashball() // the round is a TrashballGameController
{
    return false;
}
Object* Ball() // FootBallItem::instance
{
    return nullptr;
}
void KickBall(Vector3, Driver*, float) {} // FootBallItem::ExplosionKick
bool CarriesBall(const Driver&)           // FootBallItem::currentPlayer
{
    return false;
}
void DropBall(CarScript&) {} // FootBallItem::Drop

bool CarriesTreasure(const CarScript&) // TreasureHuntItem::car
{
    return false;
}
void DropTreasure(Vector3) {}                 // TreasureHuntItem::Drop
void TryToChangeTreasure(Driver&, Driver&) {} // TreasureHuntItem::TryToChange

void Rage(CarScript&, bool) {}  // EndlessModeGameController::Rage
void BlowHorn() {}              // EndlessMap_Info::burnNow off, EndlessModeGameController::StopAllBot
void HeatTrailer(float) {}      // TuckTrailer::Heat; GUIinGame2::SendMessageUI "ID_message_Delivery_Fire"
bool IsSpared(const CarScript&) // AI_Endless: in play, at its states 2, 3, 4, 5 and 8, with a `dist` of 30 or more
{
    return false;
}
}
