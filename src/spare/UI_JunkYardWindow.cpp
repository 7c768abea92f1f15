#include "spare/UI_JunkYardWindow.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/MoneyFormater.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/physics/Body.h"
#include "flow/AdsController.h"
#include "garage/boxes/UI_Card.h"
#include "garage/BoxholdWindow.h"
#include "garage/GarageItems.h"
#include "garage/PopUpManager.h"
#include "garage/Purchase.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;

static constexpr int LastCardCost = 1; // crystals

// -------------------------------------------------------------------------------------------------------------- labels

void UI_JunkYardItem::SetItem(const LootCard& card)
{
    const LootDropData* drop = card.data().get();
    if (const auto* item = dynamic_cast<const LootDropDataShopItem*>(drop))
        imageIcon->sprite = GarageItems::PictureOf(*item->target());
    else if (const auto* booster = dynamic_cast<const LootDropDataBooster*>(drop))
        imageIcon->sprite = booster->booster()->sprite;
    else
        imageIcon->sprite = card.lootType() == LootType::coins ? "coin" : "reload";
    radionOn->SetActive(false);
    nameText->SetText(card.lootName());
    countText->SetText(card.count() > 1 ? MoneyFormater::IntToMoneyString(card.count()) : std::string());
}

void UI_JunkYardItem::SetWon()
{
    radionOn->SetActive(true);
}

// -------------------------------------------------------------------------------------------------------------- wrecks

void UI_ScrapWrek::Capture()
{
    if (std::exchange(isCaptured, true))
        return;
    basicMaterial = mesh->SharedMaterial();
    basicPosition = Owner().Position();
    basicRotation = Owner().Rotation();
}

void UI_ScrapWrek::CrashCar()
{
    mesh->SetSharedMaterial(Material::Find(burntMaterial));
    particle->Play();
    rb->SetKinematic(false);
    rb->AddTurn(angularForce, Push::Impulse);
    rb->SetVelocity(jumpForce);
}

void UI_ScrapWrek::Resurect()
{
    Owner().SetActive(true);
    Capture();
    mesh->SetSharedMaterial(basicMaterial);
    rb->SetKinematic(true);
    Owner().SetPose(basicPosition, basicRotation);
}

// ---------------------------------------------------------------------------------------------------------------- deal

bool UI_JunkYardWindow::isOnShow()
{
    return _instance && _instance->myRoot->IsActive();
}

void UI_JunkYardWindow::ShowJunkYard()
{
    if (!_instance)
        return;
    BoxholdWindow::Push(BoxholdCommands::lootBoxWindow);
    _instance->myRoot->SetActive(true);
    _instance->OpenNext();
    onShow();
}

void UI_JunkYardWindow::OpenNext()
{
    int& scraps = PlayerScript::playerScript().data.scrapsCount;
    const int price = Constants::instance().kScrapsForJunk;
    if (scraps < price)
        return HideJunkYard();
    scraps -= price;
    for (UI_ScrapsCounter* counter : myRoot->GetAllBelow<UI_ScrapsCounter>())
        counter->Rewrite();
    carToHide = -1;
    deal.OpenDumb();
    while (deal.TryOpenNext())
        ;
    cardIndxs = {0, 1, 2};
    isCrashed.assign(wrecks.size(), false);
    for (std::size_t i = 0; i < wrecks.size(); ++i)
    {
        wrecks[i]->Resurect();
        labels[i]->SetItem(deal.cards()[i]);
    }
    SetPossibleToOpenNext();
}

void UI_JunkYardWindow::SetPossibleToOpenNext()
{
    for (const Ref<Object>& part : {recivedItem, adBtn, cryBtn, exitBtn})
        part->SetActive(false);
    otherUI->SetActive(true);
    blur->blend = 0;
    isCanClick = true;
    if (carToHide >= 0)
        wrecks[std::size_t(carToHide)]->Owner().SetActive(false);
}

// The card doesn't depend on the wreck: it is a random one of those left.
void UI_JunkYardWindow::WreckClick(int index)
{
    PlayerScript& player = PlayerScript::playerScript();
    if (!isCanClick || isCrashed.at(std::size_t(index)))
        return;
    // Charged here, in the same save as the card, because the game might be closed between CryConfirm() and this tap.
    if (cardIndxs.size() == 1 && !player.BuyByCrystals(LastCardCost))
        return;
    BlockForCheck();
    isCrashed[std::size_t(index)] = true;
    carToHide = index;
    const auto left = cardIndxs.begin() + Dice::Int(0, int(cardIndxs.size()));
    const int won = *left;
    cardIndxs.erase(left);
    LootCard card = deal.cards()[std::size_t(won)];
    card.Recive();
    player.Save();
    wrecks[std::size_t(index)]->CrashCar();
    cameraAnimator->Play();
    AudioSystemManager::ClickSound("box_open");
    StartRoutine(ShowWon(won));
}

Routine UI_JunkYardWindow::ShowWon(const int card)
{
    co_yield Seconds(1);
    labels[std::size_t(card)]->SetWon();
    cardUI->SetCard(deal.cards()[std::size_t(card)]);
    otherUI->SetActive(false);
    recivedItem->SetActive(true);
    blur->blend = 1;
}

void UI_JunkYardWindow::ClaimClick()
{
    AudioSystemManager::ClickSound();
    if (cardIndxs.empty())
        return OpenNext();
    exitBtn->SetActive(true);
    adBtn->SetActive(cardIndxs.size() == 2);
    cryBtn->SetActive(cardIndxs.size() == 1);
    recivedItem->SetActive(false);
    otherUI->SetActive(true);
    blur->blend = 0;
}

void UI_JunkYardWindow::AdConfirm()
{
    AudioSystemManager::ClickSound();
    if (AdsController::IsCanShowRewardedVido())
        AdsController::ShowRewardedVideo([this] { SetPossibleToOpenNext(); }, [this] { CancelPay(); }, "JunkYard");
}

void UI_JunkYardWindow::CryConfirm()
{
    AudioSystemManager::ClickSound();
    if (PlayerScript::playerCry() >= LastCardCost)
        return SetPossibleToOpenNext();
    HideJunkYard();
    Purchase::LookForCrystals();
}

void UI_JunkYardWindow::SkipClick()
{
    AudioSystemManager::ClickSound();
    OpenNext();
}

void UI_JunkYardWindow::HideJunkYard()
{
    StopRoutines();
    myRoot->SetActive(false);
    onHide();
    PopUpManager::CheckWindows();
    BoxholdWindow::Pop();
}

void UI_ScrapsCounter::Rewrite()
{
    Owner().Get<Text>()->SetText(
        Join(PlayerScript::playerScript().data.scrapsCount, "/", Constants::instance().kScrapsForJunk));
}

DESCRIBE(UI_JunkYardItem, Component, imageIcon, radionOn, countText, nameText);
DESCRIBE(UI_ScrapWrek, Component, mesh, burntMaterial, particle, rb, angularForce, jumpForce);
DESCRIBE(UI_JunkYardWindow, Component, myRoot, otherUI, exitBtn, adBtn, cryBtn, recivedItem, labels, wrecks, blur,
         cameraAnimator, cardUI, WreckClick, BlockForCheck, ClaimClick, AdConfirm, CryConfirm, SkipClick, HideJunkYard);
DESCRIBE(UI_ScrapsCounter, Component);
