#include "vehicle/CarNeighbours.h"

#include "engine/core/Component.h"
#include "engine/physics/Body.h"
#include "engine/storage/Preferences.h"
#include "modes/RoundView.h"
#include "vehicle/CarScript.h"

// Each function names whom it will call.
namespace CarNeighbours
{
DamagerRootNode* FindHealth(Object&) // the car's DamagerRootNode
{
    return nullptr;
}
void SwitchHealth(CarScript&, bool) {}
bool IsDead(const CarScript& car) // DamagerRootNode::IsDead
{
    return car.isDestroyed;
}
// DamagerRootNode: ClearGears, AddGear for each, damage = the sum of their GetDamage
void SetGears(CarScript&, std::span<const ShopGear* const>, std::span<const int>) {}
void ReleasePart(Object&) // DamagerAddNode::DetachThis without impulse
{
}
void SetBotHealth(CarScript&, float) {} // DamagerRootNode::SetBotHPmodificator
bool TakeMassUpdate(CarScript&)         // DamagerRootNode::needToUpdateMass
{
    return false;
}
void BeginDeath(CarScript&, bool) {}     // DamagerRootNodeBase::DestroyRootNode
bool IsSilentDeath(const CarScript& car) // DamagerRootNodeBase::isSilentDeath
{
    return car.isOnWaterDeathNow();
}
void MarkDeepDeath(CarScript& car) // DamagerRootNode::DeepDeath
{
    car.isDeepDeath = true;
}
void Kill(CarScript& car, DamageType, int) // DamagerRootNode::ReciveDamage
{
    car.DestroyCar(3, false);
}
void CreditDeath(CarScript&) {}    // DamagerRootNode::AddKills
void RestoreHealth(CarScript& car) // DamagerRootNode::Reborn
{
    car.cachedRigidBody()->drag = 0.1f;
    car.cachedRigidBody()->angularDrag = 0.5f;
}
int LastTouchCar(const CarScript&) // DamagerRootNodeBase::lastTouchCar
{
    return -1;
}
int LastDamageMaker(const CarScript&) // DamagerRootNodeBase::lastDamageMaker
{
    return -1;
}
Ref<InvulCar> AddInvul(Object&) // InvulCar
{
    return {};
}
void StartInvul(CarScript&) {}                                       // InvulCar::StartInvul, with its invulTime
void ShowSpark(Spark, Vector3, const Quaternion&) {}                 // ObjectCache::CollisionSparkle...
void ShowWaterDeath(Vector3) {}                                      // ObjectCache::WaterDeath
Object* AddTitle(CarScript&, const std::string&, const Color&, bool) // TitleScript, a copy of Library::titlePrefab
{
    return nullptr;
}
void ShowRespawnDial(CarScript&) {} // ObjectCache::CarRespawnTimer

bool IsAlone(const CarScript&) // AI_Autonom, AI_forTest
{
    return false;
}
void RespawnAlone(CarScript&) {} // AI_Autonom::Respawn, AI_forTest::Respawn

MultiplayerAgentCar* AgentOf(const CarScript&) // DamagerRootNodeBase::mpAgentUDP
{
    return nullptr;
}
bool IsMaster(const CarScript&) // MultiplayerAgentCar::currentState
{
    return false;
}
void AddNetProblemIndicator(CarScript&) {} // NetProblemIndicator

ControlType ControlScheme() // UI_SettingsPanel::controlType
{
    return ControlType(Preferences::GetInt("prefKeyControllType", 1));
}
bool IsControlAutomove() // UI_SettingsPanel::isControlAutomove
{
    const ControlType type = ControlScheme();
    return Preferences::GetInt("autoMoving", 1) != 0 || type == ControlType::arrows || type == ControlType::arrowsBig;
}
bool IsFlip() // UI_SettingsPanel::isFlip
{
    return Preferences::GetInt("flipControll", 0) != 0;
}
CarScript* ControlledCar() // GUIinGame2::reservCar
{
    return RoundView::Now().MyCar();
}
bool SwitchAutopilot(PlayerInputReciver&) // AI_TutorialPlayer
{
    return false;
}
void ShowBrake(bool) {}        // GUIinGame2::isBackNow
void ShowSteering(bool, float) // GUIinGame2::UseSteeringWheel, SteeringWheelDrop
{
}
void UseAbility(int) {} // GUIinGame2::UseAbility
void Pause() {}         // GUIinGame2::Pause
}
