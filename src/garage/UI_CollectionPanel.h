#pragma once
#include "garage/BoxholdWindowAnimated.h"

class ShopItemObj;
class UI_RadioButtonTopPanel;

namespace BoxholdUI
{
class UI_InventarPanel;

// Cars, gears, weapons and wheels, in tabs. The menu button that opened the panel selects the tab.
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
    void ShowDecals(); // decals of the shown car, in place of the cars

private:
    void OnCreated() override;
    void ClickIndx(int index, const ShopItemObj* first);
    void LeadBackToCars(); // makes the back button return from the decals to the cars
    Ref<UI_InventarPanel> panel;
    Ref<UI_RadioButtonTopPanel> tabs;
    Ref<Object> carArrows;
    BoxholdCommands lastCommand = BoxholdCommands::root;
};
}
