#pragma once
// The slots in the garage where won boxes wait and open, and the boxes that are filled by winning.
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"

class AnimationPlayer;
class Bar;
class CollectibleBoxSave;
class Image;
class LootBoxUnopened;
class Shape;
class Text;

// One slot: empty, or a box that is waiting, opening or ready.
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
    int boxIndex = 0; // index into the player's boxes
    Ref<Object> root, openNowPanel, openAfterPanel, openNowBG, emptyPlace;
    Ref<Image> boxSprite;
    Ref<Text> timerText, leagueText, nameText;
    // Timer colours: the box has to wait, can be started, or is opening.
    Color waitColor = Color::Hex(0xF4F6FB), startColor = Color::Hex(0xFF9A3D), openColor = Color::Hex(0x6FDDEE);
    RoutineHandle count;
};

// A box that fills when the player finishes rounds in the first three places. A full box can be opened without waiting.
// The next one might start to fill only on the following day.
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
    Ref<Shape> plate;                // background of the texts
    Ref<AnimationPlayer> enableAnim; // plays while the box can be opened
    RoutineHandle count;
};

class UI_CollectibleBoxMVP : public UI_CollectibleBox // fills when challenge maps are won for the first time
{
public:
    CollectibleBoxSave& GetSave() const override;
};

// --- texts with the number of contract stars collected for the next box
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
