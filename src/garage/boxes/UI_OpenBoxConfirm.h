#pragma once
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"

class Bar;
class Canvas;
class CollectibleBoxSave;
class Image;
class LootBoxUnopened;
class Text;
class Accent;

// A window with the contents of a box, and buttons to start opening it or to skip the wait. Only one box can be opening
// at a time. For boxes that the player is still filling, the window explains how.
class UI_OpenBoxConfirm : public Component
{
public:
    static void ConfirmBox(std::shared_ptr<LootBoxUnopened> box, const CollectibleBoxSave* filledBy = nullptr);
    void SetBox(std::shared_ptr<LootBoxUnopened> box, const CollectibleBoxSave* filledBy = nullptr);
    static inline bool isFreeOpenTrigger = false; // the next skip is free
    void Hide();

    void BoxSrtartOpenClick();
    void BoxSkipAdClick();
    void BoxCkipCryClick();

private:
    void OnCreated() override;
    void Rebuild();
    void ShowContents();
    void ShowInfo();
    void ShowOpening();
    void ShowClosed();
    void NameSkip(bool isBesideVideo);
    void Open();
    Routine Count();
    Routine RebuildWhenReady();

    Ref<Canvas> canvas;
    Ref<Object> root, openBtn, adSkipBtn, crySkipBtn, timerObj, cantOpenText, waitText, descriptionObject;
    Ref<Text> boxNameText, leagueText, cardsCount, coinsCount, timerText, adSkipTimeText, crySkipWhat, crySkipCount,
        descriptionText, fillText;
    Ref<Bar> fillBar;
    Ref<Image> boxImage;
    Ref<Accent> colour; // tints the window in the colour of the box

    std::shared_ptr<LootBoxUnopened> currentBox;
    const CollectibleBoxSave* fill = nullptr;
    RoutineHandle count;
    static inline Ref<UI_OpenBoxConfirm> _instance;
};
