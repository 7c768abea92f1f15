#pragma once
#include "hud/EndGameWindow.h"
#include "hud/ResultTable.h"
#include "modes/FootBallMissionController.h"

// Result table of one team: goals, knock-outs and deaths of its drivers. The winners take places 1 to 3.
class HardballTeamFinishScreen : public ResultTable
{
public:
    void InitThis(const FootBallMissionController& match, const FootBallMissionController::FootballTeam& team);

private:
    Ref<Text> teamScore;
    Ref<Object> boxes; // heading of the loot box column
};

// Results of a match, with a table for each team.
class FootBallRewardWindow : public EndGameWindow
{
public:
    void InitThis() override;

private:
    void OnFrame() override {} // the tables never change
    std::string ValueOf(const Driver&) override { return ""; }
    Ref<HardballTeamFinishScreen> team1, team2;
    Ref<Text> winOrLose;
};
