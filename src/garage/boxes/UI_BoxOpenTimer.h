#pragma once
// The places in the garage where won boxes wait and open, and the boxes that are earned by collecting.
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"

class AnimationPlayer;
class Bar;
class CollectibleBoxSave;
class Image;
class LootBoxUnopened;
class Shape;
class Text;

// One place: empty, or a box that waits, opens, or is ready.
class UI_BoxOpenTimer : public Component
{
public:
    void CheckMyState();
    void Click();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Routine Count();
    std::shared_ptr<LootBoxUnopened> Box() const;
    int boxIndex = 0; // among the player's boxes
    Ref<Object> root, openNowPanel, openAfterPanel, openNowBG, emptyPlace;
    Ref<Image> boxSprite;
    Ref<Text> timerText, leagueText, nameText;
    // Of the time, while it waits, can be started, and runs.
    Color waitColor = Color::Hex(0xF4F6FB), startColor = Color::Hex(0xFF9A3D), openColor = Color::Hex(0x6FDDEE);
    RoutineHandle count;
};

// Fills with wins; a full one opens at once.
class UI_CollectibleBox : public Component
{
public:
    void VisualUpdate();
    void OpenBox();
    virtual CollectibleBoxSave& GetSave() const;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Routine Count();
    void SetText(const std::string& text, bool isTime);
    Ref<Text> descriptionText, timeText;
    Ref<Bar> filler;
    Ref<Image> boxSprite;
    Ref<Object> readyBG;
    Ref<Shape> plate;                // behind the words
    Ref<AnimationPlayer> enableAnim; // plays while it can be opened
    RoutineHandle count;
};

class UI_CollectibleBoxMVP : public UI_CollectibleBox // with won challenges
{
public:
    CollectibleBoxSave& GetSave() const override;
};

// --- on a text: how much is missing to the next box for stars
class UI_ShowStarfForLootbox : public Component
{
public:
    static void UpdateText() { onUpdate(); }
    static inline Signal<> onUpdate;
    void Rewrite();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

class UI_StarsForBox : public Component
{
public:
    void UpdateCount();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};

class UI_OpenedBoxesCount : public Component // a fourth of the cards drawn so far, and all of them; placed by nobody
{
    void OnEnabled() override;
};
