#pragma once
// The face of a card: its content, its rarity and the player's progress with that item.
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
    void FaceCardSwap(); // replaces a placeholder with the money that the player got instead
    void Click();
    std::function<void()> onClick;

private:
    void ShowItem(LootDropDataShopItem& item);
    void ShowPicture();
    std::string NoteOf(const LootDropData& drop) const;
    std::optional<LootCard> data;
    std::vector<std::string> typeSprites; // indexed by LootType
    Ref<Accent> border;                   // everything that is tinted in the rarity colour
    Ref<Text> rarityText, parstCountText, cardName, cardsCountTextPro, currentItemLevelTextPro, noteText;
    Ref<Image> picture;
    std::vector<Ref<Image>> boosterIconsArray;
    std::vector<Ref<Object>> slider; // objects that show the level, and the parts for the next level
    Ref<Bar> countSlider;
    Ref<Object> upgradeIcon, newMarker;
    bool isOffer = false; // for sale, not won yet
};

// The large card on the box opening screen. It comes face down and turns over.
class UI_LootCard : public Component
{
public:
    void ApplyLootCard(const LootCard& card);
    void SetContentVisible(bool isVisible);
    void SetPlaceHolderVisible(bool isVisible);
    void FanOut(); // spreads more card backs behind a rare card, until it turns over
    static constexpr float RevealTime = 0.7f, TurnTime = 0.15f, SwapTime = 2; // seconds; a turn takes 2 * TurnTime

private:
    void OnDisabled() override;
    Routine BackSpriteAnim(float angle, Ref<Object> target);
    void HideBacks();
    Routine TurnToEdge();
    Routine TurnOver();
    Routine SwapLater();
    Ref<UI_Card> card;
    Ref<Object> content, placeHolder;
    Ref<CardTrail> trail; // may be null
    std::vector<Ref<Object>> additionalBacks;
    std::optional<LootCard> m_currentCard;
    RoutineHandle turn, swap;
};
