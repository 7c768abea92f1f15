#include "spare/SpareShopSteps.h"

#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Widgets.h"
#include "flow/Preloader.h"
#include "flow/UI_Cup.h"
#include "flow/UI_GameSelectMenu.h"
#include "flow/UI_PlayMenuMap.h"
#include "garage/lessons/ShadowButtonHolder.h"
#include "garage/TopPanelWindow.h"
#include "garage/UI_InventarPanel.h"
#include "garage/UI_ReciveItemWindow.h"

using namespace BoxholdUI;

Object* ShopTutorialStepToBoxhold::Original() const
{
    return TopPanelWindow::instance->GetBoxholdBtn();
}

Object* ShopTutorialStepRaceMode::Original() const
{
    return UI_SelectModePanel::instance->GetCarrieraBtn();
}

Object* ShopTutorialStepLevel::Original() const
{
    const UI_Cup* const cup = UI_GameSelectMenu::instance ? UI_GameSelectMenu::instance->FirstCup() : nullptr;
    return cup ? &cup->FirstMap().Owner() : nullptr;
}

void ShopTutorialStepLevel::Dress(const Object&, Object& copy)
{
    copy.Get<UI_PlayMenuMap>()->SetContract(0, 0, 0);
}

// ----------------------------------------------------------------------------------------------------- collection tile
Object* ShopTutorialStepSelectItem::Original() const
{
    const UI_InentarItem* const item = itemPanel->GetItemByIndex(indexToSelect);
    return item ? &item->GetButton()->Owner() : nullptr;
}

void ShopTutorialStepSelectItem::Launch(Action onFinishAction)
{
    const Object* const tile = Original();
    const Object* const cover = tile ? tile->Find("Disabled") : nullptr;
    if (Image* image = cover ? cover->Get<Image>() : nullptr)
        image->SetOn(false);
    ShopTutorialStepShadowButton::Launch(std::move(onFinishAction));
}

void ShopTutorialStepSelectItem::Dress(const Object& original, Object& copy)
{
    if (UI_InentarItem* tile = copy.Get<UI_InentarItem>())
        tile->SetObject(original.Get<UI_InentarItem>()->currentObj);
}

// ----------------------------------------------------------------------------------------------- additional highlights
void ShopTutorialStepShadowButtonAddImg::Launch(Action onFinishAction)
{
    ShopTutorialStepShadowButton::Launch(std::move(onFinishAction));
    second = ShadowButtonHolder::GetItem(secondShadow, Owner());
    if (!second)
        return;
    second->SetSiblingIndex(0);
    if (Button* button = second->GetBelow<Button>())
        button->interactable = false;
}

void ShopTutorialStepShadowButtonAddImg::OnDisabled()
{
    ShopTutorialStepShadowButton::OnDisabled();
    if (second)
        second->Destroy();
}

void ShopTutorialStepShadowButtonBox::Dress(const Object&, Object& copy)
{
    Interface::LayOutNow();
    const Object& picture = copy.Child(0);
    const Rectangle& box = *picture.Get<Rectangle>();
    const Vector2 middle = Canvas::ToUnits(box.Middle());
    const float low = middle.y - box.Height() / 2 * copy.LocalScale().x;
    arrowPos->SetAnchoredPosition({middle.x, low - Rectangle::Of(Owner()).Height()});
    arrowPos->Owner().SetSiblingIndex(Owner().ChildCount());
}

// ----------------------------------------------------------------------------------------------- additional conditions
void ShopTutorialStepShadowButtonWaitRecive::Launch(Action onFinishAction)
{
    arrowObj->SetActive(false);
    Owner().SetActive(true);
    StartRoutine(WaitForClaim(std::move(onFinishAction)));
}

Routine ShopTutorialStepShadowButtonWaitRecive::WaitForClaim(Action onFinishAction)
{
    while (UI_ReciveItemWindow::IsOpen())
        co_yield NextFrame();
    co_yield Seconds(prePause);
    arrowObj->SetActive(true);
    ShopTutorialStepShadowButton::Launch(onFinishAction);
}

void ShopTutorialStepPreloaderPlay::Launch(Action onFinishAction)
{
    ShopTutorialStep::Launch(std::move(onFinishAction));
    play = Preloader::preloader().PlayWithoutLobby();
    play->onTap.Add(this, &ShopTutorialStepPreloaderPlay::OnClick);
}

void ShopTutorialStepPreloaderPlay::OnClick()
{
    play->onTap.RemoveAll(this);
    NextStep();
}

DESCRIBE(ShopTutorialStepToBoxhold, ShopTutorialStepShadowButton);
DESCRIBE(ShopTutorialStepRaceMode, ShopTutorialStepShadowButton);
DESCRIBE(ShopTutorialStepLevel, ShopTutorialStepShadowButton);
DESCRIBE(ShopTutorialStepSelectItem, ShopTutorialStepShadowButton, indexToSelect, itemPanel);
DESCRIBE(ShopTutorialStepShadowButtonAddImg, ShopTutorialStepShadowButton, secondShadow);
DESCRIBE(ShopTutorialStepShadowButtonBox, ShopTutorialStepShadowButton, arrowPos);
DESCRIBE(ShopTutorialStepShadowButtonWaitRecive, ShopTutorialStepShadowButton, arrowObj);
DESCRIBE(ShopTutorialStepPreloaderPlay, ShopTutorialStep);
