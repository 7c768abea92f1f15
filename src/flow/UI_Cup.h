#pragma once
// The campaign in the play menu: a cup, and its contracts of three maps each.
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
    bool CheckContractState(); // shows it anew; false while it is locked
    void SetContractCompleted();
    void SetContractActive();
    void SetContractLocked();
    void SelectSubContract(int index); // and no other one
    UI_PlayMenuMap& FirstMap() const;
    UI_PlayMenuMap& NextMap() const; // the first one with the fewest stars

private:
    void ShowRewards(bool shown);
    void LockMaps(bool locked);
    std::vector<Ref<UI_PlayMenuMap>> subContracts;
    Ref<Object> completedLabel, contractRewards, lockPanel;
    Ref<Text> lockCountText, rewardXP, rewardMoney, contractName, contractIndexText;
    Ref<Image> headerColoredPart; // below the number
    Ref<UI_StarCounterText> starsCount;
    int cupID = -1, contractID = -1;
};

class UI_Cup : public Component
{
public:
    void SetCup(int cupIndex);
    void SetVisible(bool isVisible) { Owner().SetActive(isVisible); }
    void CheckUpdateCUP();
    static int GetContractAllCount(); // stars that can be won in all cups together
    void ScrollToContract(int index);
    int OwnContract() const; // where the player is: the last one played, or what it has opened
    void Translate();
    UI_PlayMenuMap& FirstMap() const;
    bool CheckContracts();           // in their order; false: up to the first locked one
    UI_PlayMenuMap& NextMap() const; // of OwnContract

private:
    Ref<Object> content, contractItemPrefab, completeTextObject, reward;
    Ref<Object> forBox; // how far the next box for stars is, while there are enough stars left to win
    Ref<Text> cupIndexText, cupName, cryRewardText, haveContractsText;
    Ref<Image> filler;
    std::vector<Ref<UI_Contract>> contracts;
    int cupID = -1;
};
