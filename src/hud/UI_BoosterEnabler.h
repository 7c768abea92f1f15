#pragma once
#include "engine/core/Component.h"

class Image;
class Text;
class UI_BoosterEnabler;
struct Booster;

class UI_BoosterEnablerOne : public Component
{
public:
    Ref<Text> countText, nameText;
    Ref<Image> iconImg;
    Ref<Object> selectImg;

    void SetItem(const Booster& booster, UI_BoosterEnabler& panel);
    void UpdateCount();
    void SetSelected(bool selected);
    void ClickIt();
    const Booster* target = nullptr;

private:
    Ref<UI_BoosterEnabler> parent;
};

// Booster selection of the briefing. The selected booster is used up when the briefing ends.
class UI_BoosterEnabler : public Component
{
public:
    Ref<Text> description;
    std::vector<Ref<UI_BoosterEnablerOne>> items;
    static bool HasChoice();                   // the player owns a booster that is useful in this round
    void ClickBooster(const Booster& booster); // selects it; a second click clears the selection

private:
    void OnEnabled() override;
    void Init();
    void UpdateSelected();
    bool isInited = false;
};
