#pragma once
#include "garage/BoxholdWindowAnimated.h"

class ShopItemObj;
class UI_RadioButtonTopPanel;

namespace BoxholdUI
{
class UI_InventarPanel;

// All that the player has and may get: cars, gears, weapons, wheels. The button that opened it chooses the tab.
class UI_CollectionPanel : public BoxholdWindowAnimated
{
public:
    static inline Ref<UI_CollectionPanel> instance;
    void PreAnimShow(BoxholdCommands command) override;
    void PreAnimHide(BoxholdCommands command) override;

    void ClickCars();
    void ClickGears();
    void ClickWeapons();
    void ClickWheels();
    void ShowDecals(); // of the car in use, in the same place

private:
    void OnCreated() override;
    void ClickIndx(int index, const ShopItemObj* first);
    void LeadBackToCars(); // from their decals
    Ref<UI_InventarPanel> panel;
    Ref<UI_RadioButtonTopPanel> tabs;
    Ref<Object> carArrows;
    BoxholdCommands lastCommand = BoxholdCommands::root;
};
}
