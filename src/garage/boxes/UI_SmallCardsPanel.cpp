#include "garage/boxes/UI_SmallCardsPanel.h"

#include "engine/core/Clock.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "garage/boxes/UI_Card.h"
#include "garage/GarageItems.h"

// ------------------------------------------------------------------------------------------------------------ one card

void UI_SmallCard::Init(UI_SmallCardsPanel& newParent, int index)
{
    parent = newParent;
    cardIndx = index;
}

void UI_SmallCard::Rebuild()
{
    face->SetCard(parent->GetCard(cardIndx));
}

void UI_SmallCard::InitWithItem(const LootDropData& drop)
{
    const auto* item = dynamic_cast<const LootDropDataShopItem*>(&drop);
    icon->sprite = item ? GarageItems::PictureOf(*item->target()) : drop.lootType() == LootType::coins ? "coin" : "";
    border->color = drop.GetRarityColor();
    countText->SetText("");
    newMarker->SetActive(false);
}

void UI_SmallCard::SetClickable(bool isClickable)
{
    bg->touch = isClickable;
}

void UI_SmallCard::Clicked()
{
    if (onClick)
        onClick();
}

// ------------------------------------------------------------------------------------------------------- enlarged card

void UI_CardPreviewShower::ShowCard(const LootCard& newCard)
{
    Owner().SetActive(true);
    card->SetCard(newCard);
    appear.Stop();
    appear = StartRoutine(Appear());
}

void UI_CardPreviewShower::Hide()
{
    appear.Stop();
    Owner().SetActive(false);
}

Routine UI_CardPreviewShower::Appear()
{
    const auto show = [this](float share)
    {
        bg->color = {0, 0, 0, 0.8f * share};
        card->Owner().SetLocalScale(Vector3(appearAnimation.At(share) * finalScale));
    };
    for (float t = 0; t < AppearTime; t += Clock::FrameTime())
    {
        show(t / AppearTime);
        co_yield NextFrame();
    }
    show(1);
}

// --------------------------------------------------------------------------------------------------------------- panel

void UI_SmallCardsPanel::OnStarted()
{
    cardPreview->Hide();
}

void UI_SmallCardsPanel::SetCards(std::vector<LootCard> list)
{
    cardData = std::move(list);
    for (LootCard& card : cardData)
        if (const LootCard* money = card.inside())
            card = LootCard(*money);
    const int count = int(cardData.size());
    rows->Owner().SetLocalScale(Vector3(count > PerRow ? 0.7f : 1));
    for (int i = 0; i < int(cards.size()); ++i)
    {
        UI_SmallCard& card = *cards[std::size_t(i)];
        card.Owner().SetActive(i < count);
        if (i >= count)
            continue;
        card.Init(*this, i);
        card.Rebuild();
        card.onClick = [this, i] { PreviewCard(i); };
    }
    StartRoutine(EnableCardTaps());
}

Routine UI_SmallCardsPanel::EnableCardTaps()
{
    tapShield->SetActive(true);
    co_yield Seconds(TapShieldTime);
    tapShield->SetActive(false);
}

void UI_SmallCardsPanel::PreviewCard(int index)
{
    cardPreview->ShowCard(GetCard(index));
}

bool UI_SmallCardsPanel::HidePreview()
{
    const bool wasOpen = cardPreview->Owner().IsActive();
    cardPreview->Hide();
    return wasOpen;
}

DESCRIBE(UI_SmallCard, Component, face, icon, bg, border, countText, newMarker, Clicked);
DESCRIBE(UI_CardPreviewShower, Component, bg, card, finalScale, appearAnimation, Hide);
DESCRIBE(UI_SmallCardsPanel, Component, cards, rows, cardPreview, tapShield);
