#include "devtools/BoxShow.h"

#include "app/Constants.h"
#include "engine/core/World.h"
#include "flow/Preloader.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/boxes/UI_OpenBoxConfirm.h"
#include "older/UI_LootBoxWindow.h"
#include "profile/PlayerScript.h"
#include "spare/UI_JunkYardWindow.h"

void BoxShow::OnStarted()
{
    if (junkYard)
        StartRoutine(ShowJunkYard());
    else if (older)
        StartRoutine(ShowOlder());
    else if (window)
    {
        Inventory& items = PlayerScript::playerScript().inventory();
        items.AddLootBox(box);
        UI_OpenBoxConfirm::ConfirmBox(items.GetBox(0));
    }
    else
    {
        UI_LootBoxWindowSoloCard::ShowLootboxReciver(std::make_shared<LootBoxUnopened>(box, league));
        StartRoutine(Tap());
    }
}

Routine BoxShow::Tap()
{
    while (!UI_LootBoxWindowSoloCard::isOnShowBox())
        co_yield NextFrame();
    for (co_yield Seconds(2);; co_yield Seconds(every))
        if (UI_LootBoxWindowSoloCard* screen = World::FindOne<UI_LootBoxWindowSoloCard>())
            screen->ShowNextCard();
}

Routine BoxShow::ShowJunkYard()
{
    co_yield NextFrame();
    PlayerScript::playerScript().data.scrapsCount += 3 * Constants::instance().kScrapsForJunk;
    UI_JunkYardWindow::ShowJunkYard();
    while (UI_JunkYardWindow::isOnShow())
        co_yield NextFrame();
    Preloader::LoadBoxhold();
}

Routine BoxShow::ShowOlder()
{
    Inventory& items = PlayerScript::playerScript().inventory();
    items.AddLootBox(box);
    UI_LootBoxWindow::PreloadLootboxReciver();
    while (!UI_LootBoxWindow::isLoaded())
        co_yield NextFrame();
    UI_LootBoxWindow::ShowLootboxReciver(0);
}

DESCRIBE(BoxShow, Component, box, league, every, window, junkYard, older);
