#include "combat/DamagerRootNode.h"

#include "app/Constants.h"
#include "combat/BoosterManager.h"
#include "combat/DamagerAddNode.h"
#include "combat/DropObjectScript.h"
#include "combat/HP_bar.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "engine/drawing/Particles.h"
#include "engine/maths/Dice.h"
#include "profile/PlayerScript.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include "vehicle/CarSoundsManager.h"

void DamagerRootNode::OnStarted()
{
    _hp = maxHP();
    DamagerRootNodeBase::OnStarted();
    _car = Owner().Get<CarScript>();
    soundMagarer = Owner().GetBelow<CarSoundsManager>(true);
}

Driver* DamagerRootNode::MyDriver() const
{
    return _car ? _car->GetDriver() : nullptr;
}

bool DamagerRootNode::IsPlayersCar() const
{
    return _car && RoundView::Now().CountsHits() && RoundView::Now().MyCar() == _car.Get();
}

// --- health

float DamagerRootNode::maxHP() const
{
    float health = _customMaxHP;
    if (health <= 0)
    {
        health = wheelArmor;
        for (std::size_t i = 0; i < gears.size(); ++i)
            health += gears[i]->GetArmor(gearLvls[i]);
    }
    return health * _botHPmultipler;
}

void DamagerRootNode::ClearGears()
{
    gears.clear();
    gearLvls.clear();
}

void DamagerRootNode::AddGear(const ShopGear& gear, int level)
{
    if (std::ranges::find(gears, &gear) != gears.end())
        return;
    gears.push_back(&gear);
    gearLvls.push_back(level);
}

bool DamagerRootNode::AddNode(DamagerAddNode& part)
{
    part.InitCarTrash();
    if (!DamagerRootNodeBase::AddNode(part))
        return false;
    if (DamagerJointNode* decoration = dynamic_cast<DamagerJointNode*>(&part))
    {
        decors.emplace_back(decoration);
        decorDamageCount += 2;
    }
    if (Owner().Get<CarScript>())
        _hp = maxHP(); // a new part repairs the car completely
    needToUpdateMass = true;
    return true;
}

void DamagerRootNode::RemoveNode(DamagerAddNode& part) // called when a gear is replaced
{
    DamagerRootNodeBase::RemoveNode(part);
    if (std::erase(decors, Ref(part)) + std::erase(deadDecors, Ref(part)) > 0)
        decorDamageCount -= 2;
}

void DamagerRootNode::Heal(float amount)
{
    if (amount < 0)
        return;
    const float most = maxHP();
    _hp = std::min(_hp + amount, most);
    if (hpBar)
        hpBar->SetHP(_hp / most);
    for (float share = amount / most; share > 0 && !deadDecors.empty();
         share -= Constants::instance().DecorationSecondDamage)
    {
        const Ref<DamagerJointNode> part = deadDecors.front();
        deadDecors.erase(deadDecors.begin());
        if (!part)
            continue;
        part->Reborn();
        decors.push_back(part);
    }
    ShowSmoke();
    needToUpdateMass = true;
}

// --- hits

void DamagerRootNode::ReciveDamage(Damage& hit, bool isInstantKill)
{
    const Driver* const attacker = hit.owner();
    NetPlayer* const peer = attacker && attacker != MyDriver() && IsPlayersCar() ? attacker->netPlayer.Get() : nullptr;
    const auto now = std::int64_t(Clock::Now() * 1000);
    if (_hp <= 0 || (peer && peer->knockOuts.IsUsedUp(now))) // limits how often a remote client can destroy this car
        return;
    hit.ApplyMultipler(CalculateDefenceDmagaeWitchStatuses());
    hit.ApplyMultipler(DefenceMultiupler(hit.damageType()));
    float left = _hp - hit.damage();
    if (left < 0.1f)
        left = 0;
    if (isInstantKill)
    {
        LogInfo("INSTANT KILL ", Owner().Name());
        left = 0;
    }
    ApplyDamageWithSyncHP(hit, left);
    if (peer && _hp <= 0)
        peer->knockOuts.Use(now);
    if (!_car)
        return;
    if (left > 0 && IsPlayersCar() && BoosterManager::IsBoosterEnabled(BoosterType::defence))
        ObjectCache::BoosterDefence(*_car);
    if (OnlineRound* online = OnlineRound::Now())
        online->SendReciveDamage(*this, hit);
}

// Invulnerability, beginner's protection and shield don't add up: returns the lowest of their damage factors.
float DamagerRootNode::CalculateDefenceDmagaeWitchStatuses() const
{
    if (undestracted || (_car && _car->invul && _car->invul->isOnInvul))
        return 0;
    // Players who have never won a round of this type take half the damage.
    const bool isNewcomer =
        IsPlayersCar() && PlayerScript::playerScript().cariera.GetGameTypeWins(RoundView::Now().GameType()) == 0;
    return std::min(isNewcomer ? 0.5f : 1, ArmorBonus());
}

float DamagerRootNode::ArmorBonus() const
{
    if (!armorBonusTime)
        return 1;
    if (shieldEffect)
        shieldEffect->StartEffecr();
    return Constants::instance().PowerUpArmor;
}

void DamagerRootNode::StartBonus(int kind)
{
    constexpr int shield = 2;
    armorBonusTime = armorBonusTime || kind == shield;
}

void DamagerRootNode::DisableArmorBonus()
{
    armorBonusTime = false;
    shieldEffect = {};
}

float DamagerRootNode::DefenceMultiupler(DamageType type) const
{
    const bool isBoosted = IsPlayersCar() && BoosterManager::IsBoosterEnabled(BoosterType::defence);
    return PerkArmor(type) * (isBoosted ? BoosterManager::GetBoosterValue(BoosterType::defence) : 1);
}

float DamagerRootNode::PerkArmor(DamageType type) const
{
    const Driver* const driver = MyDriver();
    if (!driver)
        return 1;
    Perk::BonusType bonus;
    switch (type)
    {
    case DamageType::rocket:
    case DamageType::tesla:
    case DamageType::gatling:
        bonus = Perk::BonusType::BonusFireDef;
        break;
    case DamageType::mine:
    case DamageType::splash:
    case DamageType::emp:
        bonus = Perk::BonusType::BonusMineDef;
        break;
    default:
        return 1;
    }
    return std::max(0.f, 1 - float(driver->GetPerkValue(bonus)) / 100); // a sum of perks above 100 must not heal
}

void DamagerRootNode::ApplyDamageWithSyncHP(Damage& hit, float newHP)
{
    if (!std::isfinite(newHP)) // a remote client can send any value
        return;
    if (_car)
        CarServices::NotifyBotOfDamage(*_car, hit.damage());
    lastDamageTime = PlayTime();
    lastDamageCar = hit.ownerIndex();
    lastDamageType = hit.damageType();
    ApplyNewHPValues(Clamp(newHP, 0, std::max(_hp, maxHP())));
}

void DamagerRootNode::ApplyNewHPValues(float newHP)
{
    if (hpBar && newHP != _hp)
        hpBar->SetHP(newHP / maxHP());
    _hp = newHP;
    CheckDecorationDamage();
    ShowSmoke();
    if (_hp <= 0)
        BeginDeath();
}

void DamagerRootNode::ShowSmoke()
{
    if (lowHpParticles.empty())
        return;
    const float limit = maxHP() * fireLowHP;
    const bool isSmoking = lowHpParticles[0]->IsPlaying();
    if (_hp < limit && !isSmoking)
        for (const Ref<Particles>& smoke : lowHpParticles)
            smoke->Play();
    if (_hp > limit && isSmoking)
        for (const Ref<Particles>& smoke : lowHpParticles)
            smoke->Stop();
}

float DamagerRootNode::curHpDecorRelative() const
{
    return Clamp01(_hp / maxHP() - fireLowHP);
}

int DamagerRootNode::curHpDecorInt() const
{
    return Truncate(curHpDecorRelative() * float(decorDamageCount));
}

void DamagerRootNode::CheckDecorationDamage()
{
    for (const int level = curHpDecorInt(); level < decorDamageCount - decorDamageCountRecived;
         ++decorDamageCountRecived)
        DecorDamageOnce();
}

void DamagerRootNode::DecorDamageOnce()
{
    std::erase_if(decors, [](const Ref<DamagerJointNode>& part) { return !part; });
    if (decors.empty())
        return;
    DamagerJointNode& part = *GetNearestNode();
    if (!part.IsHinge())
        return part.BeginHindge();
    part.DetachThis(true);
    std::erase(decors, Ref(part));
    deadDecors.emplace_back(part);
}

DamagerJointNode* DamagerRootNode::GetNearestNode() const
{
    return decors[std::size_t(Dice::Int(0, int(decors.size())))].Get();
}

DESCRIBE(DamagerRootNode, DamagerRootNodeBase, _customMaxHP, lowHpParticles);
