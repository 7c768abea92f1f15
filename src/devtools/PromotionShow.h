#pragma once
#include "engine/core/Component.h"
#include "ui/UI_MainMenu.h"

// Offers what the menus can advertise, whether it is due or not.
class PromotionShow : public Component
{
public:
    void OfferTestDrive(); // in the middle of a race, which then begins anew with that car
    void HideList();       // under a lobby

private:
    Routine Drive();
};

// A tab whose window offers further buttons; a pressed one tells its name.
class ContextWindowShow : public Component, public IContextMenuWindow
{
public:
    int MenuBtnsCount() const override { return int(names.size()); }
    ContextButtonSet GetSet(int index) override;
    void Open();

private:
    void OnDestroyed() override;
    std::vector<std::string> names, icons;
    Ref<Text> told;
};
