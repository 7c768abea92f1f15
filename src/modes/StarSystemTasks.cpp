#include "modes/StarSystemTasks.h"

#include "modes/GameMissionController.h"

const std::vector<StarSystemTasks::MissionTask>& StarSystemTasks::allTasks()
{
    static const std::vector<MissionTask> tasks{{"KillCars", "xx-xx"},       {"CollectMeteorites", "-x---"},
                                                {"KillFireWeapon", "xx-xx"}, {"KillBarrel", "x----"},
                                                {"KillMultikill", "xx-xx"},  {"KillFall", "xx---"},
                                                {"KillRam", "xx-xx"},        {"KillSmash", "--x--"},
                                                {"UseBuff", "xx-xx"},        {"KillDropWeapon", "xx-xx"},
                                                {"KillRocket", "xx-xx"},     {"KillGatling", "xx-xx"},
                                                {"KillTesla", "xx-xx"},      {"KillMine", "xx-xx"},
                                                {"KillEMP", "xx-xx"},        {"KillM15", "xx-xx"},
                                                {"UseNitro", "xx-xx"},       {"UseShield", "xx-xx"},
                                                {"UseStealth", "xx-xx"},     {"NoDeath", "xx-xx"},
                                                {"WinKickUp", "xx-xx"},      {"WinMadDog", "xx-xx"},
                                                {"WinSnake", "xx-xx"},       {"WinRogue", "xx-xx"},
                                                {"CrashFences", "xx-xx"},    {"CrashCactus", "xx-xx"},
                                                {"CrashSign", "xx-xx"},      {"EarnCoins", "xx-xx"},
                                                {"WinImpaler", "xx-xx"},     {"WinRoadster", "xx-xx"},
                                                {"WinMinivan", "xx-xx"},     {"Goal", "---x-"},
                                                {"GoalOvertime", "---x-"}};
    return tasks;
}

bool StarSystemTasks::MissionTask::IsCanUse(const GameMissionController* gmc) const
{
    const int column = gmc ? gmc->StarColumn() : -1;
    return column < 0 || modes[column] == 'x';
}

std::vector<std::string> StarSystemTasks::GetListForGameMissionController(const GameMissionController* gmc)
{
    std::vector<std::string> keys;
    for (const MissionTask& task : allTasks())
        if (task.IsCanUse(gmc))
            keys.emplace_back(task.key);
    return keys;
}
