#pragma once
// The steps of the garage tutorials. Except in the last tutorial, the profile isn't saved while the garage is locked,
// so a player who quits in the middle has neither gained nor lost anything.
#include "garage/lessons/ShopTutorialStep.h"
#include "modes/GameMissionController.h"
#include "profile/PlayerScriptCariera.h"

class Text;
namespace BoxholdUI
{
class ItemsCollection;
}

// Asks for the player's name.
class ShopTutorialStepEnterName : public ShopTutorialStep
{
public:
    void Launch(Action onFinishAction) override;

private:
    void AfterName();
};

// Asks for the player's name, and provides the parts and coins for the first upgrade of the car.
class ShopTutorialStepInitRepaint : public ShopTutorialStepEnterName
{
public:
    void PreWaitAction() override;
    void Launch(Action onFinishAction) override;
};

// Gives coins to a player who has few. An animation on the same object ends the step.
class ShopTutorialStepInitRepaintTut3 : public ShopTutorialStep
{
public:
    void PreWaitAction() override;
};

// Provides a box that is already opening, and coins to upgrade an item from it.
class ShopTutorialStepInitLootBox : public ShopTutorialStep
{
public:
    void Launch(Action onFinishAction) override;

private:
    void Config();
    Ref<Text> told;   // text of the step about the box
    std::string gift; // key of that text if the player hasn't won a box
};

// Points at a button that leads to the box. The box contains what the tutorial needs, and skipping its wait is free.
class ShopTutorialStepCustomLootBoxIndex : public ShopTutorialStepShadowButton
{
public:
    void PreWaitAction() override;
    void Launch(Action onFinishAction) override;

private:
    bool IsOver() const override;
    void OnDisabled() override;
    int tutorBoxIndx = -1; // UI_LootBoxWindowSoloCard::tutorialIndex for the box
    Ref<Text> cost;        // price of the skip; null except in the step that points at the skip button
    Ref<Object> adBtn;     // button that shortens the wait by a video; hidden during the tutorial
};

// Waits until the player has seen all cards of the box, and then points at a button.
class ShopTutorialStepWaitLBShadowButton : public ShopTutorialStepShadowButton
{
public:
    void Launch(Action onFinishAction) override;

private:
    Routine WaitForBox(Action onFinishAction);
    Ref<Object> panelObj, blackBack; // hint; dark overlay
};

// Points at a paint or decal in the strip.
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

class ShopTutorialStepPlay : public ShopTutorialStepShadowButton // the large play button of the garage
{
    Object* Original() const override;
};

// Selects a challenge and unlocks all challenges in the play menu. Ends when their covers have faded out.
class ShopTutorialStepShadowButtonWithDelay : public ShopTutorialStepShadowButton
{
public:
    void Launch(Action onFinishAction) override;
};

// Starts a race. It counts as completed when the player has finished it, whatever the place.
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
    std::string told; // text on the loading screen; key in the sheet "tutor"
};
