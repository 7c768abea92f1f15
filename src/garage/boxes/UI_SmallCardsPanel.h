#pragma once
// All cards of a box side by side. Shown after the player has seen them one by one.
#include "engine/core/Component.h"
#include "profile/LootDropData.h"
#include <functional>

class Accent;
class Image;
class Rectangle;
class Text;
class UI_Card;
class UI_SmallCardsPanel;

// A card in this panel, or an item in the list of leagues.
class UI_SmallCard : public Component
{
public:
    void Init(UI_SmallCardsPanel& newParent, int index); // call Rebuild() afterwards
    void Rebuild();
    void InitWithItem(const LootDropData& drop); // for the list of leagues
    void SetClickable(bool isClickable);
    void Clicked();
    std::function<void()> onClick;

private:
    Ref<UI_Card> face; // only set in the panel; `icon` to `newMarker` are only set in the list of leagues
    Ref<Image> icon, bg;
    Ref<Accent> border;
    Ref<Text> countText;
    Ref<Object> newMarker;
    Ref<UI_SmallCardsPanel> parent;
    int cardIndx = 0;
};

// Shows one card enlarged, on top of everything.
class UI_CardPreviewShower : public Component
{
public:
    void ShowCard(const LootCard& newCard);
    void Hide();

private:
    Routine Appear();
    static constexpr float AppearTime = 0.2f; // seconds
    Ref<Image> bg;
    Ref<UI_Card> card;
    float finalScale = 1.5f;
    Curve appearAnimation = Curve::Linear(0, 0, 1, 1);
    RoutineHandle appear;
};

class UI_SmallCardsPanel : public Component
{
public:
    void SetCards(std::vector<LootCard> list);
    void PreviewCard(int index);
    bool HidePreview(); // returns false if no card was enlarged
    const LootCard& GetCard(int index) const { return cardData.at(std::size_t(index)); }
    Rarity GetRarity(int index) const { return GetCard(index).rarity(); }
    std::string GetSprite(int index) const { return GetCard(index).data()->GetSprite(); }
    Color GetColor(int index) const { return GetCard(index).data()->GetRarityColor(); }
    int GetCount(int index) const { return GetCard(index).count(); }

private:
    void OnStarted() override;
    Routine EnableCardTaps();
    static constexpr int PerRow = 5;
    static constexpr float TapShieldTime = 1; // seconds
    std::vector<LootCard> cardData;
    std::vector<Ref<UI_SmallCard>> cards;
    Ref<Rectangle> rows; // parent of the cards; scaled down for two rows
    Ref<UI_CardPreviewShower> cardPreview;
    Ref<Object> tapShield; // covers the cards at first, so that fast taps close the screen instead of enlarging a card
};
