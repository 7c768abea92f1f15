#pragma once
#include "engine/core/Component.h"

class Image;
class Text;
class UI_BoosterEnabler;
struct Booster;

// One booster on the panel.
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

// During the briefing the player may pick a booster for this round; it is paid with the first tap.
class UI_BoosterEnabler : public Component
{
public:
    Ref<Text> description;
    std::vector<Ref<UI_BoosterEnablerOne>> items;
    static bool HasChoice();                   // he owns one that is of use in this round
    void ClickBooster(const Booster& booster); // a second time: none

private:
    void OnEnabled() override;
    void Init();
    void UpdateSelected();
    bool isInited = false;
};
