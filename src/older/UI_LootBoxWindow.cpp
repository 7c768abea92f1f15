#include "older/UI_LootBoxWindow.h"

#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "garage/boxes/UI_Card.h"
#include "garage/BoxholdWindow.h"
#include "garage/PopUpManager.h"
#include "profile/LootBoxController.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;

// ----------------------------------------------------------------------------------------------------------------- box
void LootBoxOpen::Restart()
{
    _animVal = 0;
    filler->fill = 0;
    for (const Ref<Animator>& animator : anims)
    {
        animator->SetBool("shake", false);
        animator->SetTrigger("init");
    }
}

void LootBoxOpen::OnFrame()
{
    if (_animVal >= openTime)
        return;
    const bool isHeld = !Input::Touches().empty() && Input::Touches().front().IsDown();
    _animVal = std::clamp(_animVal + Clock::FrameTime() * (isHeld ? 1.f : -2.f), 0.f, openTime);
    const float share = _animVal / openTime;
    const bool isOpen = share >= 1;
    filler->fill = share;
    for (const Ref<Animator>& animator : anims)
    {
        animator->SetBool("shake", isHeld && !isOpen);
        if (isOpen)
            animator->SetTrigger("action");
    }
    if (isOpen)
        return UI_LootBoxWindow::OnBoxOpenAnimationFinished(animationTime);
    const float turn = std::min(1.f, 3 * share) * Clock::FrameTime() * 360;
    sawTransform->SetLocalRotation(sawTransform->LocalRotation() * FromEuler(0, 0, turn));
}

// -------------------------------------------------------------------------------------------------------------- window
void UI_LootBoxWindow::PreloadLootboxReciver()
{
    static SceneLoad load;
    if (!_instance && load.IsDone())
        load = World::Load("scene_LootBox", /*additive*/ true);
}

bool UI_LootBoxWindow::isOnShowBox()
{
    return _instance && _instance->myRoot->IsActive();
}

void UI_LootBoxWindow::ShowLootboxReciver(int lootBoxIndex)
{
    const auto box = PlayerScript::playerScript().inventory().GetBox(lootBoxIndex);
    if (!_instance || !box)
        return;
    UI_LootBoxWindow& own = *_instance;
    own.currentLootBox = lootBoxIndex;
    own.generatedLoot = LootBoxController::OpenBox(box->boxIndx(), box->league());
    own.cams.Stop(*own.myRoot);
    BoxholdWindow::Push(BoxholdCommands::lootBoxWindow);
    for (const Ref<UI_LootCard>& card : own.lootCards)
        card->Owner().SetActive(false);
    own.headerText->SetKey("open_box");
    own.helperText->SetActive(true);
    own.claimBtnsGroup->SetActive(false);
    own.myRoot->SetActive(true);
    own.cameraController->Restart();
}

void UI_LootBoxWindow::OnBoxOpenAnimationFinished(float delay)
{
    UI_LootBoxWindow& own = *_instance;
    PlayerScript& player = PlayerScript::playerScript();
    own.helperText->SetActive(false);
    if (!player.inventory().ConsumeLootBox(own.currentLootBox))
    {
        LogError("Cant open box after animation ", own.currentLootBox);
        return own.claimBtnsGroup->SetActive(true);
    }
    own.generatedLoot = LootBoxController::Recive(std::move(own.generatedLoot));
    player.Save();
    own.headerText->SetKey("received");
    own.StartRoutine(own.ShowCards(delay));
}

Routine UI_LootBoxWindow::ShowCards(float delay)
{
    const std::size_t count = std::min(lootCards.size(), generatedLoot.size());
    const auto eachCard = [&](auto show)
    {
        for (std::size_t i = 0; i < count; ++i)
            show(*lootCards[i], generatedLoot[i]);
    };
    co_yield Seconds(delay - UI_LootCard::RevealTime); // the box bursts meanwhile
    eachCard(
        [](UI_LootCard& card, const LootCard& loot)
        {
            card.Owner().SetActive(true);
            card.ApplyLootCard(loot);
            card.SetContentVisible(false);
            card.SetPlaceHolderVisible(true);
            card.FanOut();
        });
    co_yield Seconds(UI_LootCard::RevealTime);
    eachCard([](UI_LootCard& card, const LootCard&) { card.SetContentVisible(true); });
    co_yield Seconds(0.2f);
    claimBtnsGroup->SetActive(true);
}

void UI_LootBoxWindow::CloseThis(bool isCheckAfter)
{
    cams.Resume();
    myRoot->SetActive(false);
    BoxholdWindow::Pop();
    if (isCheckAfter)
        PopUpManager::CheckWindows();
}

DESCRIBE(LootBoxOpen, Component, anims, openTime, animationTime, filler, sawTransform);
DESCRIBE(UI_LootBoxWindow, Component, myRoot, helperText, claimBtnsGroup, headerText, cameraController, lootCards,
         ClaimClick, CloseThis);
