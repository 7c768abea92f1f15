#include "modes/StarSystemTasks.h"

#include "modes/GameMissionController.h"

StarSystemTasks::MissionTask::MissionTask(std::string key, bool isRace, bool isHunt, bool isDelivery, bool isTrashball,
                                          bool isHockey)
    : _key(std::move(key))
{
    for (const auto& [type, fits] :
         {std::pair(GameType::Race, isRace), std::pair(GameType::Hunt, isHunt),
          std::pair(GameType::Delivery, isDelivery), std::pair(GameType::Trashball, isTrashball),
          std::pair(GameType::Hockey, isHockey)})
        if (!fits)
            bannedTypes.push_back(type);
}

const std::vector<StarSystemTasks::MissionTask>& StarSystemTasks::allTasks()
{
    static const std::vector<MissionTask> tasks{
        // race, hunt, delivery, trashball, hockey
        {"KillCars", true, true, false, true, true},        {"CollectMeteorites", false, true, false, false, false},
        {"KillFireWeapon", true, true, false, true, true},  {"KillBarrel", true, false, false, false, false},
        {"KillMultikill", true, true, false, true, true},   {"KillFall", true, true, false, false, false},
        {"KillRam", true, true, false, true, true},         {"KillSmash", false, false, true, false, false},
        {"UseBuff", true, true, false, true, true},         {"KillDropWeapon", true, true, false, true, true},
        {"KillRocket", true, true, false, true, true},      {"KillGatling", true, true, false, true, true},
        {"KillTesla", true, true, false, true, true},       {"KillMine", true, true, false, true, true},
        {"KillEMP", true, true, false, true, true},         {"KillM15", true, true, false, true, true},
        {"UseNitro", true, true, false, true, true},        {"UseShield", true, true, false, true, true},
        {"UseStealth", true, true, false, true, true},      {"NoDeath", true, true, false, true, true},
        {"WinKickUp", true, true, false, true, true},       {"WinMadDog", true, true, false, true, true},
        {"WinSnake", true, true, false, true, true},        {"WinRogue", true, true, false, true, true},
        {"CrashFences", true, true, false, true, true},     {"CrashCactus", true, true, false, true, true},
        {"CrashSign", true, true, false, true, true},       {"EarnCoins", true, true, false, true, true},
        {"WinImpaler", true, true, false, true, true},      {"WinRoadster", true, true, false, true, true},
        {"WinMinivan", true, true, false, true, true},      {"Goal", false, false, false, true, false},
        {"GoalOvertime", false, false, false, true, false},
    };
    return tasks;
}

bool StarSystemTasks::MissionTask::IsCanUse(const GameMissionController* gmc) const
{
    return !gmc || std::ranges::count(bannedTypes, GameType(gmc->StarColumn())) == 0;
}

std::vector<std::string> StarSystemTasks::GetListForGameMissionController(const GameMissionController* gmc)
{
    std::vector<std::string> keys;
    for (const MissionTask& task : allTasks())
        if (task.IsCanUse(gmc))
            keys.emplace_back(task.key());
    return keys;
}
