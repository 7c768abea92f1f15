// Actions of a round: sends those of the local player, and applies those of remote clients.
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "combat/DropObjectScript.h"
#include "combat/DropPowerUps.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpsManager.h"
#include "combat/Tesla.h"
#include "framework/core/TimeInfo.h"
#include "framework/EngineLoop.h"
#include "modes/MapInfo.h"
#include "modes/RaceMissionController.h"
#include "multiplayer/ModeActions.h"
#include "multiplayer/MultiplayerCarUDPInter.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/MultiplayerNonCarInter.h"
#include "round/SendTasks.h"
#include "round/SharedObjectsController.h"
#include "vehicle/CarScript.h"

using namespace Dromvex::Network;
using ActionType = ActionInfoParam::Type;

template <class T, class Fill>
static void SendAction(Fill fill)
{
    const auto action = std::make_shared<T>();
    fill(*action);
    Dromvex::Client::Launch<Dromvex::Client::SendActionInfoTask>(action);
}

static int NetIdOf(const Driver* driver)
{
    return driver ? driver->netPlayerID() : -1;
}

// ---------------------------------------------------------------------------------------------------- sending actions
void MultiplayerController::DriverFinishedGame(int driver, float value)
{
    SendAction<DriverFinishedGameParam>([&](auto& action)
                                        { action.Index.SetValue(driver), action.Value.SetValue(value); });
}

void MultiplayerController::ServerFinishedGame(int driver, float value)
{
    SendAction<ServerFinishedGameParam>([&](auto& action)
                                        { action.Index.SetValue(driver), action.Value.SetValue(value); });
}

std::int64_t MultiplayerController::DriverEnterCheckpoint(const Driver& driver, int checkpoint)
{
    // The time of the physics step, so that a low frame rate doesn't cost the driver time.
    const auto now = std::int64_t(Vek::SharedTime());
    SendAction<CheckpointParam>(
        [&](auto& action)
        {
            action.DriverId.SetValue(driver.netPlayerID());
            action.CheckPointIndex.SetValue(std::uint8_t(checkpoint));
            action.Timestamp.SetValue(now);
        });
    return now;
}

void MultiplayerController::SendRespawn(const Driver& driver, Vector3 position, const Quaternion& rotation)
{
    SendAction<RespawnParam>(
        [&](auto& action)
        {
            action.PlayerId.SetValue(driver.netPlayerID());
            action.Position.SetValue(position), action.Rotation.SetValue(rotation);
        });
}

void MultiplayerController::SendDamage(const Damage& hit, const Driver& victim)
{
    SendAction<SendDamageParam>(
        [&](auto& action)
        {
            action.ToDamage.SetValue(victim.netPlayerID()), action.FromDamage.SetValue(myNetID());
            action.DamageValue.SetValue(hit.damage());
            action.DamageType.SetValue(std::uint8_t(hit.damageType()));
        });
}

void MultiplayerController::SendReciveDamage(const DamagerRootNode& victim, const Damage& hit)
{
    CarScript* const car = victim.car();
    if (!car || !car->isGMPMaster()) // remote clients report the health of their own cars
        return;
    SendAction<DamageReceivedParam>(
        [&](auto& action)
        {
            const Driver* attacker = GameMissionController::Player(hit.ownerIndex());
            action.PlayerId.SetValue(myNetID()), action.FromDamage.SetValue(NetIdOf(attacker));
            action.DamageValue.SetValue(hit.damage()), action.HealthValue.SetValue(victim.currentHP());
            action.DamageType.SetValue(std::uint8_t(hit.damageType()));
        });
}

void MultiplayerController::SendDeath(const Driver& driver)
{
    SendAction<DeathParam>([&](auto& action) { action.PlayerId.SetValue(driver.netPlayerID()); });
}

void MultiplayerController::SendPowerUpUse(const CarScript& car, int slot, const std::vector<std::string>& uses)
{
    if (!car.isMy())
        return;
    SendAction<AbilityParam>(
        [&](auto& action)
        {
            action.PlayerId.SetValue(myNetID()), action.PowerupId.SetValue(slot);
            for (const std::string& use : uses)
                action.PowerupParams.Params().emplace_back().SetValue(use);
        });
}

void MultiplayerController::SendDropObjectEnterCar(const CarScript&, const ObjectCacheNetItem& dropped)
{
    SendAction<DropEnterParam>(
        [&](auto& action)
        {
            action.PlayerId.SetValue(myNetID()), action.ItemId.SetValue(dropped.netIndex());
            action.CategoryId.SetValue(dropped.GetCategoryID());
        });
}

void MultiplayerController::SendTeslaSplashDamage(const Object& from, const Object& to, int owner, float damage)
{
    const auto name = [](const Object& thing, IntParam& car, IntParam& nonCar, IntParam& shared)
    {
        if (const MultiplayerNonCarInter* item = thing.Get<MultiplayerNonCarInter>())
            nonCar.SetValue(item->networkSyncIndex());
        else if (CarScript* struck = thing.Get<CarScript>())
            car.SetValue(NetIdOf(struck->GetDriver()));
        else
            shared.SetValue(SharedObjectsController::FootballItem);
    };
    SendAction<TeslaSplashParam>(
        [&](auto& action)
        {
            name(from, action.FromCarId, action.FromNonCarId, action.FromSharedObjectId);
            name(to, action.ToCarId, action.ToNonCarId, action.ToSharedObjectId);
            action.DamageOwner.SetValue(NetIdOf(GameMissionController::Player(owner)));
            action.Damage.SetValue(damage);
        });
}

void MultiplayerController::SetStaticNetObjectOwner(const MultiplayerNonCarInter& item)
{
    if (item.networkSyncIndex() == 0) // indexes start at 1
        LogInfo("==== SetStaticNetObjectOwner id==0\t", item.Owner().Name());
    SendAction<NonCarOwnerParam>(
        [&](auto& action) { action.ObjectId.SetValue(item.networkSyncIndex()), action.OwnerId.SetValue(myNetID()); });
}

void MultiplayerController::SendNonCarMessageIfCan(const Object& thing, std::string_view message)
{
    if (MultiplayerNonCarInter* item = thing.Get<MultiplayerNonCarInter>())
        item->SendNonCarMessageIfCan(message);
}

void MultiplayerController::SendImportentEventFromNonCar(std::string_view keyMessage,
                                                         const MultiplayerNonCarInter& sender)
{
    SendAction<NonCarMessageParam>(
        [&](auto& action)
        {
            action.ObjectId.SetValue(sender.networkSyncIndex()), action.OwnerId.SetValue(myNetID());
            action.Message.SetValue(std::string(keyMessage));
            action.Timestamp.SetValue(Vek::TimeInfo::GlobalTimestamp());
        });
}

void MultiplayerController::FBGoal(int concedingTeam, int driver)
{
    LogInfo("Send FBGoal");
    SendAction<FootballGoalParam>([&](auto& action)
                                  { action.Team.SetValue(concedingTeam), action.Driver.SetValue(driver); });
}

void MultiplayerController::FBKick(Vector3 from, Vector3 velocity)
{
    LogInfo("Send FBKick");
    SendAction<FootballKickParam>(
        [&](auto& action)
        {
            SetPoint(action, from);
            action.VelocityX.SetValue(velocity.x), action.VelocityY.SetValue(velocity.y);
            action.VelocityZ.SetValue(velocity.z);
        });
}

void MultiplayerController::FBKickExplosion(Vector3 direction, Vector3 from, float power)
{
    LogInfo("Send FBKickExplosion");
    SendAction<FootballKickExplosionParam>(
        [&](auto& action)
        {
            SetPoint(action, direction), action.Power.SetValue(power);
            action.PositionX.SetValue(from.x), action.PositionY.SetValue(from.y), action.PositionZ.SetValue(from.z);
        });
}

void MultiplayerController::FBCatch(int driver)
{
    LogInfo("Send FBCatch");
    SendAction<FootballCatchParam>([&](auto& action) { action.Driver.SetValue(driver); });
}

void MultiplayerController::THSpawnAt(Vector3 point, int respawnPoint)
{
    SendAction<HuntingSpawnParam>([&](auto& action)
                                  { SetPoint(action, point), action.RespawnId.SetValue(respawnPoint); });
}

void MultiplayerController::THCarCatchedTreasure(int driver, int dropPlace)
{
    SendAction<HuntingCatchParam>([&](auto& action)
                                  { action.DriverId.SetValue(driver), action.RespawnId.SetValue(dropPlace); });
}

void MultiplayerController::THChangeOwnerItem(int driver)
{
    SendAction<HuntingOwnerChangeParam>([&](auto& action)
                                        { action.DriverId.SetValue(driver), action.Percent.SetValue(1); });
}

void MultiplayerController::THDropOnDeathItem(Vector3 point)
{
    SendAction<HuntingDeathDropParam>([&](auto& action) { SetPoint(action, point); });
}

void MultiplayerController::THCollectItem(int driver)
{
    SendAction<HuntingCollectParam>([&](auto& action) { action.DriverId.SetValue(driver); });
}

void MultiplayerController::ThEndGame()
{
    SendAction<HuntingEndGameParam>([](auto&) {});
}

// ------------------------------------------------------------------------------------------ applying received actions
namespace
{
CarScript* CarOf(int netId)
{
    const Driver* const driver = MultiplayerController::GetGameDriverByNetID(netId);
    return driver ? driver->currentCar.Get() : nullptr;
}

int IndexOf(int netId) // in the list of participants, or -1
{
    const Driver* const driver = MultiplayerController::GetGameDriverByNetID(netId);
    return driver ? driver->index : -1;
}

void HandleCheckpointAction(GameMissionController& round, const CheckpointParam& action)
{
    const Driver* const driver = MultiplayerController::GetGameDriverByNetID(action.DriverId.Value());
    const int checkpoint = action.CheckPointIndex.Value();
    if (driver && checkpoint < int(MapInfo::instance()->checkPoints.size()))
        round.DriverAddCheckpoint(driver->index, checkpoint, round.ServerTimeToGameTime(action.Timestamp.Value()),
                                  /*isFromNet*/ true);
}

void HandleDropEnterAction(const DropEnterParam& action)
{
    CarScript* const car = CarOf(action.PlayerId.Value());
    ObjectCache::ObjectCategory* const category = ObjectCache::instance().CategoryByCatID(action.CategoryId.Value());
    ObjectCacheNetItem* const item = category ? category->FindByPlayerAndIndex(action.ItemId.Value()) : nullptr;
    if (auto* dropped = dynamic_cast<DropObjectScript*>(item); dropped && car)
        dropped->CarEnteredEffect(*car);
}

// A kick-off repairs all cars and removes the mines. Actions from just before it can arrive later, and must be ignored.
bool IsFromBeforeKickOff(const GameMissionController& round)
{
    // Seconds, half of the kick-off countdown. Later actions can come from clients whose countdown has already ended.
    constexpr float soon = 1.5f;
    return !round.HasBegun() && round.briffingTime > soon;
}

void HandleAbilityAction(const GameMissionController& round, const AbilityParam& action)
{
    const Driver* const driver = MultiplayerController::GetGameDriverByNetID(action.PlayerId.Value());
    CarScript* const car = driver ? driver->currentCar.Get() : nullptr;
    const int slot = action.PowerupId.Value();
    if (!car || car->isDestroyed || slot < 0 || slot >= PowerUpsManager::Count)
        return;
    PowerUpsManager::PowerUp& powerUp = *driver->powerups->powerups[std::size_t(slot)];
    // A kick-off ends buffs and removes mines, but not puddles.
    const bool endsThen = slot == int(PowerUpType::Buff) || dynamic_cast<PowerUpsManager::PowerUpMineBasic*>(&powerUp);
    if (endsThen && IsFromBeforeKickOff(round))
        return;
    std::vector<std::string> uses;
    for (const StringParam& use : action.PowerupParams.Params())
        uses.push_back(use.Value());
    powerUp.ActionFromWeb(*car, uses);
}

void HandleSendDamageAction(const GameMissionController& round, const SendDamageParam& action)
{
    CarScript* const car = CarOf(action.ToDamage.Value());
    if (!car || !car->isGMPMaster() || IsFromBeforeKickOff(round))
        return;
    Damage hit(action.DamageValue.Value(), DamageType(action.DamageType.Value()), IndexOf(action.FromDamage.Value()));
    car->GetRootNode()->ReciveDamage(hit, false);
}

void HandleDamageReceivedAction(GameMissionController& round, const DamageReceivedParam& action)
{
    if (action.HealthValue.Value() <= 0)
        round.CountReportedDeath(IndexOf(action.FromDamage.Value()), IndexOf(action.PlayerId.Value()));
    CarScript* const car = CarOf(action.PlayerId.Value());
    if (!car || car->isGMPMaster() || IsFromBeforeKickOff(round))
        return;
    Damage hit(action.DamageValue.Value(), DamageType(action.DamageType.Value()), IndexOf(action.FromDamage.Value()));
    // On the car's own client, the invulnerability has ended. Here it may still be on, because another car was too
    // close.
    if (hit.damage() > 0 && car->invul)
        car->invul->ForceStopInvul();
    car->GetRootNode()->ApplyDamageWithSyncHP(hit, action.HealthValue.Value());
}

void HandleRespawnAction(GameMissionController& round, const RespawnParam& action)
{
    CarScript* const car = CarOf(action.PlayerId.Value());
    if (!car || car->isGMPMaster())
        return;
    const Vector3 position = action.Position.Value();
    const Quaternion rotation = action.Rotation.Value();
    round.RebornExistedCar(IndexOf(action.PlayerId.Value()), position, rotation, /*isFromNet*/ true);
    // Replaces states from before the respawn. SharedTime() could be older than those states if this game runs slowly.
    const double now = double(Vek::TimeInfo::GlobalTimestamp());
    if (auto* agent = car->Owner().Get<MultiplayerCarUDPInter>())
        agent->SetNetworkSyncData({.Time = now, .pos = position, .rot = rotation});
}

void HandleDeathAction(const DeathParam& action)
{
    if (CarScript* car = CarOf(action.PlayerId.Value()); car && !car->isGMPMaster())
        car->GetRootNode()->DestroyRootNode(/*isFromNet*/ true);
}

// Settles the driver's kills and deaths first, because each client sees the last moments at a different time.
void SettleResult(GameMissionController& round, int driver)
{
    if (Driver* finished = GameMissionController::Player(driver))
        round.SettleResult(*finished);
}

void HandleDriverFinishedGame(GameMissionController& round, const DriverFinishedGameParam& action)
{
    SettleResult(round, action.Index.Value());
    round.DriverFinishedGame(action.Index.Value(), action.Value.Value(), /*isFromNet*/ true);
}

void HandleServerFinishedGame(GameMissionController& round, const ServerFinishedGameParam& action)
{
    SettleResult(round, action.Index.Value());
    round.ServerFinishedGame(action.Index.Value(), action.Value.Value(), /*isFromNet*/ true);
}
}

MultiplayerNonCarInter* MultiplayerController::StaticNetItem(int index) const
{
    const auto item = staticNetItems.find(index);
    return item == staticNetItems.end() ? nullptr : item->second.Get();
}

void MultiplayerController::HandleTeslaSplashAction(const TeslaSplashParam& action)
{
    const auto end = [this](const IntParam& car, const IntParam& nonCar, const IntParam& shared) -> Object*
    {
        if (CarScript* struck = car.IsInitialized() ? CarOf(car.Value()) : nullptr)
            return &struck->Owner();
        if (MultiplayerNonCarInter* item = nonCar.IsInitialized() ? StaticNetItem(nonCar.Value()) : nullptr)
            return &item->Owner();
        Vek::ShareObject* ball = shared.IsInitialized() ? _sharedObjects.GetShareObject(shared.Value()) : nullptr;
        return ball ? &ball->GetSceneObject() : nullptr;
    };
    Object* const from = end(action.FromCarId, action.FromNonCarId, action.FromSharedObjectId);
    Object* const to = end(action.ToCarId, action.ToNonCarId, action.ToSharedObjectId);
    if (!from || !to)
        return;
    CarScript* const victim = to->Get<CarScript>();
    const bool isMine = victim && victim->isGMPMaster(); // remote clients damage their own cars
    Tesla::SendTeslaSplashDamage(*from, *to, isMine ? victim->GetRootNode() : nullptr,
                                 IndexOf(action.DamageOwner.Value()), action.Damage.Value());
}

void MultiplayerController::HandleNonCarMessageAction(const NonCarMessageParam& action)
{
    const float age = std::min(0.f, float(action.Timestamp.Value() - Vek::TimeInfo::GlobalTimestamp()) / 1000);
    MultiplayerNonCarInter* const item = StaticNetItem(action.ObjectId.Value());
    if (item && !action.Position.IsInitialized())
        item->ReciveMessage(action.Message.Value(), age, IndexOf(action.OwnerId.Value()));
}

void MultiplayerController::HandleNonCarOwnerAction(const NonCarOwnerParam& action)
{
    if (MultiplayerNonCarInter* item = StaticNetItem(action.ObjectId.Value()))
        item->SetNewOwner(action.OwnerId.Value());
}

void MultiplayerController::HandleActionInfo(const ActionInfoParam& info)
{
    GameMissionController* const round = GameMissionController::Instance();
    if (!round || !info.GetMainParam() || !IsSound(*info.GetMainParam()))
        return;
    const ActionInfoParam::MainParam& action = *info.GetMainParam();
    switch (info.ActionType())
    {
    case ActionType::Undefined:
        return;
    case ActionType::TeslaSplash:
        return HandleTeslaSplashAction(As<TeslaSplashParam>(action));
    case ActionType::Checkpoint:
        return HandleCheckpointAction(*round, As<CheckpointParam>(action));
    case ActionType::NonCarMessage:
        return HandleNonCarMessageAction(As<NonCarMessageParam>(action));
    case ActionType::NonCarOwner:
        return HandleNonCarOwnerAction(As<NonCarOwnerParam>(action));
    case ActionType::DropEnter:
        return HandleDropEnterAction(As<DropEnterParam>(action));
    case ActionType::Ability:
        return HandleAbilityAction(*round, As<AbilityParam>(action));
    case ActionType::SendDamage:
        return HandleSendDamageAction(*round, As<SendDamageParam>(action));
    case ActionType::Respawn:
        return HandleRespawnAction(*round, As<RespawnParam>(action));
    case ActionType::DamageReceived:
        return HandleDamageReceivedAction(*round, As<DamageReceivedParam>(action));
    case ActionType::Death:
        return HandleDeathAction(As<DeathParam>(action));
    case ActionType::FootballGoal:
        return HandleFootballGoal(*round, As<FootballGoalParam>(action));
    case ActionType::FootballKickExplosion:
        return HandleFootballKickExplosion(*round, As<FootballKickExplosionParam>(action));
    case ActionType::FootballKick:
        return HandleFootballKick(*round, As<FootballKickParam>(action));
    case ActionType::FootballCatch:
        return HandleFootballCatch(*round, As<FootballCatchParam>(action));
    case ActionType::HuntingEndGame:
        return HandleHuntingEndGame(*round);
    case ActionType::HuntingSpawn:
        return HandleHuntingSpawn(*round, As<HuntingSpawnParam>(action));
    case ActionType::HuntingCatch:
        return HandleHuntingCatch(*round, As<HuntingCatchParam>(action));
    case ActionType::HuntingDeathDrop:
        return HandleHuntingDeathDrop(*round, As<HuntingDeathDropParam>(action));
    case ActionType::HuntingOwnerChange:
        return HandleHuntingOwnerChange(*round, As<HuntingOwnerChangeParam>(action));
    case ActionType::HuntingCollect:
        return HandleHuntingCollect(*round, As<HuntingCollectParam>(action));
    case ActionType::DriverFinishedGame:
        return round->HasTeams() ? EndForAll(*round)
                                 : HandleDriverFinishedGame(*round, As<DriverFinishedGameParam>(action));
    case ActionType::ServerFinishedGame:
        return round->HasTeams() ? EndForAll(*round)
                                 : HandleServerFinishedGame(*round, As<ServerFinishedGameParam>(action));
    }
}
