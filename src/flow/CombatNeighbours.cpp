#include "combat/CombatNeighbours.h"

// Each function names whom it will call.
namespace CombatNeighbours
{
bool IsSlave(const DamagerRootNodeBase&) // mpAgentUDP: MultiplayerAgentCar::currentState
{
    return false;
}
void SendDamage(const Damage&, const Driver&) {}                         // MultiplayerController::SendDamage
void SendReciveDamage(DamagerRootNode&, const Damage&) {}                // MultiplayerController::SendReciveDamage
void SendTeslaSplashDamage(Object&, Object&, int, float) {}              // MultiplayerController::SendTeslaSplashDamage
void SendPowerUpUse(CarScript&, int, const std::vector<std::string>&) {} // MultiplayerController::SendPowerUpUse
void SendDropObjectEnterCar(ObjectCacheNetItem&) {} // MultiplayerController::SendDropObjectEnterCar
void SendTreasureDrop(Vector3) {}                   // MultiplayerController::THDropOnDeathItem
void SetNetworkSyncIndex(Object&, int) {}           // MultiplayerNonCarInter::SetNetworkSyncIndex
bool LightBarrel(DamagerRootBarrel&) // MultiplayerNonCarInter: IsMyObject, SendNonCarMessageIfCan "barrelFire"
{
    return true;
}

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
