#include "vehicle/CarNeighbours.h"

#include "combat/Damage.h"
#include "combat/DamagerAddNode.h"
#include "combat/DamagerRootNode.h"
#include "combat/Debuffs.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "engine/core/Component.h"
#include "engine/physics/Body.h"
#include "engine/storage/Preferences.h"
#include "modes/RoundView.h"
#include "profile/ShopItemObj.h"
#include "vehicle/CarScript.h"

// Each function names whom it will call.
namespace CarNeighbours
{
DamagerRootNode* FindHealth(Object& car)
{
    return car.Get<DamagerRootNode>();
}
void SwitchHealth(CarScript& car, bool on)
{
    if (DamagerRootNode* health = car.GetRootNode())
        health->SetOn(on);
}
bool IsDead(const CarScript& car)
{
    const DamagerRootNode* const health = car.GetRootNode();
    return health ? health->IsDead() : car.isDestroyed;
}
void SetGears(CarScript& car, std::span<const ShopGear* const> gears, std::span<const int> levels)
{
    DamagerRootNode* const health = car.GetRootNode();
    if (!health)
        return;
    health->ClearGears();
    health->damage = 0;
    for (std::size_t i = 0; i < gears.size(); ++i)
    {
        health->AddGear(*gears[i], levels[i]);
        health->damage += gears[i]->GetDamage(levels[i]);
    }
}
void ReleasePart(Object& part)
{
    DamagerAddNode* const node = part.Get<DamagerAddNode>();
    if (node && node->GetRoot())
        node->GetRoot()->RemoveNode(*node);
}
void SetBotHealth(CarScript& car, float factor)
{
    if (DamagerRootNode* health = car.GetRootNode())
        health->SetBotHPmodificator(factor);
}
bool TakeMassUpdate(CarScript& car)
{
    DamagerRootNode* const health = car.GetRootNode();
    return health && std::exchange(health->needToUpdateMass, false);
}
void BeginDeath(CarScript& car, bool isFromNet)
{
    if (DamagerRootNode* health = car.GetRootNode())
        health->DestroyRootNode(isFromNet);
}
bool IsSilentDeath(const CarScript& car)
{
    const DamagerRootNode* const health = car.GetRootNode();
    return health && health->isSilentDeath();
}
void MarkDeepDeath(CarScript& car)
{
    if (DamagerRootNode* health = car.GetRootNode())
        health->DeepDeath(car);
}
void Kill(CarScript& car, DamageType reason, int blamed)
{
    Damage hit(1, reason, blamed);
    if (DamagerRootNode* health = car.GetRootNode())
        health->ReciveDamage(hit, /*isInstantKill=*/true);
}
void CreditDeath(CarScript& car)
{
    if (DamagerRootNode* health = car.GetRootNode())
        health->AddKills();
}
void RestoreHealth(CarScript& car)
{
    if (DamagerRootNode* health = car.GetRootNode())
        health->Reborn();
}
int LastTouchCar(const CarScript& car)
{
    return car.GetRootNode() ? car.GetRootNode()->lastTouchCar() : -1;
}
int LastDamageMaker(const CarScript& car)
{
    return car.GetRootNode() ? car.GetRootNode()->lastDamageMaker() : -1;
}
Ref<InvulCar> AddInvul(Object& car)
{
    return car.Add<InvulCar>();
}
void StartInvul(CarScript& car)
{
    if (car.invul)
        car.invul->StartInvul(car.invul->invulTime, InvulCar::Effect::Blink);
}
void AddOil(CarScript& car, float seconds)
{
    car.Owner().Add<OilPuddleDebuffScript>().time = seconds;
}
void ShowSpark(Spark kind, Vector3 position, const Quaternion& rotation)
{
    using Show = Object* (*)(Vector3, const Quaternion&);
    static constexpr Show sparks[] = {ObjectCache::CollisionSparkleMetal, ObjectCache::CollisionSparkleCarToWall,
                                      ObjectCache::CollisionSparkleTire, ObjectCache::CollisionSparkleWood,
                                      ObjectCache::CollisionSparkleBarrel};
    sparks[int(kind)](position, rotation);
}
void ShowWaterDeath(Vector3 position)
{
    ObjectCache::WaterDeath(position);
}
void ShowRespawnDial(CarScript& car)
{
    ObjectCache::CarRespawnTimer(car.Owner());
}
Object* AddTitle(CarScript&, const std::string&, const Color&, bool) // TitleScript, a copy of Library::titlePrefab
{
    return nullptr;
}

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
