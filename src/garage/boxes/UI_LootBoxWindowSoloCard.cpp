#include "garage/boxes/UI_LootBoxWindowSoloCard.h"

#include "app/AudioSystemManager.h"
#include "app/Screens.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "engine/sound/AudioSource.h"
#include "garage/boxes/UI_Card.h"
#include "garage/boxes/UI_SmallCardsPanel.h"
#include "garage/BoxholdWindowTimer.h"
#include "garage/PopUpManager.h"
#include "profile/Library.h"
#include "profile/LootBoxController.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;

static constexpr const char* BoxScene = "scene_lootBox_2";
static constexpr float RattleTime = 1, BurstTime = 0.9f; // seconds
static SceneLoad load;

// ------------------------------------------------------------------------------------------------------------ contents

static bool IsHeld(const UI_LootBoxWindowSoloCard::Box& box)
{
    const auto& held = PlayerScript::playerScript().inventory().unopenedLootBoxes;
    return std::ranges::find(held, box) != held.end();
}

LootCard UI_LootBoxWindowSoloCard::CardOf(const ShopItemObj& item, int count)
{
    const auto& all = LootBoxLibrary::instance().listOfAll();
    const LootDropDataShopItem* wanted = LootBoxLibrary::instance().GetItemLootData(&item);
    LootCard card(*std::ranges::find(all, wanted, [](const auto& one) { return one.get(); }));
    card.SetParts(count);
    return card;
}

LootCard UI_LootBoxWindowSoloCard::Coins(int count)
{
    LootCard card(std::make_shared<LootDropDataMoney>());
    card.SetParts(count);
    return card;
}

UI_LootBoxWindowSoloCard::Cards UI_LootBoxWindowSoloCard::LessonCards(int lesson)
{
    const Library& items = Library::instance();
    switch (lesson)
    {
    case 0: // after the driving lesson EmptyRace; introduces weapons that every player owns, and adds no parts
        return {Coins(100), CardOf(items.shop_PowerUpFire.front(), 0), CardOf(items.shop_PowerUpDrop.front(), 0),
                CardOf(items.shop_PowerUpBuff.front(), 0)};
    case 1:
        return {Coins(25), CardOf(items.shop_FrontGears.front(), 1), CardOf(items.shop_SideGears.front(), 1),
                CardOf(items.shop_BackGears.front(), 3)};
    default:
        return {};
    }
}

void UI_LootBoxWindowSoloCard::ShowLootboxReciver(Box box, std::optional<Cards> customList)
{
    const bool isHeld = IsHeld(box);
    const auto isThis = [&](const Opening& other) { return other.box == box; };
    if (isHeld && ((isOnShowBox() && isThis(_instance->now)) || std::ranges::any_of(waiting, isThis)))
        return; // double tap
    Cards cards = customList ? std::move(*customList) : LessonCards();
    tutorialIndex = -1;
    if (cards.empty() && !customList)
        cards = LootBoxController::OpenBox(box->boxIndx(), box->league());
    // Added before the cards are granted: the cards can make pop-ups due, and IsDue() holds those back.
    Opening& next = waiting.emplace_back(Opening{box, std::move(cards)});
    next.player = PlayerScript::playerScript();
    if (!isHeld) // a box outside the player's slots would be lost if the game closed now
    {
        next.cards = LootBoxController::Recive(std::move(next.cards));
        next.isGranted = true;
        next.player->Save();
    }
    PreloadLootboxReciver();
    if (_instance && !isOnShowBox() && !_instance->showWaiting.IsRunning())
        _instance->showWaiting = _instance->StartRoutine(_instance->ShowWaiting());
}

// Removes the box from the player's slots and adds its cards in the same save.
void UI_LootBoxWindowSoloCard::Grant()
{
    if (std::exchange(now.isGranted, true))
        return;
    if (PlayerScript::playerScript().inventory().ConsumeLootBox(*now.box))
        now.cards = LootBoxController::Recive(std::move(now.cards));
    else
        now.cards.clear();
}

// --------------------------------------------------------------------------------------------------------------- scene

void UI_LootBoxWindowSoloCard::PreloadLootboxReciver()
{
    if (!_instance && load.IsDone())
        load = World::Load(BoxScene, /*additive*/ true);
}

void UI_LootBoxWindowSoloCard::UnloadScene()
{
    if (World::IsLoaded(BoxScene))
        World::Unload(BoxScene);
    else
        LogInfo(BoxScene, " is not loaded");
}

bool UI_LootBoxWindowSoloCard::isOnShowBox()
{
    return _instance && _instance->root->IsActive();
}

bool UI_LootBoxWindowSoloCard::IsDue()
{
    return isOnShowBox() || std::ranges::any_of(waiting, [](const Opening& one) { return bool(one.player); });
}

void UI_LootBoxWindowSoloCard::OnStarted()
{
    if (!KeepFirst(_instance, this))
        return;
    showWaiting = StartRoutine(ShowWaiting());
}

Routine UI_LootBoxWindowSoloCard::ShowWaiting()
{
    while (Screens::isPreloaderShowed())
        co_yield NextFrame();
    std::erase_if(waiting, [](const Opening& one) { return !one.player; });
    if (waiting.empty())
        co_return;
    now = std::move(waiting.front());
    waiting.pop_front();
    Open();
}

// --------------------------------------------------------------------------------------------------------------- cards

void UI_LootBoxWindowSoloCard::Open()
{
    cams.Stop(*root);
    BoxholdWindow::Push(BoxholdCommands::lootBoxWindow);
    root->SetActive(true);
    isHurried = isClosing = false;
    currentCard = -1;
    for (const Ref<Object>& part :
         {tapToContinue, nextCardBtn, light, Ref<Object>(card->Owner()), Ref<Object>(smallCardsPanel->Owner())})
        part->SetActive(false);
    ShowParticles(false);
    countPlate->SetActive(false);

    boxAnimator = boxAnimators.at(std::size_t(now.box->boxIndx()));
    for (const Ref<Animator>& one : boxAnimators)
        one->Owner().SetActive(one == boxAnimator);
    Shine(boxAnimator->Owner().GetBelow<Model>()->OwnMaterial().color, 0.3f);
    boxAnimator->speed = 1;
    boxAnimator->Restart();
    boxAnimator->SetTrigger("Open");
    curtain->Restart("BoxCurtainUp");
    opening.Stop();
    opening = StartRoutine(Burst());
}

Routine UI_LootBoxWindowSoloCard::Burst()
{
    sound->PlayOnce("box_shake");
    for (float t = 0; t < RattleTime && !isHurried; t += Clock::FrameTime())
        co_yield NextFrame();
    UpdateCardsCountText();
    sound->PlayOnce("box_open");
    light->SetActive(true);
    for (float t = 0; t < BurstTime && !isHurried; t += Clock::FrameTime())
        co_yield NextFrame();
    Grant();
    boxAnimator->speed = 1;
    opening = {};          // otherwise ShowNextCard() would only speed up this routine
    if (now.cards.empty()) // the box is no longer in the player's slots
        Close();
    else
        ShowNextCard();
}

void UI_LootBoxWindowSoloCard::ShowNextCard()
{
    if (isClosing || !isOnShowBox())
        return;
    if (opening.IsRunning())
    {
        isHurried = true;
        boxAnimator->speed = 12;
        return;
    }
    if (smallCardsPanel->HidePreview()) // a key closes an enlarged card first
        return;
    showCardAnim.Stop();
    ++currentCard;
    tapToContinue->SetActive(true);
    if (currentCard < int(now.cards.size()))
    {
        showCardAnim = StartRoutine(ShowCard(currentCard)); // plays its own sound
        return;
    }
    AudioSystemManager::ClickSound();
    if (!smallCardsPanel->Owner().IsActive())
        ShowSummary();
    else
        Close();
}

Routine UI_LootBoxWindowSoloCard::ShowCard(const int index)
{
    static constexpr std::array sounds{"card_common", "card_rare", "card_mythic"},
        flights{"CardCommon", "CardRare", "CardMythic"};
    const LootCard& next = now.cards[std::size_t(index)];
    const std::size_t worth = std::min(std::size_t(next.rarity()), sounds.size() - 1);
    if (index > 0)
        boxAnimator->SetTrigger("Shake");
    card->Owner().SetActive(true);
    card->ApplyLootCard(next);
    card->SetPlaceHolderVisible(true);
    card->SetContentVisible(false);
    cardAnumator->Restart(flights[worth]);
    Shine(next.data()->GetRarityColor(), 0.14f + 0.12f * float(worth));
    UpdateCardsCountText();
    ShowParticles(true);
    sound->PlayOnce(sounds[worth]);
    co_yield Seconds(UI_LootCard::RevealTime);
    nextCardBtn->SetActive(true);
    card->SetContentVisible(true);
}

void UI_LootBoxWindowSoloCard::Shine(const Color& colour, float strength)
{
    Material& light = rays->OwnMaterial();
    light.color = colour.WithAlpha(1);
    light.alpha = strength;
}

void UI_LootBoxWindowSoloCard::ShowSummary()
{
    ShowParticles(false);
    card->Owner().SetActive(false);
    nextCardBtn->SetActive(false);
    tapToContinue->SetActive(false);
    smallCardsPanel->Owner().SetActive(true);
    smallCardsPanel->SetCards(now.cards);
}

void UI_LootBoxWindowSoloCard::UpdateCardsCountText()
{
    int sum = 0;
    for (int i = currentCard + 1; i < int(now.cards.size()); ++i)
    {
        const LootCard& one = now.cards[std::size_t(i)];
        sum += one.lootType() == LootType::coins ? 1 : one.count();
    }
    cardsInBoxCountText->SetText(sum > 0 ? Join("×", sum) : std::string());
    countPlate->SetActive(sum > 0);
}

void UI_LootBoxWindowSoloCard::ShowParticles(bool isOn)
{
    LogInfo("ShowParticles ", isOn);
    cardParticles->SetEmission(isOn);
}

// ------------------------------------------------------------------------------------------------------------- closing

void UI_LootBoxWindowSoloCard::Close()
{
    if (onClose)
    {
        const std::function<void()> action = onClose; // copied, because the action can reset onClose
        action();
        return HideSilent();
    }
    HideLootBoxReciver(true);
}

void UI_LootBoxWindowSoloCard::HideLootBoxReciver(bool isCheckAfter)
{
    isCheckWanted = isCheckAfter;
    isClosing = true;
    curtain->Restart("BoxCurtainDown");
    BoxholdWindow::Pop();
    if (!BoxholdWindowTimer::instance)
        return OnHideNow();
    BoxholdWindowTimer::onHideAllCall.RemoveAll(this);
    BoxholdWindowTimer::onHideAllCall.Add(this, &UI_LootBoxWindowSoloCard::OnHideNow);
}

void UI_LootBoxWindowSoloCard::OnHideNow()
{
    BoxholdWindowTimer::onHideAllCall.RemoveAll(this);
    HideSilent();
    if (isCheckWanted)
        PopUpManager::CheckWindows();
}

void UI_LootBoxWindowSoloCard::HideSilent()
{
    opening.Stop();
    showCardAnim.Stop();
    cams.Resume();
    root->SetActive(false);
    if (!waiting.empty())
        showWaiting = StartRoutine(ShowWaiting());
}

// ---------------------------------------------------------------------------------------------------------------- look

void LootBoxCameraScaler::OnFrame()
{
    Vector3 place = Owner().LocalPosition();
    place.z = scaleCurve.At(float(::Screen::width) / float(::Screen::height));
    Owner().SetLocalPosition(place);
}

void LootBoxLook::OnCreated()
{
    const BuiltModel* look = BuiltModel::Find(box);
    if (!look)
        return LogError("no model ", box);
    top->Get<Model>()->SetMesh(box);
    for (Model* model : Owner().GetAllBelow<Model>(true))
    {
        Material& material = model->OwnMaterial();
        material.color = look->paint;
        material.accent = look->accent;
        material.accent2 = look->accent2;
    }
    Owner().SetLocalScale(Vector3(look->scale));
}

DESCRIBE(UI_LootBoxWindowSoloCard, Component, root, nextCardBtn, tapToContinue, countPlate, card, cardAnumator,
         cardsInBoxCountText, smallCardsPanel, cardParticles, rays, light, sound, curtain, boxAnimators, ShowNextCard,
         HideLootBoxReciver);
DESCRIBE(LootBoxCameraScaler, Component, scaleCurve);
DESCRIBE(LootBoxLook, Component, box, top);
