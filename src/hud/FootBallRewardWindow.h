#pragma once
#include "hud/EndGameWindow.h"
#include "hud/ResultTable.h"
#include "modes/FootBallMissionController.h"

// One team's table: who scored, knocked out and was knocked out. Winners take the places 1 to 3.
class HardballTeamFinishScreen : public ResultTable
{
public:
    void InitThis(const FootBallMissionController& match, const FootBallMissionController::FootballTeam& team);

private:
    Ref<Text> teamScore;
    Ref<Object> boxes; // the head of their column
};

// What a match has brought.
class FootBallRewardWindow : public EndGameWindow
{
public:
    void InitThis() override;

private:
    void OnFrame() override {} // nothing is added later
    std::string ValueOf(const Driver&) override { return ""; }
    Ref<HardballTeamFinishScreen> team1, team2;
    Ref<Text> winOrLose;
};
