#include "ui/UI_RateWindow.h"

#include "app/AudioSystemManager.h"
#include "engine/interface/Image.h"
#include "engine/interface/Widgets.h"
#include "profile/PlayerScript.h"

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
    rate = mark;
    for (int i = 0; i < int(stars.size()); ++i)
    {
        const bool isLit = i < mark;
        stars[std::size_t(i)]->color = isLit ? Color() : Color::Hex(0x56607A);
        stars[std::size_t(i)]->second = isLit ? Color{0, 0, 0, 0} : Color::Hex(0x39445F);
    }
    rateNow->interactable = mark > 0;
}

// No shop hears of it here, so everybody is thanked.
void UI_RateWindow::Rate()
{
    AudioSystemManager::ClickSound();
    PlayerScript& player = PlayerScript::playerScript();
    player.data.gameStarsRate = 1;
    player.Save();
    LogInfo("rated ", rate);
    rateWindow->SetActive(false);
    thankWindow->SetActive(true);
}

void UI_RateWindow::Later()
{
    AudioSystemManager::ClickSound("ui_back");
    SetVisible(false);
}

DESCRIBE(UI_RateWindow, PopUpWindow, stars, rateNow, rateWindow, thankWindow, TakeStars, Rate, Later);
