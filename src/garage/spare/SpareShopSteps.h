#pragma once
// Further steps for lessons in the garage.
#include "garage/lessons/ShopTutorialStep.h"

namespace BoxholdUI
{
class UI_InventarPanel;
}

// --- other buttons
class ShopTutorialStepToBoxhold : public ShopTutorialStepShadowButton // back into the garage
{
    Object* Original() const override;
};
class ShopTutorialStepRaceMode : public ShopTutorialStepShadowButton // the campaign
{
    Object* Original() const override;
};
class ShopTutorialStepLevel : public ShopTutorialStepShadowButton // its first map
{
    Object* Original() const override;
    void Dress(const Object& original, Object& copy) override;
};

// A tile of the collection, also one that can't be pressed yet.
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

// --- more to see
class ShopTutorialStepShadowButtonAddImg : public ShopTutorialStepShadowButton // a second one, only to look at
{
public:
    void Launch(Action onFinishAction) override;

private:
    void OnDisabled() override;
    std::string secondShadow; // its key
    Ref<Object> second;
};

class ShopTutorialStepShadowButtonBox : public ShopTutorialStepShadowButton
{
    void Dress(const Object& original, Object& copy) override;
    Ref<Rectangle> arrowPos; // an arrow, below the box's picture; anchored at the upper left corner
};

// --- more to wait for
class ShopTutorialStepShadowButtonWaitRecive : public ShopTutorialStepShadowButton // until he has claimed his prize
{
public:
    void Launch(Action onFinishAction) override;

private:
    Routine WaitForClaim(Action onFinishAction);
    Ref<Object> arrowObj;
};

class ShopTutorialStepPreloaderPlay : public ShopTutorialStep // the loading screen's own button
{
public:
    void Launch(Action onFinishAction) override;

private:
    void OnClick();
    Ref<Button> play;
};
