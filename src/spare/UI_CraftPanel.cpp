#include "spare/UI_CraftPanel.h"

#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "garage/GarageItems.h"
#include "older/Gui.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

void UI_CraftPanelItem::SetItem(ShopItemObj& item)
{
    obj = &item;
    const int needed = item.IsCanUpgrade() ? item.NeedUpgradePartsCount() : 0;
    icon->sprite = GarageItems::PictureOf(item);
    craftUpgrade->SetText(needed > 0 ? Join("UPGRADE ", item.GetLevel()) : "");
    partsCount->SetText(Join(item.GetPartsCount(), "/", needed));
}

void UI_CraftPanelItem::ClickIt()
{
    if (!obj || !obj->IsGoldEnothToUpgrade() || !obj->Upgrade())
        return;
    SetItem(*obj);
    if (parent)
        parent->RebuildPanel();
}

void UI_CraftPanel::RebuildPanel()
{
    for (const Ref<Object>& made : std::exchange(list, {}))
        if (made)
            made->Destroy();
    LogError("Deprecated");
    itemTemplate->SetActive(false);
}

void UI_CraftPanel::ReciveLootFreeBox()
{
    for (int box = 0; box < 3; ++box)
        PlayerScript::playerScript().inventory().AddLootBox(0);
    if (ShopGUIControllerGamma* gui = Gui())
        gui->CheckWindows();
}

DESCRIBE(UI_CraftPanelItem, Component, parent, icon, partsCount, craftUpgrade, ClickIt);
DESCRIBE(UI_CraftPanel, Component, itemTemplate, list, RebuildPanel, ReciveLootFreeBox);
