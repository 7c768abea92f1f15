#include "devtools/BotPathView.h"

#include "ai/AI_Deathmatch.h"
#include "combat/ItemRespawner.h"
#include "engine/core/World.h"
#include "engine/drawing/Blends.h"
#include "modes/RespawnPoint.h"
#include "modes/TreasureHuntDropPlace.h"
#include "modes/WayFlyer.h"
#include "vehicle/CarScript.h"

void BotPathView::Switch()
{
    if (BotPathView* shown = World::FindOne<BotPathView>())
        return shown->Owner().Destroy();
    Object& view = NewObject("BotPathView");
    view.MakePersistent();
    view.Add<BotPathView>();
}

static constexpr Color Yellow{1, 0.9f, 0.1f}, Black{0, 0, 0}, Red{1, 0.2f, 0.2f}, Blue{0.2f, 0.5f, 1},
    Grey{0.5f, 0.5f, 0.5f}, White{1, 1, 1};

static void Line(Blends& blends, Vector3 from, Vector3 to, const Color& color)
{
    constexpr float width = 0.2f;
    blends.Streak(from, to, width, Tint::Cover(color), Tint::Cover(color));
}

static void Ball(Blends& blends, Vector3 place, const Color& color)
{
    constexpr float radius = 1;
    blends.Puff(place, radius, 0, Tint::Cover(color), Tint::Cover(color));
}

static void Draw(Blends& blends, const RespawnPoint& place)
{
    const Object& mine = place.Owner();
    Ball(blends, mine.Position(), Yellow);
    Line(blends, mine.ToWorld({0, 0.5f, 0}), mine.ToWorld({0, 0.5f, 2}), Yellow);
    for (const Ref<TreasureHuntDropPlace>& home : place.DropPlace)
        if (home)
            Line(blends, mine.Position() + Up, home->Owner().Position() + Up, Black);
}

static const Color& ColorOf(const ItemRespawner& spawner)
{
    static constexpr const Color* colors[] = {&Red, &Yellow, &Blue}; // indexed by PowerUpType
    return spawner.items.empty() ? Grey : *colors[std::size_t(spawner.items.front().powerUpType)];
}

void BotPathView::AddTo(Blends& blends) const
{
    for (AI_Deathmatch* bot : World::FindAll<AI_Deathmatch>())
        if (const CarScript* car = bot->car(); car && !car->isDestroyed)
        {
            bot->DrawWay(blends);
            bot->DrawLastPoint(blends);
        }
    for (const RespawnPoint* place : World::FindAll<RespawnPoint>())
        Draw(blends, *place);
    for (const ItemRespawner* spawner : World::FindAll<ItemRespawner>())
        Ball(blends, spawner->Owner().Position(), ColorOf(*spawner));
    for (const WayFlyerAnimate* flight : World::FindAll<WayFlyerAnimate>())
        for (int i = 0; i < flight->Parts() * 10; ++i)
            Line(blends, flight->PlaceAt(float(i) / 10), flight->PlaceAt(float(i + 1) / 10), White);
}

DESCRIBE(BotPathView, Effect);
