#include "garage/boxes/UI_BoxOpenTimer.h"

#include "app/AudioSystemManager.h"
#include "app/CountdownText.h"
#include "app/RealTimeManager.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/boxes/UI_OpenBoxConfirm.h"
#include "garage/BoxholdWindow.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"

static constexpr const char* NoTime = "--:--:--"; // until the clock is synchronised

static Inventory& Items()
{
    return PlayerScript::playerScript().inventory();
}

static const LootboxData& KindOf(int boxType)
{
    return Library::instance().lootBoxSettings.boxes.at(std::size_t(boxType));
}

// ------------------------------------------------------------------------------------------------------------ one slot

std::shared_ptr<LootBoxUnopened> UI_BoxOpenTimer::Box() const
{
    return Items().GetBox(boxIndex);
}

void UI_BoxOpenTimer::OnEnabled()
{
    Inventory::onReciveLootBox.Add(this, &UI_BoxOpenTimer::CheckMyState);
    LootBoxUnopened::onLootBoxStateChanged.Add(this, &UI_BoxOpenTimer::CheckMyState);
    Texts::onLanguage.Add(this, &UI_BoxOpenTimer::CheckMyState);
    CheckMyState();
}

void UI_BoxOpenTimer::OnDisabled()
{
    Inventory::onReciveLootBox.RemoveAll(this);
    LootBoxUnopened::onLootBoxStateChanged.RemoveAll(this);
    Texts::onLanguage.RemoveAll(this);
}

void UI_BoxOpenTimer::CheckMyState()
{
    count.Stop();
    const auto box = Box();
    root->SetActive(bool(box));
    emptyPlace->SetActive(!box);
    if (!box)
        return;
    const bool isReady = box->IsCanOpenNow(), isOpening = box->IsOnOpening();
    const LootboxData& kind = KindOf(box->boxIndx());
    boxSprite->sprite = isReady ? kind.boxOpenSprite() : kind.boxSprite();
    nameText->SetText(box->title());
    leagueText->SetText(isReady ? std::string() : LootBoxLibrary::LeagueTitle(box->league()));
    openNowBG->SetActive(isReady);
    openNowPanel->SetActive(isReady);
    openAfterPanel->SetActive(!isReady);
    const bool canStart = !Items().IsAnyLootBoxInOpening();
    timerText->icon = isOpening ? "clock" : canStart ? "hand" : "";
    timerText->color = isOpening ? openColor : canStart ? startColor : waitColor;
    timerText->SetText(CountdownText(box->WaitOpen() * OneSecond));
    if (isOpening)
        count = StartRoutine(Count());
}

Routine UI_BoxOpenTimer::Count()
{
    timerText->SetText(NoTime);
    while (!RealTimeManager::ready())
        co_yield NextFrame();
    while (Box()->IsOnOpening())
    {
        timerText->SetText(CountdownText(Box()->GetWaitTime()));
        co_yield Seconds(1);
    }
    AudioSystemManager::ClickSound("ui_timer");
    LootBoxUnopened::onLootBoxStateChanged(); // also updates the other slots, whose boxes can be started now
}

void UI_BoxOpenTimer::Click()
{
    const auto box = Box();
    if (box && !box->IsCanOpenNow())
        return UI_OpenBoxConfirm::ConfirmBox(box);
    AudioSystemManager::ClickSound();
    if (box)
        UI_LootBoxWindowSoloCard::ShowLootboxReciver(box);
    else // an empty slot opens the play menu, because rounds fill it
        BoxholdUI::BoxholdWindow::Push(BoxholdUI::BoxholdCommands::selectGame);
}

// --------------------------------------------------------------------------------------------- boxes filled by winning

CollectibleBoxSave& UI_CollectibleBox::GetSave() const
{
    return PlayerScript::playerScript().cariera.GetWINbox();
}

CollectibleBoxSave& UI_CollectibleBoxMVP::GetSave() const
{
    return PlayerScript::playerScript().cariera.GetMVPbox();
}

void UI_CollectibleBox::OnEnabled()
{
    Inventory::onReciveLootBox.Add(this, &UI_CollectibleBox::VisualUpdate);
    Texts::onLanguage.Add(this, &UI_CollectibleBox::VisualUpdate);
    VisualUpdate();
}

void UI_CollectibleBox::OnDisabled()
{
    Inventory::onReciveLootBox.RemoveAll(this);
    Texts::onLanguage.RemoveAll(this);
}

void UI_CollectibleBox::SetText(const std::string& text, bool isTime)
{
    descriptionText->SetText(isTime ? std::string() : text);
    timeText->SetText(isTime ? text : std::string());
    timeText->Owner().SetActive(isTime);
    filler->Owner().SetActive(!isTime && filler->fill < 1);
}

void UI_CollectibleBox::VisualUpdate()
{
    count.Stop();
    const CollectibleBoxSave& save = GetSave();
    const LootboxData& kind = KindOf(save.boxType());
    const CollectibleBoxSave::Status status = save.GetStatus();
    const bool isReady = status == CollectibleBoxSave::Status::canOpen;
    boxSprite->sprite = isReady ? kind.boxOpenSprite() : kind.boxSprite();
    readyBG->SetActive(isReady);
    plate->ground = isReady ? Ground::Orange : Ground::Dark;
    if (isReady)
        enableAnim->Play();
    else
        enableAnim->Stop();
    switch (status)
    {
    case CollectibleBoxSave::Status::canOpen:
        filler->fill = 1;
        return SetText(Texts::Get("ID_open_now", "MainMenu"), false);
    case CollectibleBoxSave::Status::onCollect:
        filler->fill = float(save.count()) / float(save.max());
        return SetText(Join(save.count(), "/", save.max()), false);
    case CollectibleBoxSave::Status::onWait:
        filler->fill = 0;
        count = StartRoutine(Count());
    }
}

Routine UI_CollectibleBox::Count()
{
    SetText(NoTime, true);
    while (!RealTimeManager::ready())
        co_yield NextFrame();
    while (GetSave().GetStatus() == CollectibleBoxSave::Status::onWait)
    {
        SetText(CountdownText(GetSave().blockDate() - RealTimeManager::Now()), true);
        co_yield Seconds(1);
    }
    VisualUpdate();
}

void UI_CollectibleBox::OpenBox()
{
    CollectibleBoxSave& save = GetSave();
    if (save.GetStatus() == CollectibleBoxSave::Status::canOpen)
    {
        AudioSystemManager::ClickSound();
        save.Consume();
    }
    else
        UI_OpenBoxConfirm::ConfirmBox(std::make_shared<LootBoxUnopened>(save.boxType(), PlayerScript::playerLeague()),
                                      &save);
    VisualUpdate();
}

// --------------------------------------------------------------------------------------------------------------- texts

void UI_ShowStarfForLootbox::OnEnabled()
{
    onUpdate.Add(this, &UI_ShowStarfForLootbox::Rewrite);
}

void UI_ShowStarfForLootbox::OnDisabled()
{
    onUpdate.RemoveAll(this);
}

void UI_ShowStarfForLootbox::Rewrite()
{
    Owner().Get<Text>()->SetText(Join(std::max(0, Items().starsForLootBox()), "/10"));
}

void UI_StarsForBox::OnEnabled()
{
    Inventory::onReciveLootBox.Add(this, &UI_StarsForBox::UpdateCount);
    UpdateCount();
}

void UI_StarsForBox::OnDisabled()
{
    Inventory::onReciveLootBox.RemoveAll(this);
}

void UI_StarsForBox::UpdateCount()
{
    Owner().Get<Text>()->SetText(Join(Items().CheckedStarsCount(), "/", Inventory::kStarsPerBox));
}

DESCRIBE(UI_BoxOpenTimer, Component, boxIndex, root, openNowPanel, openAfterPanel, openNowBG, emptyPlace, boxSprite,
         timerText, leagueText, nameText, waitColor, startColor, openColor, Click);
DESCRIBE(UI_CollectibleBox, Component, descriptionText, timeText, filler, boxSprite, readyBG, plate, enableAnim,
         OpenBox);
DESCRIBE(UI_CollectibleBoxMVP, UI_CollectibleBox);
DESCRIBE(UI_ShowStarfForLootbox, Component);
DESCRIBE(UI_StarsForBox, Component);
