#pragma once
// The campaign: cups consist of contracts, contracts of three levels, and each level has up to five stars to earn.
#include "profile/MissionManager.h"
#include <algorithm>
#include <string>
#include <vector>

// A level that the player can choose, with the settings for its round controller.
struct QuickRaceMap
{
    std::string levelName;                   // levelName + postFix is the name of the round's template
    std::string postFix;                     // light and weather variant such as _Night; empty for the default
    std::string nameDecorative = "New Race"; // text key of the display name
    std::string mode;                        // race, hunt, trashball, delivery
    std::string track;                       // races only: level recipe, data/levels/<track>.json
    int laps = 3;
    int unbeatable = 0;                // seconds; no car can finish the laps faster than this
    int rewardMoney = 0, rewardXP = 0; // for the best result, without bonuses
    bool open = false;                 // available from the start; others unlock with a contract that contains them
    WrittenAt written;
    bool IsRace() const { return mode == "race"; }
    bool IsDeliveryWay() const { return mode == "delivery"; }
};

// The tasks for each star of a level. A star is earned when all tasks in its list are met.
class SubContractCondition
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
    void InitSubContractCondition(bool isDelivery); // sets the three default stars
    // Adapts the texts about the final place to rounds of two teams: places 1 to 3 are the winning team.
    void NameTeamPlaces();
    std::vector<std::string> GetListOfTexts() const; // one text per star
};

struct SubContract
{
    std::string missionController; // levelName of a QuickRaceMap
    SubContractCondition completeCondition;
    int lapCount = 3;
    int showedBot = 0, levelBotGenerator = 1;
    int bots = 0; // index of the bot line-up; unused in races
    WrittenAt written;
};

struct ContractData
{
    static constexpr int kAdditionalOpenedContractsCount = 1, kSubContractsCount = 3;
    std::string name = "New Contract";
    std::vector<SubContract> subContracts{kSubContractsCount};
    int openCondition = 0; // stars required, counted over the whole campaign
    int contractLevel = 1; // player level; the XP reward is a fraction of the XP needed to reach it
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
    int rewardCry = 0; // crystals, for completing the cup
    int currentContract = 0;
};

class MapsHolderData
{
public:
    static const MapsHolderData& instance(); // loaded from data/tables/campaign.json
    std::vector<QuickRaceMap> quickRaceMaps;
    std::vector<CupData> cups;
    int cupsOffered = 1; // number of playable cups, counted from the first
    int cupsCount() const { return std::min(cupsOffered, int(cups.size())); }
    const QuickRaceMap* Find(std::string_view levelName, std::string_view postFix = "") const;
    const SubContract& Level(int cup, int contract, int subContract) const;
};
