#pragma once
// The campaign in the play menu: cups, with contracts of three maps each.
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Image;
class Text;
class UI_PlayMenuMap;
class UI_StarCounterText;

class UI_Contract : public Component
{
public:
    void SetValuse(int cup, int contract);
    bool CheckContractState(); // updates the display; returns false while the contract is locked
    void SetContractCompleted();
    void SetContractActive();
    void SetContractLocked();
    void SelectSubContract(int index); // deselects the others
    UI_PlayMenuMap& FirstMap() const;
    UI_PlayMenuMap& NextMap() const; // the first one with the fewest stars

private:
    void ShowRewards(bool shown);
    void LockMaps(bool locked);
    std::vector<Ref<UI_PlayMenuMap>> subContracts;
    Ref<Object> completedLabel, contractRewards, lockPanel;
    Ref<Text> lockCountText, rewardXP, rewardMoney, contractName, contractIndexText;
    Ref<Image> headerColoredPart; // background of the contract's number
    Ref<UI_StarCounterText> starsCount;
    int cupID = -1, contractID = -1;
};

class UI_Cup : public Component
{
public:
    void SetCup(int cupIndex);
    void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }
    void CheckUpdateCUP();
    static int GetContractAllCount(); // number of stars in all cups
    void ScrollToContract(int index);
    int OwnContract() const; // index of the contract played last or, if that is complete, of the next open one
    void Translate();
    UI_PlayMenuMap& FirstMap() const;
    bool CheckContracts();           // updates the contracts in order; stops at the first locked one and returns false
    UI_PlayMenuMap& NextMap() const; // next map of OwnContract()

private:
    Ref<Object> content, contractItemPrefab, completeTextObject, reward;
    Ref<Object> forBox; // stars until the next loot box; hidden if there aren't enough left to win
    Ref<Text> cupIndexText, cupName, cryRewardText, haveContractsText;
    Ref<Image> filler;
    std::vector<Ref<UI_Contract>> contracts;
    int cupID = -1;
};
