#pragma once
// The campaign: cups of contracts, contracts of three levels, five stars to earn on each level.
#include "profile/MissionManager.h"
#include <algorithm>
#include <string>
#include <vector>

struct QuickRaceMap // a level as it is offered, and what its round controller starts from
{
    std::string levelName;                   // with the ending also the name of its template
    std::string postFix;                     // of its light and weather: _Night. Empty in plain surroundings
    std::string nameDecorative = "New Race"; // key of the name that players read
    std::string mode;                        // race, hunt, trashball, delivery
    std::string track;                       // its recipe
    int laps = 3;
    int unbeatable = 0;                // seconds: nobody drives its laps faster
    int rewardMoney = 0, rewardXP = 0; // the winner's
    bool open = false;                 // from the first day on; others open with their first contract
    WrittenAt written;
    bool IsRace() const { return mode == "race"; }
    bool IsDeliveryWay() const { return mode == "delivery"; }
};

class SubContractCondition // one list of tasks for each star; all of a list must be met for it
{
public:
    struct ListOfTasks
    {
        std::vector<MissionManager::TaskPreset> list;
    };
    std::vector<ListOfTasks> listOfTasks;

    int Count() const { return int(listOfTasks.size()); }
    const ListOfTasks* operator[](int star) const { return star < Count() ? &listOfTasks[std::size_t(star)] : nullptr; }
    void AddTask(const std::string& key, float goal, int star);
    void ClearTasks() { listOfTasks.clear(); }
    void InitSubContractCondition(bool isDelivery);  // the three usual stars
    void NameTeamPlaces();                           // of two teams, the first three have won
    std::vector<std::string> GetListOfTexts() const; // one for each star
};

struct SubContract
{
    std::string missionController; // level name of the round
    SubContractCondition completeCondition;
    int lapCount = 3;
    int showedBot = 0, levelBotGenerator = 1;
    int bots = 0; // line-up
    WrittenAt written;
};

struct ContractData
{
    static constexpr int kAdditionalOpenedContractsCount = 1, kSubContractsCount = 3;
    std::string name = "New Contract";
    std::vector<SubContract> subContracts{kSubContractsCount};
    int openCondition = 0; // stars of the whole campaign
    int contractLevel = 1; // the player level whose XP step sets the XP
    int fullRewardMoney = 0;

    float xpDeltha() const;
    int rewardXPforSubContract() const;
    int rewardXP() const { return 5 * rewardXPforSubContract(); }
    int rewardMoney() const;
    int rewardMoneyforSubContract() const;
};

struct CupData
{
    std::string name = "New Cup";
    std::vector<ContractData> contracts;
    int rewardCry = 0; // for the whole cup
    int currentContract = 0;
};

class MapsHolderData
{
public:
    static const MapsHolderData& instance(); // data/tables/campaign.json
    std::vector<QuickRaceMap> quickRaceMaps;
    std::vector<CupData> cups;
    int cupsOffered = 1; // the first ones
    int cupsCount() const { return std::min(cupsOffered, int(cups.size())); }
    const QuickRaceMap* Find(std::string_view levelName, std::string_view postFix = "") const;
};
