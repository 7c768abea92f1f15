#include "flow/UI_CupWindow.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "engine/interface/Text.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"

bool UI_CupWindow::CupCompleteCheck()
{
    PlayerScript& player = PlayerScript::playerScript();
    const MapsHolderData& maps = MapsHolderData::instance();
    const int count = std::min(maps.cupsCount(), int(player.cariera.cups.size()));
    for (int cup = 0; cup < count; ++cup)
    {
        CupSave& save = player.cariera.cups[std::size_t(cup)];
        const int contracts = int(maps.cups[std::size_t(cup)].contracts.size());
        bool isDone = !save.isCompleted && contracts > 0;
        for (int contract = 0; isDone && contract < contracts; ++contract)
            isDone = player.cariera.IsContractCompeted(cup, contract);
        if (!isDone)
            continue;
        save.isCompleted = isWon = true;
        currentCup = &maps.cups[std::size_t(cup)];
        player.AddCry(currentCup->rewardCry, /*isFromShop*/ false);
        player.Save();
        return true;
    }
    return false;
}

bool UI_CupWindow::CupOpenCheck()
{
    PlayerScript& player = PlayerScript::playerScript();
    const MapsHolderData& maps = MapsHolderData::instance();
    if (int(player.cariera.cups.size()) < maps.cupsCount())
        player.cariera.cups.resize(std::size_t(maps.cupsCount()));
    for (int cup = 0; cup < maps.cupsCount(); ++cup)
    {
        const CupData& data = maps.cups[std::size_t(cup)];
        if (player.cariera.cups[std::size_t(cup)].isOpen || data.contracts.empty() ||
            player.GetTotalContractStarsCount() < data.contracts.front().openCondition)
            continue;
        player.SetCupOpen(cup);
        if (cup == 0) // open from the start
            continue;
        currentCup = &data;
        isWon = false;
        return true;
    }
    return false;
}

void UI_CupWindow::SetVisible(bool isVisible)
{
    if (isVisible)
        SetCupWindow(*currentCup);
    PopUpWindow::SetVisible(isVisible);
}

void UI_CupWindow::SetCupWindow(const CupData& cup)
{
    title->SetKey(isWon ? "cup_done" : "cup_open");
    cupName->SetKey(cup.name);
    cryReward->Owner().SetActive(isWon);
    cryReward->SetText(MoneyFormater::IntToMoneyString(cup.rewardCry));
}

void UI_CupWindow::Close()
{
    AudioSystemManager::ClickSound();
    SetVisible(false);
}

DESCRIBE(UI_CupWindow, PopUpWindow, title, cupName, cryReward, Close);
