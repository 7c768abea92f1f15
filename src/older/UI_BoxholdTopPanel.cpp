#include "older/UI_BoxholdTopPanel.h"

#include "engine/core/Clock.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "garage/UI_Shop.h"
#include "older/GarageWidgets.h"
#include "older/Gui.h"
#include "profile/PlayerScript.h"

void UI_BoxholdTopPanel::OnEnabled()
{
    PlayerScript::onNameChange.Add(this, &UI_BoxholdTopPanel::ShowName);
    ShowName();
}

void UI_BoxholdTopPanel::OnDisabled()
{
    PlayerScript::onNameChange.RemoveAll(this);
}

void UI_BoxholdTopPanel::ShowName()
{
    playerName->SetText(PlayerScript::playerScript().data.name);
}

void UI_BoxholdTopPanel::ShowPanel(Panels index)
{
    if (index == currentPanel)
        return;
    wasPanel = panels.at(std::size_t(currentPanel));
    currentPanel = index;
    Rectangle& panel = *panels.at(std::size_t(index));
    calculatedPosition = myRectTransform->Width();
    wasPanel->Owner().SetActive(index == Panels::mainMenu); // other screens have a title in the old panel's place
    panel.Owner().SetActive(true);
    panel.shift.x = calculatedPosition;
    purse->SetActive(index != Panels::settings && index != Panels::credits);
}

// The interpolation aims slightly past 0, because it would never quite reach its target.
void UI_BoxholdTopPanel::OnFrame()
{
    if (calculatedPosition <= 0)
        return;
    const float width = myRectTransform->Width();
    calculatedPosition = Lerp(calculatedPosition, -0.1f * width, Clock::FrameTime() * animationSpeed);
    Rectangle& panel = *panels.at(std::size_t(currentPanel));
    if (calculatedPosition < 0)
    {
        calculatedPosition = 0;
        for (const Ref<Rectangle>& other : panels)
        {
            other->Owner().SetActive(other == &panel);
            other->shift.x = 0;
        }
    }
    panel.shift.x = calculatedPosition;
    if (currentPanel == Panels::mainMenu && calculatedPosition > 0)
        wasPanel->shift.x = calculatedPosition - width; // slides out as the main menu slides in
}

void UI_BoxholdTopPanel::ShowBackButton(bool isBack)
{
    constexpr float itsWidth = 128; // units, including the gap
    backAndSettingsBtn->ShowBackButton(isBack);
    myRectTransform->SetOffsets({isBack ? itsWidth : 0, 0}, {0, 0});
}

void UI_BoxholdTopPanel::ClickOnShopPage(int page)
{
    ClickOnShop();
    OpenShopAtPage(page);
}

void UI_BoxholdTopPanel::ClickOnShop()
{
    Gui()->OpenShop();
}

void UI_BoxholdTopPanel::OpenShopAtPage(int page)
{
    BoxholdUI::UI_Shop::instance->ShowPage(BoxholdUI::ShopPages(page));
}

void UI_BoxholdTopPanel::OpenSettingsBtnClick()
{
    Gui()->OpenSettings();
}

void UI_BoxholdTopPanel::OpenProfileBtnClick()
{
    Gui()->OpenProfile();
}

void UI_BoxholdTopPanel::OpenMissionBtnClick()
{
    Gui()->ShowMissionWindow();
}

void UI_BoxholdTopPanel::OpenEventBtnClick()
{
    Gui()->ShowTimeLimitedWindow();
}

void UI_BoxholdTopPanel::GoToBoxhold()
{
    Gui()->BackToRootBoxhold();
}

void UI_BoxholdTopPanel::ShowNewsBtn()
{
    newsButton->SetActive(false);
    Gui()->ShowCarInfo();
}

DESCRIBE(UI_BoxholdTopPanel, Component, newsButton, panels, myRectTransform, backAndSettingsBtn, purse, playerName,
         ClickOnShopPage, ClickOnShopMats, ClickOnShop, OpenShopAtPage, OpenSettingsBtnClick, OpenProfileBtnClick,
         OpenMissionBtnClick, OpenEventBtnClick, GoToBoxhold, ShowNewsBtn);
