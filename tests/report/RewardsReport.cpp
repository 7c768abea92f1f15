#include "Report.h"

#include "ai/AI_Generator.h"
#include "app/Constants.h"
#include "engine/maths/Maths.h"
#include "modes/GameMissionController.h"
#include "profile/Campaign.h"
#include "profile/GlobalCalculator.h"
#include <cstdio>

REPORT(kills, "how many materials a knock-out brings, by the power of the victim")
{
    for (int power = 60; power <= 400; power += 10)
        std::printf("%4d%8.2f\n", power, double(Driver::GetMaterialsCountForKill(float(power))));
}

namespace
{
struct LevelPay // on the way from this level to the next one
{
    int botReward = 0, subMoney = 0, perRace = 0, races = 0;
    int Gold() const { return races * perRace; }
};
}

// Whoever wins a contract of his level and drives quick races for the rest.
static std::vector<LevelPay> CalculateGoldRewardsForLevels(int levelCount)
{
    const Silence silence;
    std::vector<LevelPay> pay{std::size_t(levelCount)};
    for (int level = 3; level <= levelCount; ++level)
    {
        LevelPay& one = pay[std::size_t(level) - 1];
        const auto bot = AI_Generator::CreateDriverForLevel(nullptr, level);
        one.botReward = GameMissionController::KillScoreToGoldReward(AI_Generator::GetDriverCost(*bot));
        ContractData contract;
        contract.contractLevel = level;
        const int span = Constants::StartOfLevel(level) - Constants::StartOfLevel(level - 1);
        const int subXP = contract.rewardXPforSubContract();
        one.subMoney = Truncate(float(GlobalCalculator::MoneyOfLevelContractSingle(level)) * 0.1f);
        one.perRace = Truncate((float(level) * 0.1f + 2) * float(one.botReward) + float(one.subMoney));
        one.races = subXP == 0 ? 0 : (span - 5 * subXP) / subXP;
    }
    return pay;
}

REPORT(levels, "what the races of a level pay, for whoever wins the contract of that level too")
{
    std::printf("level   a knock-out   a contract's race   a race   races     gold\n");
    const std::vector<LevelPay> levels = CalculateGoldRewardsForLevels(50);
    for (std::size_t i = 2; i < levels.size(); ++i)
        std::printf("%5d%14d%20d%9d%8d%9d\n", int(i) + 1, levels[i].botReward, levels[i].subMoney, levels[i].perRace,
                    levels[i].races, levels[i].Gold());
}
