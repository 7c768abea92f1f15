#include "hud/FootBallRewardWindow.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "hud/ResultTable.h"
#include "hud/ShownName.h"
#include "hud/UI_MVPmessage.h"
#include "loot/LootBoxSettings.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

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
    const Library& library = Library::instance();
    teamScore->SetText(Join(team.score));
    boxes->SetActive(isWinner);
    Owner().Find("Head/Goals")->Get<Image>()->sprite = match.GetModeIcon();
    for (std::size_t i = 0; i < lines.size(); ++i)
    {
        ResultLine& line = *lines[i];
        line.Owner().SetActive(false);
        const Driver* const driver = i < drivers.size() ? drivers[i].Get() : nullptr; // none: the team had fewer
        const bool isMe = driver && driver->index == match.me;
        line.fon->color = Color::Hex(isMe ? 0xFF9A3D : i % 2 ? 0x22293C : 0x2A3247);
        line.fon->bottom = isMe ? Color::Hex(0xFF8A1F) : Color(0, 0, 0, -1);
        line.fon->ground = isMe ? Ground::Orange : Ground::Dark;
        const int place = int(i) + (isWinner ? 0 : FootBallMissionController::FootballTeam::MAX_DRIVERS_COUNT);
        line.place->SetText(Join(place + 1));
        line.place->color = isMe ? Color() : ResultTable::PlaceColor(place);
        line.place->faint = !isWinner;
        const ShopItemObj* const car =
            driver ? library.GetShopItemOfTypeByIndex(ShopItemTypes::car, driver->carModel) : nullptr;
        line.driver->SetText(driver ? ShownName(driver->name) : "---");
        line.car->SetText(driver && match.IsLost(*driver) ? Texts::Get("ID_Disconnected")
                          : car                           ? car->itemNameTranslated()
                                                          : "---");
        line.value->SetText(Join(driver ? driver->goals : 0));
        line.kills->SetText(Join(driver ? driver->LvlKill : 0));
        line.deaths->SetText(Join(driver ? driver->LvlDeath : 0));
        line.mvpIcon->SetActive(isMe && UI_MVPmessage::isNeedToShow());
        const int box = !isWinner || !driver ? -1 : isMe ? match.recivedLootBox() : i == 0 ? 1 : 0;
        line.winIcon->sprite = box < 0 ? "" : library.lootBoxSettings.boxes.at(std::size_t(box)).boxSprite();
    }
    StartRoutine(Appear());
}

Routine HardballTeamFinishScreen::Appear() // one after the other
{
    for (const Ref<ResultLine>& line : lines)
    {
        line->Owner().SetActive(true);
        line->appearance->Play();
        co_yield Seconds(0.06f);
    }
}

DESCRIBE(HardballTeamFinishScreen, Component, lines, teamScore, boxes);
DESCRIBE(FootBallRewardWindow, EndGameWindow, team1, team2, winOrLose);
