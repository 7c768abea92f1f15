#include "hud/KillMenuController.h"

#include "combat/Damage.h"
#include "engine/core/Clock.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "hud/FreeView.h"
#include "modes/GameMissionController.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "ui/ShownName.h"
#include "vehicle/CarScript.h"

static constexpr float WayOut = 100;        // units that a leaving row moves; it has faded by then
static constexpr float Dip = -0.1f;         // fraction of WayOut
static constexpr float OthersAlpha = 0.72f; // alpha of kills that don't involve the player
static constexpr float MoveUp = 400;        // units per second, after an older row has left

void KillMenuController::KillMessage(std::string_view killerName, std::string_view victimName, DamageType killType,
                                     Me me)
{
    if (!IsRunning() || (RoundView::Now().IsDeliveryWay() && !OnlineRound::Now()))
        return;
    if (waiting.size() == MostWaiting)
        waiting.erase(waiting.begin());
    waiting.push_back({ShownName(killerName), ShownName(victimName), killType, me});
    PlaceWaiting();
}

void KillMenuController::PlaceWaiting()
{
    while (!waiting.empty())
    {
        const auto row = std::ranges::find_if(items, [](const auto& item) { return item->isFree; });
        if (row == items.end())
            return;
        if (OnlineRound::Now() || RoundView::Now().IsPlay())
            Send(**row, waiting.front());
        waiting.erase(waiting.begin());
    }
}

const std::string& KillMenuController::Sign(DamageType type) const
{
    return damageType.at(std::size_t(type == DamageType::waterDeath ? DamageType::deepDeath : type)).Icon;
}

void KillMenuController::Send(KillMenuItem& row, const Kill& kill)
{
    const auto write = [](Text& where, const std::string& name, bool isMe)
    {
        where.SetText(name);
        where.color = isMe ? Color::Hex(0xFFA94D) : Color();
    };
    write(*row.killer, kill.killer, kill.me == Me::Killer);
    write(*row.killed, kill.victim, kill.me == Me::Victim);
    row.killer->Owner().SetActive(!kill.killer.empty());
    // Accidents have no killer, and all show the same icon.
    row.weapon->sprite = Sign(kill.killer.empty() ? DamageType::meteorit : kill.type);

    row.isFree = false;
    row.isDipping = true;
    row.time = GameMissionController::killPanelTime;
    row.way = row.below = 0;
    row.alpha = kill.me == Me::None ? OthersAlpha : 1;
    Place(row);
    row.Owner().SetParent(MyTransform.Get(), false);
    row.Owner().SetActive(true);
}

void KillMenuController::OnFrame()
{
    const float seconds = Clock::FrameTime();
    for (const Ref<KillMenuItem>& row : items)
    {
        if (row->isFree)
            continue;
        row->time -= seconds;
        row->below = std::max(0.f, row->below - MoveUp * seconds);
        const bool isOldest = row->Owner().SiblingIndex() == 0;
        if (row->time <= 0 && isOldest && Disable(*row, seconds * Clock::Scale()))
            Free(*row);
        else
            Place(*row);
    }
    PlaceWaiting();
}

bool KillMenuController::Disable(KillMenuItem& row, float seconds)
{
    row.way += row.isDipping ? -seconds * speedStart : seconds * speed;
    if (row.isDipping && row.way <= Dip)
    {
        row.way = Dip;
        row.isDipping = false;
    }
    return row.way >= 1;
}

void KillMenuController::Place(KillMenuItem& row)
{
    Rectangle& place = *row.Owner().Get<Rectangle>();
    const bool isBelowCar = FreeView::current && FreeView::current->MyCar().y > place.Pixels().y;
    place.shift.y = (isBelowCar ? -row.way : row.way) * WayOut - row.below; // away from the car
    row.Owner().Get<Fade>()->alpha = row.alpha * (1 - std::max(0.f, row.way));
}

// Returns the row to the pool. The others move up.
void KillMenuController::Free(KillMenuItem& row)
{
    const float height = row.Owner().Get<Rectangle>()->Height() + MyTransform->Get<LayoutGroup>()->gap;
    row.isFree = true;
    row.Owner().SetParent(offParrent.Get(), false);
    for (const Ref<KillMenuItem>& other : items)
    {
        other->below += height;
        Place(*other); // OnFrame may already have placed it for this frame
    }
}

void KillMenuController::OnEnabled()
{
    for (const Ref<KillMenuItem>& row : items)
        row->time = 0; // rows from before the feed was hidden leave at once
}

void KillMenuController::OnDisabled()
{
    waiting.clear();
}

DESCRIBE_RECORD(IconDeathType, name, Icon);
DESCRIBE(KillMenuItem, Component, killer, killed, weapon, isFree);
DESCRIBE(KillMenuController, Component, MyTransform, offParrent, items, damageType, speed, speedStart);
