#pragma once
#include "engine/core/Component.h"

class Image;
class Rectangle;
class Text;
class UI_RadioButtonTopPanel;

// The older garage's top bar: who the player is and what he has, the way back, and for each screen a panel of its own,
// which slides in.
class UI_BoxholdTopPanel : public Component
{
public:
    enum class Panels
    {
        mainMenu,
        playMenu,
        settings,
        shop,
        credits,
        chalanges
    };
    void ShowPanel(Panels index);
    Panels CurrentPanel() const { return currentPanel; }
    void ShowBackButton(bool isBack); // otherwise there is only the gear for the settings

    void BackClick();
    void ClickOnShopPage(int page);
    void ClickOnShopMats() { ClickOnShopPage(0); }
    void ClickOnShop();
    void OpenShopAtPage(int page); // while it is open
    void OpenSettingsBtnClick();
    void OpenProfileBtnClick();
    void OpenMissionBtnClick();
    void OpenEventBtnClick();
    void RateInfoShow();
    void GoToBoxhold();
    void ShowNewsBtn();

    Ref<Text> playerName, gold, cry, level, rateNowInfo;
    Ref<Image> levelFiller;
    Ref<Object> newsButton;                      // on the main menu
    Ref<UI_RadioButtonTopPanel> buttonsSettings; // profile, settings
    Ref<UI_RadioButtonTopPanel> challanges;      // missions, events

private:
    void OnFrame() override;
    float animationSpeed = 10;
    std::vector<Ref<Rectangle>> panels;
    Panels currentPanel = Panels::mainMenu;
    Ref<Rectangle> wasPanel;
    float calculatedPosition = 0; // how far the panel still has to go; 0: it rests
    Ref<Object> backButton;
};
