#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

#include <map>

class GameMissionController;

// Plays one online round without a person, in real time: joins, drives, and writes what it saw to the standard output,
// so that somebody can compare the games:
//   at MS ID X Z OWN HEALTH    the car of player ID at that moment of the shared clock
//   fact MS NAME WORD X Z      from then on a player reads or sees that NAME is WORD, and there
//   jump MS ID                 his car was suddenly elsewhere
//   late MS                    this machine had no time for the game, which now hurries after the clock, or nothing
//                              was heard of the server: what is seen now can't be right
//   place N player ID ...      the results
//   paid N                     the place for which this player got his reward
class OnlineDriver : public Component
{
public:
    static void Begin(std::string_view scene,
                      std::string_view mode); // race, hunt, trashball, any, or a map to vote for

private:
    Routine Play();
    Routine Join();
    void OnFrame() override;
    void OnLateFrame() override;
    void WatchForJumps(const GameMissionController& round, double now);
    void UseWeapons(GameMissionController& round);

    struct Fact
    {
        std::string word;
        Vector3 place{0}; // for those that are somewhere
    };
    using Story = std::map<std::string, Fact>; // what there is to see, by name
    static Story Now(GameMissionController& round);
    void Tell(const Story& now);

    struct Seen // of a car, in the last frame
    {
        Vector3 place{0};
        double time = 0, jumped = 0; // ms of the shared clock
    };
    std::map<int, Seen> _seen;
    Story _told;
    std::string _mode;
    double _nextReport = 0, _nextLate = 0; // ms of the shared clock
    double _nextUse = 0;                   // s of the game's clock
    int _slot = 0;
};
