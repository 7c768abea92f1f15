// Who may tell what in a round of any mode, and who hears it. A game decides only about its own player.
#include "server/Referee.h"

#include <algorithm>

namespace Dromvex::Server
{
using namespace Network;

void Room::Tell(const Action& action, const Member* but)
{
    ForOthers(but, [&](Member& member) { member.actions.push_back(action); });
}

void Room::TakeAction(Member& member, const Action& action, std::int64_t now)
{
    if (!member.tells.Use(now) || !IsSound(*action) || !action->IsBy(member.userId))
        return;
    if (const Hearers hearers = Judge(member, action, now); hearers != Hearers::Nobody)
        Tell(action, hearers == Hearers::All ? nullptr : &member);
}

Hearers Room::Judge(Member& member, const Action& action, std::int64_t now)
{
    using enum Hearers;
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
        const std::int64_t told = As<NonCarMessageParam>(*action).Timestamp.Value();
        return PossibleTime(told, now + ClocksDiffer) == told ? Others : Nobody;
    }
    case Type::NonCarOwner: // of two who take a thing at once, all name the second
    {
        constexpr int most = 50; // a level has a dozen barrels, numbered from 1
        const int id = As<NonCarOwnerParam>(*action).ObjectId.Value();
        if (id < 0 || id >= most) // things that are nowhere must not take the places of the others
            return Nobody;
        _objects[id].owner = &member;
        return All;
    }
    case Type::Ability:
        return member.uses[std::size_t(As<AbilityParam>(*action).PowerupId.Value())].Use(now) ? Others : Nobody;
    case Type::SendDamage: // whom it hits hears it, and nobody else: also the shooter himself
        if (Member* victim = FindVictim(member, As<SendDamageParam>(*action).ToDamage.Value(), now);
            victim && victim->player)
            victim->actions.push_back(action);
        return Nobody;
    case Type::DamageReceived: // a death counts for all in the same order
        return As<DamageReceivedParam>(*action).HealthValue.Value() <= 0 ? All : Others;
    case Type::DropEnter:
    case Type::Respawn:
    case Type::Death:
        return Others;
    default:
        return _referee->Judge(member, *action, now);
    }
}

// Nobody hits across the whole track.
Member* Room::FindVictim(const Member& of, int userId, std::int64_t now)
{
    constexpr float reach = 100; // metres: weapons aim at 30, but a barrel goes off when who lit it has driven on
    const auto victim = std::ranges::find(_members, userId, &Member::userId);
    return victim != _members.end() && victim->track.IsLatelyNear(of.track, reach, now) ? &*victim : nullptr;
}
}
