#include "garage/lessons/ShopTutorialSteps.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Templates.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/UI_ChallengePanel.h"
#include "garage/BotMenuWindow.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/boxes/UI_OpenBoxConfirm.h"
#include "garage/ItemsCollection.h"
#include "garage/lessons/ShopTutorial.h"
#include "garage/lessons/UI_GameModeTutorDisabler.h"
#include "modes/RaceMissionController.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

static PlayerScript& Player()
{
    return PlayerScript::playerScript();
}

static void HaveAtLeast(int gold)
{
    if (Player().GetGold() >= gold)
        return;
    Player().SetGold(gold);
    PlayerScript::onMoneyChange();
}

// ------------------------------------------------------------------------------------------------- name, car and coins
void ShopTutorialStepEnterName::Launch(Action onFinishAction)
{
    ShopTutorialStep::Launch(std::move(onFinishAction));
    PlayerScript::onNameChange.Add(this, &ShopTutorialStepEnterName::AfterName);
    ModalWindows::Rename(Texts::Get("ID_tutor_name", "tutor"));
}

void ShopTutorialStepEnterName::AfterName()
{
    PlayerScript::onNameChange.RemoveAll(this);
    NextStep();
}

void ShopTutorialStepInitRepaint::PreWaitAction()
{
    constexpr int parts = 2, gold = 112; // enough for the first upgrade
    ShopCar& car = Library::instance().shop_Cars.front();
    if (car.GetLevel() == 0)
        car.AddCards(parts - car.GetPartsCount());
    HaveAtLeast(gold);
}

void ShopTutorialStepInitRepaint::Launch(Action onFinishAction)
{
    ShopTutorialStepEnterName::Launch(std::move(onFinishAction));
    Hide();
}

void ShopTutorialStepInitRepaintTut3::PreWaitAction()
{
    constexpr int few = 100;
    if (Player().GetGold() < few)
        Player().AddGold(few, false);
}

// ----------------------------------------------------------------------------------------------------------------- box
void ShopTutorialStepInitLootBox::Launch(Action onFinishAction)
{
    Config();
    ShopTutorialStep::Launch(std::move(onFinishAction));
    NextStep();
}

void ShopTutorialStepInitLootBox::Config()
{
    constexpr int gold = 95; // together with the gold in the box, enough for the upgrade that follows
    Inventory& inventory = Player().inventory();
    const auto won = inventory.GetBox(0);
    inventory.RemoveLootBox(0);
    inventory.AddLootBox(won ? won->boxIndx() : inventory.lastRecivedLootBox());
    inventory.GetBox(0)->BeginOpen();
    told->SetKeyOf(won ? "ID_tutor_box_slot" : gift, "tutor");
    HaveAtLeast(gold);
}

void ShopTutorialStepCustomLootBoxIndex::PreWaitAction()
{
    if (adBtn)
        adBtn->SetActive(false);
    if (cost)
        cost->SetText("0");
}

void ShopTutorialStepCustomLootBoxIndex::Launch(Action onFinishAction)
{
    if (!IsOver())
    {
        UI_OpenBoxConfirm::isFreeOpenTrigger = true;
        UI_LootBoxWindowSoloCard::tutorialIndex = tutorBoxIndx;
    }
    ShopTutorialStepShadowButton::Launch(std::move(onFinishAction));
}

// Returns true if the box has opened because its time ran out.
bool ShopTutorialStepCustomLootBoxIndex::IsOver() const
{
    return cost && !Player().inventory().IsAnyLootBoxInOpening();
}

void ShopTutorialStepCustomLootBoxIndex::OnDisabled()
{
    ShopTutorialStepShadowButton::OnDisabled();
    if (cost)
        UI_OpenBoxConfirm::isFreeOpenTrigger = false; // still set if the box opened because its time ran out
}

void ShopTutorialStepWaitLBShadowButton::Launch(Action onFinishAction)
{
    Owner().SetActive(true);
    StartRoutine(WaitForBox(std::move(onFinishAction)));
}

Routine ShopTutorialStepWaitLBShadowButton::WaitForBox(Action onFinishAction)
{
    panelObj->SetActive(false);
    blackBack->SetActive(false);
    co_yield Seconds(1);
    while (UI_LootBoxWindowSoloCard::IsDue())
        co_yield NextFrame();
    blackBack->SetActive(true);
    co_yield Seconds(0.6f);
    ShopTutorialStepShadowButton::Launch(onFinishAction);
    panelObj->SetActive(true);
}

// ----------------------------------------------------------------------------------------------- buttons without a key
Object* ShopTutorialStepItemInBoxhold::Original() const
{
    Object* const cell = itemsHolder->GetItemByIndx(itemIndx);
    // The button is disabled while the cell grows. A copy made then would be too small.
    const bool isThere = cell && cell->Get<Button>()->interactable;
    return isThere ? cell : nullptr;
}

void ShopTutorialStepItemInBoxhold::Dress(const Object& original, Object& copy)
{
    if (AnimationPlayer* player = copy.Get<AnimationPlayer>())
        copy.Destroy(*player);
    copy.Get<BoxholdUI::ItemsCollectionOne>()->SetItem(*original.Get<BoxholdUI::ItemsCollectionOne>()->target);
}

Object* ShopTutorialStepTargetBtn::Original() const
{
    return &targetBtn->Owner();
}

Object* ShopTutorialStepPlay::Original() const
{
    return BoxholdUI::BotMenuWindow::instance->GetPlayBtn();
}

// --------------------------------------------------------------------------------------------------------------- races
void ShopTutorialStepShadowButtonWithDelay::Launch(Action onFinishAction)
{
    constexpr int middle = 1;
    const Object* const card = Original();
    if (UI_ChallengePanel* panel = card ? card->GetAbove<UI_ChallengePanel>() : nullptr)
        panel->PlayMap(middle);
    ShopTutorialStepShadowButton::Launch(std::move(onFinishAction));
    Copy(Template("NewModesConfetti"));
    UI_GameModeTutorDisabler::onFinishShowAnimation.Add(this,
                                                        [this]
                                                        {
                                                            UI_GameModeTutorDisabler::onFinishShowAnimation.Clear();
                                                            NextStep();
                                                        });
    UI_GameModeTutorDisabler::Open();
}

void ShopTutorialStepShadowButtonLaunchGame::BeginRace(bool isAnimated)
{
    ShopTutorial::lastRace = tutorForRace;
    Preloader::nextHint = told;
    UI_ChallengePanel::customGMC = race;
    UI_ChallengePanel::customLaps = lapsCount;
    Preloader::onStartGame.Add(this, &ShopTutorialStepShadowButtonLaunchGame::AddFinishTutorial);
    UI_ChallengePanel::instance->BeginLoad(isAnimated);
}

void ShopTutorialStepShadowButtonLaunchGame::AddFinishTutorial(GameMissionController& gmc)
{
    if (auto* own = dynamic_cast<RaceMissionController*>(&gmc))
        own->SetCustomLaps(lapsCount);
    gmc.onEndGame.AddFree([id = tutorForRace] { Player().cariera.CompleateTutorial(id); });
}

DESCRIBE(ShopTutorialStepEnterName, ShopTutorialStep);
DESCRIBE(ShopTutorialStepInitRepaint, ShopTutorialStepEnterName);
DESCRIBE(ShopTutorialStepInitRepaintTut3, ShopTutorialStep);
DESCRIBE(ShopTutorialStepInitLootBox, ShopTutorialStep, told, gift);
DESCRIBE(ShopTutorialStepCustomLootBoxIndex, ShopTutorialStepShadowButton, tutorBoxIndx, cost, adBtn);
DESCRIBE(ShopTutorialStepWaitLBShadowButton, ShopTutorialStepShadowButton, panelObj, blackBack);
DESCRIBE(ShopTutorialStepItemInBoxhold, ShopTutorialStepShadowButton, itemIndx, itemsHolder);
DESCRIBE(ShopTutorialStepTargetBtn, ShopTutorialStepShadowButton, targetBtn);
DESCRIBE(ShopTutorialStepPlay, ShopTutorialStepShadowButton);
DESCRIBE(ShopTutorialStepShadowButtonWithDelay, ShopTutorialStepShadowButton);
DESCRIBE(ShopTutorialStepShadowButtonLaunchGame, ShopTutorialStepShadowButton, race, tutorForRace, lapsCount, told);
