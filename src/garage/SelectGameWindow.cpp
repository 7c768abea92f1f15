#include "garage/SelectGameWindow.h"

#include "profile/Campaign.h"
#include "ui/UI_GameSelectMenu.h"

using namespace BoxholdUI;

void SelectGameWindow::OnStarted()
{
    if (KeepFirst(instance, this))
        Owner().Survive();
}

const MapsHolderData& SelectGameWindow::mapsData()
{
    return MapsHolderData::instance();
}

DESCRIBE(SelectGameWindow, Component, gameSelectMenu);
