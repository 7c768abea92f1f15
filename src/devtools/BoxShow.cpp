#include "devtools/BoxShow.h"

#include "boxes/UI_LootBoxWindowSoloCard.h"
#include "engine/core/World.h"

void BoxShow::OnStarted()
{
    UI_LootBoxWindowSoloCard::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(box, league));
    StartRoutine(Tap());
}

Routine BoxShow::Tap()
{
    while (!UI_LootBoxWindowSoloCard::isOnShowBox())
        co_yield NextFrame();
    for (co_yield Seconds(2);; co_yield Seconds(every))
        if (UI_LootBoxWindowSoloCard* screen = World::FindOne<UI_LootBoxWindowSoloCard>())
            screen->ShowNextCard();
}

DESCRIBE(BoxShow, Component, box, league, every);
