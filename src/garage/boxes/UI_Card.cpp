#include "garage/boxes/UI_Card.h"

#include "engine/core/Clock.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/boxes/CardTrail.h"
#include "garage/GarageItems.h"
#include "profile/Library.h"

void UI_Card::SetCard(const LootCard& newCard)
{
    data = newCard;
    Rebuild();
}

void UI_Card::Rebuild()
{
    if (!data)
        return LogError("card data is empty");
    LootDropData* drop = data->data().get();
    if (const auto* fake = dynamic_cast<const LootDropDataFake*>(drop))
        drop = fake->faceItem();
    if (!drop)
        return LogError("oops");
    auto* item = dynamic_cast<LootDropDataShopItem*>(drop);
    if (item && !item->target())
        return LogError("oops");
    // A placeholder shows neither parts nor the name of its rarity.
    const bool isItem = drop == data->data().get() && item;

    border->color = drop->GetRarityColor();
    const std::size_t type = std::size_t(drop->lootType());
    rarityText->icon = type < typeSprites.size() ? typeSprites[type] : std::string();
    rarityText->SetText(isItem ? LootDropData::GetRarityString(drop->rarity()) : std::string());
    if (rarityText->icon.empty())
        LogError("no sprite ", drop->GetLootTypeName(), "\t", data->lootName(), "\t", Owner().Name());
    cardName->SetText(data->GetName());
    parstCountText->SetText(item && data->count() > 1 ? Join("×", data->count()) : std::string());
    for (const Ref<Object>& part : slider)
        part->SetActive(isItem);
    noteText->Owner().SetActive(!item);
    upgradeIcon->SetActive(false);
    newMarker->SetActive(data->isNew());
    ShowPicture();
    if (item)
        ShowItem(*item);
    else
        noteText->SetText(NoteOf(*drop));
}

std::string UI_Card::NoteOf(const LootDropData& drop) const
{
    if (const auto* booster = dynamic_cast<const LootDropDataBooster*>(&drop))
        return Texts::Get(booster->booster()->itemName, "MainMenu");
    if (drop.lootType() == LootType::box)
        return Library::instance().lootBoxSettings.boxes.front().boxTitle();
    return drop.lootType() == LootType::coins && !isOffer ? Texts::Get("ID_ui_added", "ui") : std::string();
}

void UI_Card::ShowItem(LootDropDataShopItem& item)
{
    item.UpdaetAlert();
    const int has = item.hasCount(), need = item.needCount();
    const bool isMost = need == 0; // highest level
    countSlider->fill = isMost ? 1 : Clamp01(float(has) / float(need));
    cardsCountTextPro->SetText(isMost ? Join(has) : Join(has, "/", need));
    const bool isFull = !isMost && has >= need;
    countSlider->color = Color::Hex(isFull ? 0x5BD66F : 0x35C9E0);
    upgradeIcon->SetActive(isFull);
    currentItemLevelTextPro->SetText(Join(item.target()->GetLevel() + 1));
}

void UI_Card::ShowPicture()
{
    const LootDropData& drop = *data->data();
    std::vector<std::string> sprites;
    if (const auto* pack = dynamic_cast<const LootDropDataBoosterPack*>(&drop))
        for (const Booster* booster : pack->GetListOfBoosters())
            sprites.push_back(booster->sprite);
    for (std::size_t i = 0; i < boosterIconsArray.size(); ++i)
        boosterIconsArray[i]->sprite = i < sprites.size() ? sprites[i] : std::string();

    if (const auto* booster = dynamic_cast<const LootDropDataBooster*>(&drop))
        picture->sprite = booster->booster()->sprite;
    else if (const auto* fake = dynamic_cast<const LootDropDataFake*>(&drop))
        picture->sprite = GarageItems::PictureOf(*fake->faceItem()->target());
    else if (const auto* item = dynamic_cast<const LootDropDataShopItem*>(&drop))
        picture->sprite = GarageItems::PictureOf(*item->target());
    else if (drop.lootType() == LootType::box)
        picture->sprite = Library::instance().lootBoxSettings.boxes.front().boxSprite();
    else
        picture->sprite = sprites.empty() ? "coin" : "";
}

void UI_Card::FaceCardSwap()
{
    if (data && data->inside())
        SetCard(LootCard(*data->inside()));
}

void UI_Card::Click()
{
    if (onClick)
        onClick();
}

// ---------------------------------------------------------------------------------------------------------- large card

void UI_LootCard::ApplyLootCard(const LootCard& newCard)
{
    turn.Stop();
    swap.Stop();
    HideBacks();
    content->SetLocalScale(Vector3(1));
    placeHolder->SetLocalScale(Vector3(1));
    m_currentCard = newCard;
    card->SetCard(newCard);
    const Color rarity = newCard.data()->GetRarityColor();
    placeHolder->Get<Accent>()->color = rarity;
    if (trail)
        trail->Begin(rarity);
    turn = StartRoutine(TurnToEdge());
}

void UI_LootCard::SetContentVisible(bool isVisible)
{
    content->SetActive(isVisible);
    if (!isVisible)
        return;
    HideBacks();
    turn.Stop();
    turn = StartRoutine(TurnOver());
    if (dynamic_cast<const LootDropDataFake*>(m_currentCard->data().get()))
        swap = StartRoutine(SwapLater());
}

void UI_LootCard::SetPlaceHolderVisible(bool isVisible)
{
    placeHolder->SetActive(isVisible);
    if (trail && !isVisible)
        trail->End();
}

// With fast taps, the card is hidden while it still flies in.
void UI_LootCard::OnDisabled()
{
    if (trail)
        trail->End();
}

void UI_LootCard::HideBacks()
{
    for (const Ref<Object>& back : additionalBacks)
        back->SetActive(false);
}

void UI_LootCard::FanOut()
{
    constexpr float angle = 9; // degrees, alternating to both sides
    const LootDropData& drop = *m_currentCard->data();
    for (std::size_t i = 0; i < std::min(additionalBacks.size(), std::size_t(drop.rarity())); ++i)
    {
        additionalBacks[i]->SetActive(true);
        additionalBacks[i]->Get<Accent>()->color = drop.GetRarityColor();
        StartRoutine(BackSpriteAnim(i % 2 ? -angle : angle, additionalBacks[i]));
    }
}

Routine UI_LootCard::BackSpriteAnim(float angle, Ref<Object> target)
{
    constexpr float time = 0.2f; // seconds
    target->SetLocalRotation(NoTurn);
    co_yield Seconds(time);
    for (float t = 0; t < time;)
    {
        co_yield NextFrame();
        t += Clock::FrameTime();
        target->SetLocalRotation(FromEuler(0, 0, angle * Clamp01(t / time)));
    }
}

// The card is edge-on when RevealTime is over: then the caller makes its content visible.
Routine UI_LootCard::TurnToEdge()
{
    co_yield Seconds(RevealTime - TurnTime);
    for (float t = 0; t < TurnTime; t += Clock::FrameTime())
    {
        placeHolder->SetLocalScale({std::cos(t / TurnTime * Pi / 2), 1, 1});
        co_yield NextFrame();
    }
}

Routine UI_LootCard::TurnOver()
{
    SetPlaceHolderVisible(false);
    for (float t = 0; t < TurnTime; t += Clock::FrameTime())
    {
        content->SetLocalScale({std::sin(t / TurnTime * Pi / 2), 1, 1});
        co_yield NextFrame();
    }
    content->SetLocalScale(Vector3(1));
}

Routine UI_LootCard::SwapLater()
{
    co_yield Seconds(SwapTime);
    card->FaceCardSwap();
}

DESCRIBE(UI_Card, Component, typeSprites, border, rarityText, parstCountText, cardName, cardsCountTextPro,
         currentItemLevelTextPro, noteText, picture, boosterIconsArray, slider, countSlider, upgradeIcon, newMarker,
         isOffer, Click);
DESCRIBE(UI_LootCard, Component, card, content, placeHolder, trail, additionalBacks);
