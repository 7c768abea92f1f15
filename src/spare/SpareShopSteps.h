#pragma once
// More steps for garage tutorials.
#include "garage/lessons/ShopTutorialStep.h"

namespace BoxholdUI
{
class UI_InventarPanel;
}

// --- other buttons
class ShopTutorialStepToBoxhold : public ShopTutorialStepShadowButton // button back to the garage
{
    Object* Original() const override;
};
class ShopTutorialStepRaceMode : public ShopTutorialStepShadowButton // button of the campaign
{
    Object* Original() const override;
};
class ShopTutorialStepLevel : public ShopTutorialStepShadowButton // first map of the campaign
{
    Object* Original() const override;
    void Dress(const Object& original, Object& copy) override;
};

// Points at a tile of the collection, and makes a disabled tile look enabled.
class ShopTutorialStepSelectItem : public ShopTutorialStepShadowButton
{
public:
    void Launch(Action onFinishAction) override;

private:
    Object* Original() const override;
    void Dress(const Object& original, Object& copy) override;
    int indexToSelect = 1;
    Ref<BoxholdUI::UI_InventarPanel> itemPanel;
};

// --- additional highlights
// Also shows a second button, which can't be pressed.
class ShopTutorialStepShadowButtonAddImg : public ShopTutorialStepShadowButton
{
public:
    void Launch(Action onFinishAction) override;

private:
    void OnDisabled() override;
    std::string secondShadow; // key of the second button
    Ref<Object> second;
};

class ShopTutorialStepShadowButtonBox : public ShopTutorialStepShadowButton
{
    void Dress(const Object& original, Object& copy) override;
    Ref<Rectangle> arrowPos; // arrow below the box's image; anchored to the upper left corner
};

// --- additional conditions
// Waits until the player has claimed a reward, and then points at a button.
class ShopTutorialStepShadowButtonWaitRecive : public ShopTutorialStepShadowButton
{
public:
    void Launch(Action onFinishAction) override;

private:
    Routine WaitForClaim(Action onFinishAction);
    Ref<Object> arrowObj;
};

class ShopTutorialStepPreloaderPlay : public ShopTutorialStep // the play button of the loading screen
{
public:
    void Launch(Action onFinishAction) override;

private:
    void OnClick();
    Ref<Button> play;
};
