#include "flow/UI_ContractComplete.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/MoneyFormater.h"
#include "app/PluginsManager.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"

bool UI_ContractComplete::IsNeedToShow()
{
    PlayerScript& player = PlayerScript::playerScript();
    const std::vector<CupData>& cups = MapsHolderData::instance().cups;
    for (int cup = 0; cup < int(cups.size()); ++cup)
        for (int contract = 0; contract < int(cups[std::size_t(cup)].contracts.size()); ++contract)
        {
            ContractSave* save = player.GetContractSave(contract, cup);
            if (!save || save->rewardRecived || !player.cariera.IsContractCompeted(cup, contract))
                continue;
            save->rewardRecived = true;
            contractData = &cups[std::size_t(cup)].contracts[std::size_t(contract)];
            player.AddGold(contractData->rewardMoney(), /*isFromShop*/ false);
            player.AddRate(contractData->rewardXP());
            hasBox = player.inventory().AddLootBox(0);
            player.Save();
            return true;
        }
    return false;
}

void UI_ContractComplete::SetVisible(bool isVisible)
{
    if (isVisible)
        SetContract(*contractData);
    PopUpWindow::SetVisible(isVisible);
}

void UI_ContractComplete::SetContract(const ContractData& cd)
{
    contractName->SetKey(cd.name);
    xpReward->SetText(MoneyFormater::IntToMoneyString(cd.rewardXP()));
    goldReawrd->SetText(MoneyFormater::IntToMoneyString(cd.rewardMoney()));
    picture->sprite = hasBox ? "models/box_round" : "models/cup-rust";
    boxLost->SetActive(!hasBox);
    PluginsManager::SubmitAchivment(Constants::kAchWinContract.id, 100);
}

void UI_ContractComplete::Close()
{
    AudioSystemManager::ClickSound();
    SetVisible(false);
}

DESCRIBE(UI_ContractComplete, PopUpWindow, contractName, xpReward, goldReawrd, picture, boxLost, Close);
