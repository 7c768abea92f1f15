#pragma once
#include "engine/core/Component.h"
#include "ui/UI_MainMenu.h"

// Shows the promotions of the menus, even if they aren't due.
class PromotionShow : public Component
{
public:
    void OfferTestDrive(); // starts a race and offers the test drive; accepting it restarts the race
    void HideList();       // hides the list while a lobby is open

private:
    Routine Drive();
};

// A tab whose window adds buttons to the menu. Pressing one shows its name.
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
