#pragma once
// All cards of a box side by side, once each has been seen.
#include "engine/core/Component.h"
#include "profile/LootDropData.h"
#include <functional>

class Accent;
class Image;
class Rectangle;
class Text;
class UI_Card;
class UI_SmallCardsPanel;

// One card of it. Lists of what can be won show only the thing, without a face.
class UI_SmallCard : public Component
{
public:
    void Init(UI_SmallCardsPanel& newParent, int index);
    void Rebuild();
    void InitWithItem(const LootDropData& drop);
    void SetClickable(bool isClickable);
    void Clicked();
    std::function<void()> onClick;

private:
    Ref<UI_Card> face;
    Ref<Image> icon, bg;
    Ref<Accent> border;
    Ref<Text> countText;
    Ref<Object> newMarker;
    Ref<UI_SmallCardsPanel> parent;
    int cardIndx = 0;
};

// One card, large, over everything else.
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
    void SetCards(std::vector<LootCard> list); // common ones come first
    void PreviewCard(int index);
    bool HidePreview(); // false: no card is large
    const LootCard& GetCard(int index) const { return cardData.at(std::size_t(index)); }
    Rarity GetRarity(int index) const { return GetCard(index).rarity(); }
    std::string GetSprite(int index) const { return GetCard(index).data()->GetSprite(); }
    Color GetColor(int index) const { return GetCard(index).data()->GetRarityColor(); }
    int GetCount(int index) const { return GetCard(index).count(); }

private:
    void OnStarted() override;
    Routine LetCardsBeTouched();
    static constexpr int PerRow = 5;
    static constexpr float HurryTime = 1; // seconds
    std::vector<LootCard> cardData;
    std::vector<Ref<UI_SmallCard>> cards;
    Ref<Rectangle> rows; // of the cards; smaller when there are two
    Ref<UI_CardPreviewShower> cardPreview;
    Ref<Object> hurry; // over the cards at first: who taps on without looking goes on
};
