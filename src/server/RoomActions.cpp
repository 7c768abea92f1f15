// Actions that all modes share: who may send them, and who receives them.
#include "server/Referee.h"

#include <algorithm>

namespace Dromvex::Server
{
using namespace Network;

void Room::Broadcast(const Action& action, const Member* but)
{
    ForOthers(but, [&](Member& member) { member.actions.push_back(action); });
}

void Room::TakeAction(Member& member, const Action& action, std::int64_t now)
{
    if (!member.actionLimit.Use(now) || !IsSound(*action) || !action->IsBy(member.userId))
        return;
    if (const Recipients recipients = Judge(member, action, now); recipients != Recipients::Nobody)
        Broadcast(action, recipients == Recipients::All ? nullptr : &member);
}

Recipients Room::Judge(Member& member, const Action& action, std::int64_t now)
{
    using enum Recipients;
    using Type = ActionInfoParam::Type;
    switch (action->ActionType())
    {
    case Type::TeslaSplash:
    {
        const IntParam& victim = As<TeslaSplashParam>(*action).ToCarId;
        return !victim.IsInitialized() || FindVictim(member, victim.Value(), now) ? Others : Nobody;
    }
    case Type::NonCarMessage:
    {
        const std::int64_t reported = As<NonCarMessageParam>(*action).Timestamp.Value();
        return PossibleTime(reported, now + ClocksDiffer) == reported ? Others : Nobody;
    }
    case Type::NonCarOwner: // sent to everyone, so that all agree if two players take an object at once
    {
        constexpr int most = 50; // levels have fewer than ten explosive barrels, numbered from 1
        const int id = As<NonCarOwnerParam>(*action).ObjectId.Value();
        if (id < 0 || id >= most) // limits the size of _objects
            return Nobody;
        _objects[id].owner = &member;
        return All;
    }
    case Type::Ability:
        return member.uses[std::size_t(As<AbilityParam>(*action).PowerupId.Value())].Use(now) ? Others : Nobody;
    case Type::SendDamage:
        if (Member* victim = FindVictim(member, As<SendDamageParam>(*action).ToDamage.Value(), now);
            victim && victim->player)
            victim->actions.push_back(action);
        return Nobody;
    case Type::DamageReceived: // deaths return to their sender, too, so that all count them in the same order
        return As<DamageReceivedParam>(*action).HealthValue.Value() <= 0 ? All : Others;
    case Type::DropEnter:
    case Type::Respawn:
    case Type::Death:
        return Others;
    default:
        return _referee->Judge(member, *action, now);
    }
}

// Returns null if the id is unknown, or the victim was too far away to be hit.
Member* Room::FindVictim(const Member& of, int userId, std::int64_t now)
{
    constexpr float reach = 100; // metres; weapons reach 45, but the player who lit a barrel may have driven on
    const auto victim = std::ranges::find(_members, userId, &Member::userId);
    return victim != _members.end() && victim->track.WasRecentlyNear(of.track, reach, now) ? &*victim : nullptr;
}
}
