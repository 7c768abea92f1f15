#pragma once
// Shows the cards of a box, then turns them face down and shuffles them for the player to pick from. The buttons on the
// cards offer a free pick, one for a video and one for a crystal in turn, but nothing is charged. Only the test scene
// TrashBox uses it.
#include "engine/core/Component.h"
#include "profile/LootDropData.h"

class UI_LootCard;

enum class TrashBoxActions
{
    open,
    openAd,
    openCry
};

class UI_TrashBoxCard : public Component
{
public:
    void ShowCard(const LootCard& card);
    void ShowBtns(TrashBoxActions action); // replaces the card

private:
    void Show(const Ref<Object>& only);
    Ref<UI_LootCard> cardUI;
    Ref<Object> openBtn, openAdBtn, openCryBtn;
};

class LootTrashBoxController : public Component
{
public:
    void Reopen();
    void OpenAtIndx(int index);

private:
    void OnEnabled() override { Reopen(); }
    Routine TurnOver();
    static constexpr float LookTime = 2; // seconds
    std::vector<Ref<UI_TrashBoxCard>> cards;
    Ref<Object> reopenBtn;
    std::vector<LootCard> openedCards;
    std::vector<bool> isTaken;
    TrashBoxActions currState = TrashBoxActions::open;
    bool isFaceDown = false;
};
