#pragma once
#include "engine/core/Component.h"

class Rectangle;
class Text;
class UI_BackAndSettingsButton;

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
    void ShowBackButton(bool isBack); // the panels make room for it
    Ref<Object> newsButton;           // on the main menu

    // --- its buttons
    void ClickOnShopPage(int page);
    void ClickOnShopMats() { ClickOnShopPage(0); }
    void ClickOnShop();
    void OpenShopAtPage(int page); // of the open shop
    void OpenSettingsBtnClick();
    void OpenProfileBtnClick();
    void OpenMissionBtnClick();
    void OpenEventBtnClick();
    void GoToBoxhold();
    void ShowNewsBtn(); // the car's card

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void ShowName();
    static constexpr float animationSpeed = 10;
    std::vector<Ref<Rectangle>> panels; // by screen; several may share one
    Panels currentPanel = Panels::mainMenu;
    Ref<Rectangle> wasPanel;
    float calculatedPosition = 0;   // how far the panel still has to go; 0: it rests
    Ref<Rectangle> myRectTransform; // for the panels
    Ref<UI_BackAndSettingsButton> backAndSettingsBtn;
    Ref<Object> purse; // some windows have their own things there
    Ref<Text> playerName;
};
