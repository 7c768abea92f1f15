#include "garage/BotMenuWindow.h"

#include "app/AudioSystemManager.h"

using namespace BoxholdUI;

void BotMenuWindow::Open(BoxholdCommands command)
{
    AudioSystemManager::ClickSound();
    Push(command);
}

void BotMenuWindow::BtnJumpToCar()
{
    ClearStack();
    BtnCar();
}

DESCRIBE(BotMenuWindow, BoxholdWindowAnimated, btnPlay, BtnPlay, BtnMultiplayer, BtnCar, BtnJumpToCar, BtnMissions,
         BtnEvents, BtnGears, BtnWeapon, BtnDecor);
