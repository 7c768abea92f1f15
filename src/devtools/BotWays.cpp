#include "devtools/BotWays.h"

#include "ai/AI_Deathmatch.h"
#include "engine/core/World.h"
#include "vehicle/CarScript.h"

void BotWays::Switch()
{
    if (BotWays* shown = World::FindOne<BotWays>())
        return shown->Owner().Destroy();
    Object& view = NewObject("BotWays");
    view.Survive();
    view.Add<BotWays>();
}

void BotWays::AddTo(Blends& blends) const
{
    for (AI_Deathmatch* bot : World::FindAll<AI_Deathmatch>())
        if (const CarScript* car = bot->car(); car && !car->isDestroyed)
            bot->DrawWay(blends);
}

DESCRIBE(BotWays, Effect);
