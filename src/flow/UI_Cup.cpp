#include "flow/UI_Cup.h"

#include "app/MoneyFormater.h"
#include "app/TextTools.h"
#include "engine/core/Templates.h"
#include "engine/interface/Image.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/UI_PlayMenuMap.h"
#include "profile/Campaign.h"
#include "profile/PlayerScript.h"
#include "ui/UI_StarCounter.h"

static const CupData& Cup(int index)
{
    return MapsHolderData::instance().cups.at(std::size_t(index));
}

static const ContractData& Contract(int cup, int contract)
{
    return Cup(cup).contracts.at(std::size_t(contract));
}

// ------------------------------------------------------------------------------------------------------------ contract
void UI_Contract::SetValuse(int cup, int contract)
{
    cupID = cup, contractID = contract;
    const ContractData& data = Contract(cup, contract);
    rewardXP->SetText(MoneyFormater::IntToMoneyString(data.rewardXP()));
    rewardMoney->SetText(MoneyFormater::IntToMoneyString(data.rewardMoney()));
    int number = contract + 1; // counted over the whole campaign
    for (int before = 0; before < cup; ++before)
        number += int(Cup(before).contracts.size());
    contractIndexText->SetText(Join(number));
    CheckContractState();
}

bool UI_Contract::CheckContractState()
{
    constexpr int enough = 11; // stars; the player can miss a few
    const PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    int stars = 0;
    for (std::size_t i = 0; i < subContracts.size(); ++i)
        // Updates the maps even without new stars, because the best place might have changed.
        subContracts[i]->SetContract(cupID, contractID, int(i));
    for (int i = 0; i < ContractData::kSubContractsCount; ++i)
        stars += cariera.SubContractStarsCount(cupID, contractID, i);
    starsCount->SetStars(stars, enough);
    if (cariera.IsContractCompeted(cupID, contractID))
        return SetContractCompleted(), true;
    if (cariera.IsContractOpened(cupID, contractID))
        return SetContractActive(), true;
    return SetContractLocked(), false;
}

UI_PlayMenuMap& UI_Contract::FirstMap() const
{
    return *subContracts.front();
}

UI_PlayMenuMap& UI_Contract::NextMap() const
{
    const auto stars = [this](const Ref<UI_PlayMenuMap>& map)
    {
        const int index = int(&map - subContracts.data());
        return PlayerScript::playerScript().cariera.SubContractStarsCount(cupID, contractID, index);
    };
    return **std::ranges::min_element(subContracts, {}, stars);
}

void UI_Contract::ShowRewards(bool shown)
{
    contractRewards->SetActive(shown);
    completedLabel->SetActive(!shown);
}

void UI_Contract::LockMaps(bool locked)
{
    lockPanel->SetActive(locked);
    for (const Ref<UI_PlayMenuMap>& map : subContracts)
        map->SetLocked(locked);
}

void UI_Contract::SelectSubContract(int index)
{
    for (int i = 0; i < int(subContracts.size()); ++i)
        subContracts[std::size_t(i)]->SetSelected(i == index);
}

void UI_Contract::SetContractCompleted()
{
    ShowRewards(false);
    LockMaps(false);
    contractName->SetKey(Contract(cupID, contractID).name);
    headerColoredPart->color = Color::Hex(0xF8BC31);
}

void UI_Contract::SetContractActive()
{
    ShowRewards(true);
    LockMaps(false);
    contractName->SetKey(Contract(cupID, contractID).name);
    headerColoredPart->color = Color::Hex(0xF4F6FB);
}

void UI_Contract::SetContractLocked()
{
    ShowRewards(true);
    contractRewards->SetActive(false); // the unlock condition is in the same place
    LockMaps(true);
    lockCountText->SetText(
        WithNumber(Texts::Get("ID_ui_needs", "ui"), Join("<b>", Contract(cupID, contractID).openCondition, "</b>")));
    contractName->SetKey("ID_contract_state_locked");
    headerColoredPart->color = Color::Hex(0x56607A);
}

// ----------------------------------------------------------------------------------------------------------------- cup
void UI_Cup::SetCup(int cupIndex)
{
    cupID = cupIndex;
    const CupData& cup = Cup(cupID);
    CheckUpdateCUP();
    cupName->SetKey(cup.name);
    Texts::onLanguage.RemoveAll(this);
    Texts::onLanguage.Add(this, &UI_Cup::Translate);
    for (int i = 0; i < int(cup.contracts.size()); ++i)
    {
        contracts.emplace_back(Copy(*contractItemPrefab, content.Get()).Get<UI_Contract>());
        contracts.back()->SetValuse(cupID, i);
    }
    Translate();
}

void UI_Cup::Translate()
{
    cupIndexText->SetText(Join(Texts::Get("ID_Cup"), " ", cupID + 1));
    for (const Ref<UI_Contract>& contract : contracts)
        contract->CheckContractState();
}

void UI_Cup::CheckUpdateCUP()
{
    PlayerScript& player = PlayerScript::playerScript();
    const int stars = player.GetTotalContractStarsCount(), all = GetContractAllCount();
    const bool isCompleted = player.IsCupCompleted(cupID);
    haveContractsText->SetText(Join("<b>", stars, "</b>/", all));
    filler->fill = Clamp01(float(stars) / float(all));
    completeTextObject->SetActive(isCompleted);
    reward->SetActive(!isCompleted);
    cryRewardText->SetText(MoneyFormater::IntToMoneyString(Cup(cupID).rewardCry));
    const int toNextBox = Inventory::kStarsPerBox - player.inventory().CheckedStarsCount();
    forBox->SetActive(all - stars >= toNextBox);
}

int UI_Cup::GetContractAllCount()
{
    int stars = 0;
    for (const CupData& cup : MapsHolderData::instance().cups)
        for (const ContractData& contract : cup.contracts)
            for (const SubContract& level : contract.subContracts)
                stars += level.completeCondition.Count();
    return stars;
}

void UI_Cup::ScrollToContract(int index)
{
    const int last = int(contracts.size()) - 1;
    if (last > 0)
        content->Parent()->Get<ScrollView>()->SetVertical(
            Clamp01(1 - float(std::clamp(index, 0, last)) / float(std::max(1, last - 1))));
}

UI_PlayMenuMap& UI_Cup::FirstMap() const
{
    return contracts.front()->FirstMap();
}

UI_PlayMenuMap& UI_Cup::NextMap() const
{
    return contracts.at(std::size_t(OwnContract()))->NextMap();
}

int UI_Cup::OwnContract() const
{
    const PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    const int last = int(contracts.size()) - 1;
    int own = cariera.currentCup == cupID ? std::clamp(cariera.currentContract, 0, last) : 0;
    while (own < last && cariera.IsContractCompeted(cupID, own) && cariera.IsContractOpened(cupID, own + 1))
        ++own;
    return own;
}

bool UI_Cup::CheckContracts()
{
    return std::ranges::all_of(contracts, [](const Ref<UI_Contract>& each) { return each->CheckContractState(); });
}

DESCRIBE(UI_Contract, Component, subContracts, completedLabel, contractRewards, lockPanel, lockCountText, rewardXP,
         rewardMoney, contractName, contractIndexText, headerColoredPart, starsCount);
DESCRIBE(UI_Cup, Component, content, contractItemPrefab, completeTextObject, reward, forBox, cupIndexText, cupName,
         cryRewardText, haveContractsText, filler);
