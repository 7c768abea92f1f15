#include "garage/boxes/UI_OpenBoxConfirm.h"

#include "app/AudioSystemManager.h"
#include "app/CountdownText.h"
#include "app/MoneyFormater.h"
#include "app/RealTimeManager.h"
#include "engine/drawing/BuiltModel.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/AdsController.h"
#include "garage/boxes/UI_BoxOpenTimer.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/Purchase.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "ui/KeyMenu.h"
#include "ui/ModalWindows.h"
#include "ui/PriceTag.h"

static constexpr TimeSpan ByVideo = OneHour, NotWorthAVideo = 5 * OneSecond;

void UI_OpenBoxConfirm::OnCreated()
{
    _instance = this;
    Hide();
}

void UI_OpenBoxConfirm::ConfirmBox(std::shared_ptr<LootBoxUnopened> box, const CollectibleBoxSave* filledBy)
{
    if (!_instance)
        return;
    _instance->canvas->SetOn(true);
    _instance->root->SetActive(true);
    _instance->SetBox(std::move(box), filledBy);
}

void UI_OpenBoxConfirm::SetBox(std::shared_ptr<LootBoxUnopened> box, const CollectibleBoxSave* filledBy)
{
    AudioSystemManager::ClickSound();
    currentBox = std::move(box);
    fill = filledBy;
    Rebuild();
}

void UI_OpenBoxConfirm::Hide()
{
    count.Stop(); // Count() uses currentBox
    currentBox = nullptr;
    root->SetActive(false);
    canvas->SetOn(false);
}

static bool IsGrey(const Color& color)
{
    const auto [least, most] = std::minmax({color.r, color.g, color.b});
    return most - least < 0.15f;
}

void UI_OpenBoxConfirm::ShowContents()
{
    int parts = currentBox->cardsCount(), least = currentBox->minCoins(), most = currentBox->maxCoins();
    if (const auto lesson = UI_LootBoxWindowSoloCard::LessonCards(); !lesson.empty())
    {
        parts = least = 0;
        for (const LootCard& card : lesson)
            (card.lootType() == LootType::coins ? least : parts) += card.count();
        most = least;
    }
    const std::string coins = MoneyFormater::IntToMoneyString(least);
    cardsCount->SetText(Join("×", parts));
    coinsCount->SetText(least == most ? coins : Join(coins, "–", MoneyFormater::IntToMoneyString(most)));
}

void UI_OpenBoxConfirm::Rebuild()
{
    count.Stop();
    if (!currentBox)
        return Hide();
    const LootboxData& kind = Library::instance().lootBoxSettings.boxes.at(std::size_t(currentBox->boxIndx()));
    boxImage->sprite = kind.boxSprite();
    if (const BuiltModel* model = BuiltModel::Find("box_" + kind.m_boxName))
        colour->color = IsGrey(model->paint) ? Lerp(model->paint, model->accent, 0.5f) : model->paint;
    boxNameText->SetText(currentBox->title());
    leagueText->SetText(LootBoxLibrary::LeagueTitle(currentBox->league()));
    ShowContents();
    for (const Ref<Object>& part :
         {openBtn, adSkipBtn, crySkipBtn, timerObj, cantOpenText, waitText, descriptionObject})
        part->SetActive(false);

    const auto& held = PlayerScript::playerScript().inventory().unopenedLootBoxes;
    if (currentBox->WaitOpen() == 0 || std::ranges::find(held, currentBox) == held.end())
        ShowInfo();
    else if (currentBox->IsCanOpenNow())
        Open();
    else if (currentBox->IsOnOpening())
        ShowOpening();
    else
        ShowClosed();
    KeyMenu& keys = *root->Get<KeyMenu>(); // the focus never starts on a button that costs something
    keys.first = openBtn->IsSwitchedOn() ? openBtn->Get<Button>() : keys.back.Get();
}

void UI_OpenBoxConfirm::ShowInfo()
{
    descriptionObject->SetActive(true);
    descriptionText->SetText(currentBox->description());
    leagueText->SetText(currentBox->header());
    fillText->Owner().SetActive(fill);
    fillBar->Owner().SetActive(fill && fill->GetStatus() == CollectibleBoxSave::Status::onCollect);
    if (!fill)
        return;
    fillBar->fill = float(fill->count()) / float(fill->max());
    if (fill->GetStatus() == CollectibleBoxSave::Status::onWait)
        count = StartRoutine(Count());
    else
    {
        fillText->icon.clear();
        fillText->SetText(Join("<b>", fill->count(), "</b> / ", fill->max()));
    }
}

void UI_OpenBoxConfirm::Open()
{
    const std::shared_ptr<LootBoxUnopened> box = currentBox;
    Hide();
    UI_LootBoxWindowSoloCard::ShowLootboxReciver(box);
}

void UI_OpenBoxConfirm::ShowOpening()
{
    const TimeSpan left = currentBox->GetWaitTime();
    timerObj->SetActive(true);
    adSkipBtn->SetActive(!isFreeOpenTrigger && left > NotWorthAVideo && AdsController::IsCanShowRewardedVido());
    adSkipTimeText->SetText(left > ByVideo ? "−1:00:00" : Texts::Get("ID_open_now", "MainMenu"));
    crySkipBtn->SetActive(true);
    NameSkip(/*isBesideVideo*/ adSkipBtn->IsSwitchedOn());
    PriceTag::Show(*crySkipCount, isFreeOpenTrigger ? 0 : currentBox->GetSkipCost(), /*isCrystals*/ true);
    timerText->color = Color::Hex(0x6FDDEE);
    count = StartRoutine(Count());
}

// The longer text and the price only fit if the button has the whole width.
void UI_OpenBoxConfirm::NameSkip(bool isBesideVideo)
{
    if (isBesideVideo)
        crySkipWhat->SetKeyOf("ID_ui_open", "ui");
    else
        crySkipWhat->SetKeyOf("ID_open_now", "MainMenu");
}

void UI_OpenBoxConfirm::ShowClosed()
{
    const bool isBusy = PlayerScript::playerScript().inventory().IsAnyLootBoxInOpening();
    openBtn->SetActive(!isBusy);
    timerObj->SetActive(!isBusy);
    waitText->SetActive(!isBusy);
    cantOpenText->SetActive(isBusy);
    crySkipBtn->SetActive(isBusy);
    NameSkip(/*isBesideVideo*/ false);
    PriceTag::Show(*crySkipCount, currentBox->GetSkipCost(), /*isCrystals*/ true);
    timerText->color = Color::Hex(0xF4F6FB);
    timerText->SetText(CountdownText(currentBox->WaitOpen() * OneSecond));
}

// Reads the clock each second instead of counting, because the computer might have been asleep.
Routine UI_OpenBoxConfirm::Count()
{
    Text& text = fill ? *fillText : *timerText;
    text.icon = "clock";
    while (fill ? fill->GetStatus() == CollectibleBoxSave::Status::onWait : currentBox->IsOnOpening())
    {
        text.SetText(CountdownText(fill ? fill->blockDate() - RealTimeManager::Now() : currentBox->GetWaitTime()));
        co_yield Seconds(1);
    }
    Rebuild();
}

// ------------------------------------------------------------------------------------------------------------- buttons

void UI_OpenBoxConfirm::BoxSrtartOpenClick()
{
    AudioSystemManager::ClickSound();
    if (!RealTimeManager::ready())
        return ModalWindows::Message(Texts::Get("ID_sh2_multiplayer_unable_head", "list2"),
                                     Texts::Get("ID_sh2_connection_lost", "list2"), [this] { Rebuild(); });
    if (PlayerScript::playerScript().inventory().IsAnyLootBoxInOpening())
        return Rebuild();
    currentBox->BeginOpen();
    Hide();
}

void UI_OpenBoxConfirm::BoxSkipAdClick()
{
    AudioSystemManager::ClickSound();
    if (!AdsController::IsCanShowRewardedVido())
        return Rebuild();
    AdsController::ShowRewardedVideo(
        [this, box = currentBox]
        {
            box->SkipTime(ByVideo);
            StartRoutine(RebuildWhenReady());
        },
        [this] { Rebuild(); }, "boxOpenSkipTime");
}

Routine UI_OpenBoxConfirm::RebuildWhenReady()
{
    while (!RealTimeManager::ready())
        co_yield NextFrame();
    Rebuild();
}

void UI_OpenBoxConfirm::BoxCkipCryClick()
{
    AudioSystemManager::ClickSound();
    if (currentBox->IsCanOpenNow())
        return Rebuild();
    PlayerScript& player = PlayerScript::playerScript();
    const int needCrys = std::exchange(isFreeOpenTrigger, false) ? 0 : currentBox->GetSkipCost();
    if (player.BuyByCrystals(needCrys))
    {
        currentBox->SkipAllTime();
        return Rebuild();
    }
    Hide();
    Purchase::LookForCrystals();
}

DESCRIBE(UI_OpenBoxConfirm, Component, canvas, root, openBtn, adSkipBtn, crySkipBtn, timerObj, cantOpenText, waitText,
         descriptionObject, boxNameText, leagueText, cardsCount, coinsCount, timerText, adSkipTimeText, crySkipWhat,
         crySkipCount, descriptionText, fillText, fillBar, boxImage, colour, Hide, BoxSrtartOpenClick, BoxSkipAdClick,
         BoxCkipCryClick);
