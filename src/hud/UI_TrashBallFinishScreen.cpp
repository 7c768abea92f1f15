#include "hud/UI_TrashBallFinishScreen.h"

#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "hud/ResultTable.h"
#include "hud/UI_FootballInterface.h"
#include "hud/UI_InGameUIs.h"
#include "modes/FootBallMissionController.h"
#include "ui/Confetti.h"

void UI_TrashBallFinishScreen::InitThis()
{
    animatedRoot->SetActive(false);
    UI_InGameUIs::instance().BeginResults(Owner());
    StartRoutine(ShowPlace());
}

Routine UI_TrashBallFinishScreen::ShowPlace()
{
    UI_LootBoxWindowSoloCard::PreloadLootboxReciver();
    co_yield Seconds(0.5f);
    const GameMissionController& now = *GameMissionController::Instance();
    const auto* const match = dynamic_cast<const FootBallMissionController*>(&now);
    ShowWinners(match ? match->WinnerTeam() : 0);
    for (const Ref<Object>& emblem : {blueIcon, redIcon})
        emblem->Find("Ball")->Get<Image>()->sprite = now.GetModeIcon();
    if (!match)
    {
        const int place = now.GetMyFinishPosition();
        std::string_view words = Texts::Get("ID_sh2_PosResult");
        words.remove_suffix(1); // the colon
        message->SetText(words);
        positionValue->SetText(Join(place + 1));
        positionValue->color = ResultTable::PlaceColor(place);
    }
    othersLeft->SetActive(now.isInstantEndGameOnNetwork());
    animatedRoot->SetActive(true);
    co_yield Seconds(4);
    Owner().SetActive(false);
    if (const GameMissionController* round = GameMissionController::Instance())
        UI_InGameUIs::instance().ShowResults(round->ResultWindow());
}

// team: 1 blue, 2 red, 0 in modes without teams
void UI_TrashBallFinishScreen::ShowWinners(int team)
{
    blueIcon->SetActive(team == 1);
    redIcon->SetActive(team == 2);
    confetti->Owner().SetActive(team != 0);
    confetti->colors = UI_FootballInterface::ConfettiColors(team);
    message->SetText("");
    positionValue->SetText("");
}

void TeamEmblem::Draw(Painter& paint, const Rect& r) const
{
    const float lip = std::round(18 * paint.unit);
    const auto half = [&](float side, float down, const Color& shade) // side: -1 left, 1 right
    {
        const auto at = [&](float x, float y)
        { return Vector2(r.x + r.width * x, r.y + lip + (r.height - lip) * y - down); };
        const float edge = side > 0 ? 1.f : 0.f;
        paint.Polygon({at(0.5f, 1), at(edge, 0.84f), at(edge, 0.4f), at(0.5f, 0)}, shade);
    };
    const auto shade = [this](float share)
    { return Lerp(color, share < 0 ? Color(0, 0, 0) : Color(), std::abs(share)); };
    half(-1, lip, shade(-0.45f));
    half(1, lip, shade(-0.45f));
    half(-1, 0, color);
    half(1, 0, shade(0.12f));
}

DESCRIBE(TeamEmblem, Graphic, color);
DESCRIBE(UI_TrashBallFinishScreen, Component, message, positionValue, othersLeft, animatedRoot, blueIcon, redIcon,
         confetti);
