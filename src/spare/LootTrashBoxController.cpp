#include "spare/LootTrashBoxController.h"

#include "garage/boxes/UI_Card.h"
#include "profile/LootBoxController.h"
#include "profile/PlayerScript.h"

// ------------------------------------------------------------------------------------------------------------ one card

void UI_TrashBoxCard::Show(const Ref<Object>& only)
{
    for (const Ref<Object>& part : {openBtn, openAdBtn, openCryBtn, Ref<Object>(cardUI->Owner())})
        part->SetActive(part == only);
}

void UI_TrashBoxCard::ShowCard(const LootCard& card)
{
    Show(cardUI->Owner());
    cardUI->ApplyLootCard(card);
    cardUI->SetContentVisible(true);
}

void UI_TrashBoxCard::ShowBtns(TrashBoxActions action)
{
    Show(action == TrashBoxActions::open ? openBtn : action == TrashBoxActions::openAd ? openAdBtn : openCryBtn);
}

// ----------------------------------------------------------------------------------------------------------------- box

void LootTrashBoxController::Reopen()
{
    LogInfo("Reopen");
    openedCards = LootBoxController::OpenBox(0, PlayerScript::playerLeague());
    openedCards.resize(std::min(openedCards.size(), cards.size()), openedCards.front());
    isTaken.assign(openedCards.size(), false);
    reopenBtn->SetActive(false);
    for (std::size_t i = 0; i < cards.size(); ++i)
    {
        cards[i]->Owner().SetActive(i < openedCards.size());
        if (i < openedCards.size())
            cards[i]->ShowCard(openedCards[i]);
    }
    currState = TrashBoxActions::open;
    isFaceDown = false;
    StopRoutines();
    StartRoutine(TurnOver());
}

Routine LootTrashBoxController::TurnOver()
{
    co_yield Seconds(LookTime);
    for (std::size_t i = openedCards.size(); i > 1; --i)
        std::swap(openedCards[i - 1], openedCards[std::size_t(Dice::Int(0, int(i)))]);
    for (std::size_t i = 0; i < openedCards.size(); ++i)
        cards[i]->ShowBtns(currState);
    isFaceDown = true;
}

void LootTrashBoxController::OpenAtIndx(int index)
{
    if (!isFaceDown || isTaken.at(std::size_t(index)))
        return;
    isTaken[std::size_t(index)] = true;
    LootCard& card = openedCards[std::size_t(index)];
    card.Recive();
    PlayerScript::playerScript().Save();
    cards[std::size_t(index)]->ShowCard(card);
    currState = TrashBoxActions((int(currState) + 1) % 3);
    for (std::size_t i = 0; i < openedCards.size(); ++i)
        if (!isTaken[i])
            cards[i]->ShowBtns(currState);
    reopenBtn->SetActive(true);
}

DESCRIBE(UI_TrashBoxCard, Component, cardUI, openBtn, openAdBtn, openCryBtn);
DESCRIBE(LootTrashBoxController, Component, cards, reopenBtn, Reopen, OpenAtIndx);
