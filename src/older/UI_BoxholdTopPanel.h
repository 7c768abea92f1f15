#pragma once
#include "engine/core/Component.h"

class Rectangle;
class Text;
class UI_BackAndSettingsButton;

// The top bar of the older garage: the back button, the player's money, and a panel that slides in with each screen.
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
    void ShowBackButton(bool isBack); // also makes room for it beside the panels
    Ref<Object> newsButton;           // only visible in the main menu

    // --- called by its buttons
    void ClickOnShopPage(int page);
    void ClickOnShopMats() { ClickOnShopPage(0); }
    void ClickOnShop();
    void OpenShopAtPage(int page); // scrolls the open shop
    void OpenSettingsBtnClick();
    void OpenProfileBtnClick();
    void OpenMissionBtnClick();
    void OpenEventBtnClick();
    void GoToBoxhold();
    void ShowNewsBtn(); // opens the car's card

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    void ShowName();
    static constexpr float animationSpeed = 10;
    std::vector<Ref<Rectangle>> panels; // indexed by Panels; some screens share one
    Panels currentPanel = Panels::mainMenu;
    Ref<Rectangle> wasPanel;
    float calculatedPosition = 0;   // distance that the panel still has to slide; 0 at rest
    Ref<Rectangle> myRectTransform; // area of the panels
    Ref<UI_BackAndSettingsButton> backAndSettingsBtn;
    Ref<Object> purse; // hidden on screens that need its space
    Ref<Text> playerName;
};
