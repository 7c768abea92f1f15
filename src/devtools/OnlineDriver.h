#pragma once
#include "engine/core/Component.h"

// Plays one online round without a person, in real time: joins, drives, and writes what it saw to the standard output,
// so that somebody can compare the games:
//   at MS ID X Z           where the car of player ID is at that moment of the shared clock
//   place N ID LAPS TIME   the results
class OnlineDriver : public Component
{
public:
    static void Begin(std::string_view mode); // race, hunt, trashball or any

private:
    Routine Play();
    Routine Join();
    void OnFrame() override;
    void OnLateFrame() override;
    std::string _mode;
    double _nextReport = 0; // ms of the shared clock
};
