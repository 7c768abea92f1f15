#pragma once
#include "garage/PopUpManager.h"

class Image;
class Text;
struct ContractData;

// Pays the reward of a contract that has enough stars.
class UI_ContractComplete : public PopUpWindow
{
public:
    bool IsNeedToShow() override; // pays the reward before it returns true
    void SetVisible(bool isVisible) override;
    void SetContract(const ContractData& cd);
    void Close();

private:
    Ref<Text> contractName, xpReward, goldReawrd;
    Ref<Image> picture;
    Ref<Object> boxLost;
    const ContractData* contractData = nullptr;
    bool hasBox = false; // there was a free slot for the loot box
};
