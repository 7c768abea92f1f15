#pragma once
// The windows that only the older garage has, created on first use. It shares all others with the newer garage.
#include "engine/core/Component.h"

class RightPanelMod;
class SpecialMenu;
class UI_BoxholdTopPanel;
class UI_ConfirmWindow;
class UI_SelectCarPanel;
class UI_UpgradeButton;
class UI_WeaponsUpgrade;

class ExternalTemplateBase
{
public:
    Ref<Object> prefab, parent; // set in the scene
    void Init();                // creates the window unless it exists; logs an error without prefab or parent
    Object* objectItem();       // the window, created on first use
    bool IsOpen() const { return made && made->IsActive(); }
    void Hide();

protected:
    explicit ExternalTemplateBase(std::string_view window) : name(window) {}

private:
    std::string_view name;
    Ref<Object> made;
};

template <class T>
class ExternalTemplate : public ExternalTemplateBase
{
public:
    ExternalTemplate() : ExternalTemplateBase(TypeName<T>()) {}
    T& instance()
    {
        if (!componentInstance)
            if (Object* window = objectItem())
                componentInstance = window->Get<T>();
        return *componentInstance;
    }

private:
    Ref<T> componentInstance;
};

class ShopGUIControllerBetta : public Component
{
public:
    ExternalTemplate<UI_BoxholdTopPanel> p_topMenu;
    ExternalTemplate<UI_UpgradeButton> p_upgradeTimer;
    ExternalTemplate<RightPanelMod> p_rightPanel;
    ExternalTemplate<UI_SelectCarPanel> p_selectCarPanel;
    ExternalTemplate<UI_ConfirmWindow> p_confirmBuyWindow;
    ExternalTemplate<UI_WeaponsUpgrade> p_weaponsUpgrade;
    ExternalTemplate<SpecialMenu> p_specialOfferCarMenu;
    void InitPrafs(); // creates some of the windows in advance, hidden
};
