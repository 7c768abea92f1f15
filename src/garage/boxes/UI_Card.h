#pragma once
// The face of a card: what it holds, how rare that is, and how far the player has come with it. It only shows.
#include "engine/core/Component.h"
#include "profile/LootDropData.h"
#include <functional>
#include <optional>

class Accent;
class Bar;
class CardTrail;
class Image;
class Text;

class UI_Card : public Component
{
public:
    void SetCard(const LootCard& card);
    void Rebuild();
    void FaceCardSwap(); // a placeholder becomes the money that the player got for it
    void Click();
    std::function<void()> onClick;

private:
    void ShowItem(LootDropDataShopItem& item);
    void ShowPicture();
    std::string NoteOf(const LootDropData& drop) const;
    std::optional<LootCard> data;
    std::vector<std::string> typeSprites; // by LootType
    Ref<Accent> border;                   // what has the colour of its rarity
    Ref<Text> rarityText, parstCountText, cardName, cardsCountTextPro, currentItemLevelTextPro, noteText;
    Ref<Image> picture;
    std::vector<Ref<Image>> boosterIconsArray;
    std::vector<Ref<Object>> slider; // the level, and the parts of the next one
    Ref<Bar> countSlider;
    Ref<Object> upgradeIcon, newMarker;
    bool isOffer = false; // nothing of it has been won yet
};

// The big card of the opening screen: comes face down, and turns over.
class UI_LootCard : public Component
{
public:
    void ApplyLootCard(const LootCard& card);
    void SetContentVisible(bool isVisible);
    void SetPlaceHolderVisible(bool isVisible);
    void FanOut(); // behind a rarer card further backs come out, until it turns over
    static constexpr float RevealTime = 0.7f, TurnTime = 0.15f, SwapTime = 2; // seconds; it turns twice that long

private:
    void OnDisabled() override;
    Routine BackSpriteAnim(float angle, Ref<Object> target);
    void HideBacks();
    Routine TurnToEdge();
    Routine TurnOver();
    Routine SwapLater();
    Ref<UI_Card> card;
    Ref<Object> content, placeHolder;
    Ref<CardTrail> trail; // may be missing
    std::vector<Ref<Object>> additionalBacks;
    std::optional<LootCard> m_currentCard;
    RoutineHandle turn, swap;
};
