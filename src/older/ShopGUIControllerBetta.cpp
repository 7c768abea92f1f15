#include "older/ShopGUIControllerBetta.h"

#include "older/GarageWidgets.h"
#include "older/RightPanelMod.h"
#include "older/SpecialMenu.h"
#include "older/UI_BoxholdTopPanel.h"
#include "older/UI_ConfirmWindow.h"

void ExternalTemplateBase::Init()
{
    if (made)
        return;
    if (!prefab || !parent)
        return LogError(name, " has no template, or no parent");
    made = Copy(*prefab, parent.Get(), prefab->IsSwitchedOn());
}

Object* ExternalTemplateBase::objectItem()
{
    Init();
    return made.Get();
}

void ExternalTemplateBase::Hide()
{
    if (made)
        made->SetActive(false);
}

void ShopGUIControllerBetta::InitPrafs()
{
    for (ExternalTemplateBase* window : std::initializer_list<ExternalTemplateBase*>{
             &p_upgradeTimer, &p_confirmBuyWindow, &p_weaponsUpgrade, &p_specialOfferCarMenu})
    {
        window->Init();
        window->Hide();
    }
}

template <class... Windows>
static bool DescribeHolders()
{
    return (DescribedRecord<ExternalTemplate<Windows>, &ExternalTemplate<Windows>::prefab,
                            &ExternalTemplate<Windows>::parent>::done &&
            ...);
}
[[maybe_unused]] static const bool areDescribed =
    DescribeHolders<UI_BoxholdTopPanel, UI_UpgradeButton, RightPanelMod, UI_SelectCarPanel, UI_ConfirmWindow,
                    UI_WeaponsUpgrade, SpecialMenu>();

DESCRIBE(ShopGUIControllerBetta, Component, p_topMenu, p_upgradeTimer, p_rightPanel, p_selectCarPanel,
         p_confirmBuyWindow, p_weaponsUpgrade, p_specialOfferCarMenu);
