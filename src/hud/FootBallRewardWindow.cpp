#include "hud/FootBallRewardWindow.h"

#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"

void FootBallRewardWindow::InitThis()
{
    const FootBallMissionController* const match = FootBallMissionController::Instance();
    if (!match)
        return;
    winOrLose->SetKey(match->IsMyTemaWin() ? "ID_sh2_football_victory" : "ID_sh2_football_defeat");
    Owner().SetActive(true);
    ShowHeader(*match);
    team1->InitThis(*match, *match->TeamByIndex(1));
    team2->InitThis(*match, *match->TeamByIndex(2));
}

void HardballTeamFinishScreen::InitThis(const FootBallMissionController& match,
                                        const FootBallMissionController::FootballTeam& team)
{
    const bool isWinner = team.index == match.WinnerTeam();
    const std::vector<Ref<Driver>> drivers = match.Standing(team);
    teamScore->SetText(Join(team.score));
    boxes->SetActive(isWinner);
    Owner().Find("Head/Goals")->Get<Image>()->sprite = match.GetModeIcon();
    Clear();
    for (; filled < int(lines.size()); ++filled)
    {
        ResultLine& line = *lines[std::size_t(filled)];
        const Driver* const driver = filled < int(drivers.size()) ? drivers[std::size_t(filled)].Get() : nullptr;
        const int place = filled + (isWinner ? 0 : FootBallMissionController::FootballTeam::MAX_DRIVERS_COUNT);
        line.Write(match, driver, place, filled);
        line.value->SetText(Join(driver ? driver->goals : 0));
        if (driver && match.IsLost(*driver))
            line.car->SetText(Texts::Get("ID_Disconnected"));
    }
    ShowFilled();
}

DESCRIBE(HardballTeamFinishScreen, ResultTable, teamScore, boxes);
DESCRIBE(FootBallRewardWindow, EndGameWindow, team1, team2, winOrLose);
