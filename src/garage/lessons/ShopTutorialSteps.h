#pragma once
// The steps of the garage's lessons that differ from the plain one: they prepare what is needed, or wait for more than
// a tap. During the lessons the profile is saved at the end of each one only, so a game that ends in the middle of one
// has neither given nor taken anything.
#include "garage/lessons/ShopTutorialStep.h"
#include "modes/GameMissionController.h"
#include "profile/PlayerScriptCariera.h"

class Text;
namespace BoxholdUI
{
class ItemsCollection;
}

// What is the player's name?
class ShopTutorialStepEnterName : public ShopTutorialStep
{
public:
    void Launch(Action onFinishAction) override;

private:
    void AfterName();
};

// The same, and enough to make the first car better.
class ShopTutorialStepInitRepaint : public ShopTutorialStepEnterName
{
public:
    void PreWaitAction() override;
    void Launch(Action onFinishAction) override;
};

// Coins for who has few. Its object tells when it is over.
class ShopTutorialStepInitRepaintTut3 : public ShopTutorialStep
{
public:
    void PreWaitAction() override;
};

// A box to open, and coins for what will be in it.
class ShopTutorialStepInitLootBox : public ShopTutorialStep
{
public:
    void Launch(Action onFinishAction) override;

private:
    void Config();
    Ref<Text> told;   // of the step that speaks of the box
    std::string gift; // its key for who has won none
};

// The box holds what the lesson needs, and opens at once for nothing.
class ShopTutorialStepCustomLootBoxIndex : public ShopTutorialStepShadowButton
{
public:
    void PreWaitAction() override;
    void Launch(Action onFinishAction) override;

private:
    bool IsOver() const override;
    void OnDisabled() override;
    int tutorBoxIndx = -1; // which lesson's cards; -1: its own
    Ref<Text> cost;        // price of the skip, in the step that points at it
    Ref<Object> adBtn;     // offers a video instead; hidden here
};

// Waits until the box has been looked through.
class ShopTutorialStepWaitLBShadowButton : public ShopTutorialStepShadowButton
{
public:
    void Launch(Action onFinishAction) override;

private:
    Routine WaitForBox(Action onFinishAction);
    Ref<Object> panelObj, blackBack; // the hint, and the dark
};

// A paint or decal of the strip.
class ShopTutorialStepItemInBoxhold : public ShopTutorialStepShadowButton
{
    Object* Original() const override;
    void Dress(const Object& original, Object& copy) override;
    int itemIndx = 1;
    Ref<BoxholdUI::ItemsCollection> itemsHolder;
};

class ShopTutorialStepTargetBtn : public ShopTutorialStepShadowButton
{
    Object* Original() const override;
    Ref<Button> targetBtn;
};

class ShopTutorialStepPlay : public ShopTutorialStepShadowButton // the large button of the garage
{
    Object* Original() const override;
};

// Chooses a challenge and takes the covers off all of them; it ends when they are gone.
class ShopTutorialStepShadowButtonWithDelay : public ShopTutorialStepShadowButton
{
public:
    void Launch(Action onFinishAction) override;
};

// Off to a race, which counts as learned once it has been driven to its end, whatever the place.
class ShopTutorialStepShadowButtonLaunchGame : public ShopTutorialStepShadowButton
{
public:
    const GameMissionController& GetMissionCotroller() const { return *race; }
    void AddFinishTutorial(GameMissionController& gmc);
    void BeginRace(bool isAnimated);

private:
    void AfterTap() override { BeginRace(true); }
    Ref<const GameMissionController> race;
    PlayerScriptCariera::Tutorials tutorForRace = PlayerScriptCariera::Tutorials::Race1;
    int lapsCount = 1;
    std::string told; // on the loading screen; key of the sheet "tutor"
};
