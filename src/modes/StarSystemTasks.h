#pragma once
#include <string>
#include <vector>

class GameMissionController;

// Which mission events suit which mode: for whoever chooses stars for a level.
class StarSystemTasks
{
public:
    enum class GameType
    {
        Race,
        Hunt,
        Delivery,
        Trashball,
        Hockey
    };
    struct MissionTask
    {
        const char* key;
        const char* modes; // by GameType, x where it fits
        bool IsCanUse(const GameMissionController* gmc) const;
    };
    static const std::vector<MissionTask>& allTasks();
    static std::vector<std::string>
    GetListForGameMissionController(const GameMissionController* gmc); // none: all of them
};
