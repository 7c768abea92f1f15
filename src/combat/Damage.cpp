#include "combat/Damage.h"

#include "combat/DamagerRootNode.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/Participants.h"
#include "vehicle/CarScript.h"

Damage::Damage(float amount, DamageType type, int ownerIndex)
    : _damage(amount > 0 ? amount : 0), // a remote client must not heal cars with negative damage
      _ownerIndex(ownerIndex), _type(type)
{
    if (ownerIndex < 0)
        LogInfo("Damage without owner");
}

Driver* Damage::owner()
{
    if (!std::exchange(_isOwnerInited, true))
        _owner = Participants::At(_ownerIndex);
    return _owner.Get();
}

bool Damage::IsAppliedHere(const CarScript* car)
{
    return !car || car->isMy();
}

void Damage::SendDamage(float amount, int ownerIndex, DamagerRootNode& target, DamageType type)
{
    Damage(amount, type, ownerIndex).ApplyOnTarget(target);
}

void Damage::ApplyOnTarget(DamagerRootNode& target)
{
    Driver* const victim = target.car() ? target.car()->GetDriver() : nullptr;
    if (!owner())
        _owner = victim; // without an attacker, the victim gets the blame
    if (!_owner)
        return LogWarning("Damager Without Source!\t", target.Owner().Name());
    OnlineRound* const online = OnlineRound::Now();
    if (online && victim && _owner->IsHero() && !victim->IsHero())
        return online->SendDamage(*this, *victim);
    target.ReciveDamage(*this, false);
}
