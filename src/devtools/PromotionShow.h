#pragma once
#include "engine/core/Component.h"
#include "spare/UI_MainMenu.h"

// Buttons of the scene Promotions, which shows promotions from the menus even if they aren't due.
class PromotionShow : public Component
{
public:
    void OfferTestDrive(); // starts a race, then offers a test drive if a car is available for it
    void HideList();       // hides this list, because a lobby opens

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
