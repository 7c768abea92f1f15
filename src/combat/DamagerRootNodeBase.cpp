#include "combat/DamagerRootNodeBase.h"

#include "app/Constants.h"
#include "combat/DamagerAddNode.h"
#include "combat/ObjectCache.h"
#include "combat/Wrek.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "round/Driver.h"
#include "round/MultiplayerAgentCar.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"

static constexpr double TouchMemory = 5; // seconds

void DamagerRootNodeBase::OnStarted()
{
    if (afterDeathObject)
        afterDeathObject->WrekOff();
}

CarScript* DamagerRootNodeBase::car() const
{
    return _car.Get();
}

float DamagerRootNodeBase::PlayTime()
{
    return RoundView::inGameTimeFloat();
}

// --- attackers

int DamagerRootNodeBase::lastTouchCar() const
{
    return Clock::Now() - _lastTouchTime > TouchMemory ? -1 : _lastTouchCar;
}

void DamagerRootNodeBase::SetTouh(int carIndex)
{
    _lastTouchCar = carIndex;
    _lastTouchTime = Clock::Now();
}

int DamagerRootNodeBase::lastDamageMaker() const
{
    return IsInLastDamagerTime() ? lastDamageCar : -1;
}

bool DamagerRootNodeBase::IsInLastDamagerTime() const
{
    if (lastDamageType == DamageType::waterDeath)
        return true;
    const float window = Constants::instance().lastDamageTimer * (lastDamageType == DamageType::deepDeath ? 3.f : 1.f);
    return PlayTime() - lastDamageTime <= window;
}

void DamagerRootNodeBase::OnContactBegan(const Contact& hit)
{
    CarScript* const toucher = hit.body ? hit.body->Owner().Get<CarScript>() : nullptr;
    if (!IsOn() || hit.points.empty() || !toucher)
        return;
    const Driver* const driver = toucher->GetDriver();
    if (driver && RoundView::Now().CountsHits())
    {
        SetTouh(driver->index);
        lastDamageCar = driver->index;
        lastDamageTime = PlayTime();
        lastDamageType = DamageType::car;
    }
    lastVeloVector = hit.velocity;
    DestroyRootNode(false);
}

// --- parts

bool DamagerRootNodeBase::AddNode(DamagerAddNode& part)
{
    if (std::ranges::find(nodes, Ref(part)) != nodes.end())
        return false;
    const auto deeper = std::ranges::find_if(nodes, [&part](const Ref<DamagerAddNode>& other)
                                             { return other && other->deep() > part.deep(); });
    nodes.insert(deeper, part);
    return true;
}

void DamagerRootNodeBase::RemoveNode(DamagerAddNode& part)
{
    std::erase(nodes, Ref(part));
}

bool DamagerRootNodeBase::IsMineCollider(const Collider* collider) const
{
    return collider && std::ranges::any_of(nodes, [collider](const Ref<DamagerAddNode>& part)
                                           { return part && part->onLiveCollider == collider; });
}

// --- death

void DamagerRootNodeBase::DestroyRootNode(bool isFromNet)
{
    if (!mpAgentUDP || isFromNet || mpAgentUDP->isMy())
        BeginDeath();
}

void DamagerRootNodeBase::BeginDeath()
{
    if (!std::exchange(_dt, true)) // once per life, even if several hits arrive in the same frame
        dying = StartRoutine(DeathTime());
}

Routine DamagerRootNodeBase::DeathTime()
{
    co_yield EndOfFrame();
    DestroyThisObject(true);
}

void DamagerRootNodeBase::DestroyThisObject(bool isExplosive)
{
    if (!isSilentDeath())
        BreakApart(isExplosive);
    if (_car)
        RoundView::Now().DropBall(*_car);
    if (triggerAnimation)
        triggerAnimation->Play();
    if (!isSilentDeath() && deathEffectType != OnDestroyEffectType::none)
    {
        deathEffect = ObjectCache::DeathEffect(deathEffectType, Owner().Position());
        if (deathEffect)
            deathEffect->SetParent(&Owner());
    }
    onDestroy(*this);
}

void DamagerRootNodeBase::LeaveDeathEffect()
{
    const Ref<Object> effect = std::exchange(deathEffect, nullptr);
    if (effect && effect->Parent() == &Owner()) // otherwise another object might already use the effect
        effect->SetParent(&ObjectCache::instance().Owner());
}

void DamagerRootNodeBase::BreakApart(bool isExplosive)
{
    for (std::size_t i = nodes.size(); i-- > 0;)
    {
        DamagerAddNode* const part = nodes[i].Get();
        if (!part || part->isDestroyed())
            continue;
        const bool isOnlyHidden =
            i > 0 && part->isDetachible && (Constants::instance().isLowWuality || Dice::Chance(0.5f));
        if (isOnlyHidden)
            part->Owner().SetActive(false);
        else
            part->DetachThis(isExplosive);
        if (afterDeathObject && !part->isDetachible)
            part->Owner().SetActive(false);
    }
    if (afterDeathObject)
        afterDeathObject->WrekOn();
}

void DamagerRootNodeBase::Reborn()
{
    LeaveDeathEffect(); // otherwise the effect would move along if the object respawns at once
    if (afterDeathObject)
        afterDeathObject->WrekDetach();
    dying.Stop();
    _dt = false;
    for (const Ref<DamagerAddNode>& part : std::vector(nodes))
        if (part)
            part->Reborn();
}

void DamagerRootNodeBase::DeatchCost()
{
    RoundView::Now().AddScoreOther(lastDamageMaker(), myDestroyCost);
}

DESCRIBE(DamagerRootNodeBase, Component, undestracted, damage, bamperAngle, magicValue, afterDeathObject,
         deathEffectType, triggerAnimation, myDestroyCost, DeatchCost);
