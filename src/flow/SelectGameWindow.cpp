#include "flow/SelectGameWindow.h"

#include "flow/UI_GameSelectMenu.h"
#include "profile/Campaign.h"

using namespace BoxholdUI;

void SelectGameWindow::OnStarted()
{
    if (KeepFirst(instance, this))
        Owner().MakePersistent();
}

const MapsHolderData& SelectGameWindow::mapsData()
{
    return MapsHolderData::instance();
}

DESCRIBE(SelectGameWindow, Component, gameSelectMenu);
