#include "garage/UI_RateWindow.h"

#include "app/AudioSystemManager.h"
#include "engine/app/Browser.h"
#include "engine/interface/Image.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "garage/UI_SettingsPanel.h"

void UI_RateWindow::SetVisible(bool isVisible)
{
    if (isVisible)
    {
        rateWindow->SetActive(true);
        thankWindow->SetActive(false);
        TakeStars(0);
    }
    PopUpWindow::SetVisible(isVisible);
}

void UI_RateWindow::TakeStars(int mark)
{
    const Color starsColor[] = {Color::Hex(0x56607A), Color()};
    rate = mark;
    for (int i = 0; i < int(stars.size()); ++i)
    {
        const bool isLit = i < mark;
        stars[std::size_t(i)]->color = starsColor[isLit];
        stars[std::size_t(i)]->second = isLit ? Color{0, 0, 0, 0} : Color::Hex(0x39445F);
    }
    rateNow->interactable = mark > 0;
}

void UI_RateWindow::Rate()
{
    constexpr const char* page = "ID_ui_rate_page"; // optional text: address of a feedback page for unhappy players
    constexpr int happy = 4;
    AudioSystemManager::ClickSound();
    UI_SettingsPanel::SetRate(1);
    LogInfo("rated ", rate);
    if (rate < happy && Texts::Has(page, "ui") && Browser::Open(Texts::Get(page, "ui")))
        return SetVisible(false);
    rateWindow->SetActive(false);
    thankWindow->SetActive(true);
}

void UI_RateWindow::Later()
{
    AudioSystemManager::ClickSound("ui_back");
    SetVisible(false);
}

DESCRIBE(UI_RateWindow, PopUpWindow, stars, rateNow, rateWindow, thankWindow, TakeStars, Rate, Later);
