#pragma once
#include <string>
#include <vector>

class GameMissionController;

// Lists which mission events can be star tasks in which mode. A reference for level designers.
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
        std::string _key;
        std::vector<GameType> bannedTypes;
        MissionTask(std::string key, bool isRace, bool isHunt, bool isDelivery, bool isTrashball, bool isHockey);
        const std::string& key() const { return _key; }
        bool IsCanUse(const GameMissionController* gmc) const;
    };
    static const std::vector<MissionTask>& allTasks();
    static std::vector<std::string>
    GetListForGameMissionController(const GameMissionController* gmc); // null: all tasks
};
