#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

#include <map>

class GameMissionController;

// Plays one online round without user input, in real time: joins, drives, and prints what it sees to the standard
// output, so that the output of several clients can be compared:
//   at MS ID X Z OWN HEALTH    position of player ID's car at that time of the shared clock;
//                              OWN is 1 for this client's own car
//   fact MS NAME WORD X Z      from this time on, the state NAME has the value WORD, and a position if it has one
//   jump MS ID                 player ID's car suddenly changed its position
//   late MS                    this client is unreliable right now: its machine was too slow, or nothing was received
//                              from the server for a while
//   place N player ID ...      the results
//   paid N                     the place for which this player was rewarded
class OnlineDriver : public Component
{
public:
    // `mode` is race, hunt, trashball, any, or the name of a map to vote for.
    static void Begin(std::string_view scene, std::string_view mode);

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
        Vector3 place{0}; // (0, 0, 0) if it has none
    };
    using Story = std::map<std::string, Fact>; // observable state of the round, by name
    static Story Now(GameMissionController& round);
    void Tell(const Story& now);

    // A car in the previous frame.
    struct Seen
    {
        Vector3 place{0};
        double time = 0, jumped = 0; // ms, shared clock
    };
    std::map<int, Seen> _seen;
    Story _told;
    std::string _mode;
    double _nextReport = 0, _nextLate = 0; // ms, shared clock
    double _nextUse = 0;                   // seconds, game clock
    int _slot = 0;
};
