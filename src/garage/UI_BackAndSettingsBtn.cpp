#include "garage/UI_BackAndSettingsBtn.h"

#include "app/AudioSystemManager.h"
#include "garage/BoxholdWindow.h"

using namespace BoxholdUI;

void UI_BackAndSettingsBtn::BackClick()
{
    AudioSystemManager::ClickSound("ui_back");
    GoBack();
}

void UI_BackAndSettingsBtn::GoBack()
{
    if (const auto back = std::exchange(customBack, {}))
        back();
    else
        BoxholdWindow::Pop();
}

void UI_BackAndSettingsBtn::SetingsClick()
{
    AudioSystemManager::ClickSound();
    BoxholdWindow::Push(BoxholdCommands::settings);
}

DESCRIBE(UI_BackAndSettingsBtn, Component, BackClick, SetingsClick);
