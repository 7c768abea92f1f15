#include "hud/UI_FootballInterface.h"

#include "app/TextTools.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Templates.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/GUIinGame2.h"
#include "hud/MapZoom.h"
#include "hud/MaterialPanel.h"
#include "modes/FootBallItem.h"
#include "modes/GameMissionController.h"
#include "ui/Confetti.h"
#include "ui/ShownName.h"

// ----------------------------------------------------------------------------------------------------------------- map
void MapPitch::Draw(Painter& paint, const Rect& r) const
{
    const float line = std::round(3 * paint.unit), goal = std::round(10 * paint.unit), mouth = r.height / 3;
    const Color field = Color::Hex(isIce ? 0xC9DCE8 : 0x2C9446), lineColor = Color::Hex(isIce ? 0xE8262E : 0xF4F6FB);
    paint.Shape({r.x - goal, r.y + mouth, goal, mouth}, UI_FootballInterface::TeamColor(1));
    paint.Shape({r.Right(), r.y + mouth, goal, mouth}, UI_FootballInterface::TeamColor(2));
    paint.Shape(r, Color::Hex(0xF4F6FB));
    paint.Shape({r.x + line, r.y + line, r.width - 2 * line, r.height - 2 * line}, field);
    paint.Shape({r.Middle().x - line / 2, r.y + line, line, r.height - 2 * line}, lineColor);
    paint.Ring(r.Middle(), r.height * 0.2f - line, r.height * 0.2f, 24, 0, 1, lineColor);
}

void UI_FootballInterface::ShowOnMap()
{
    MapZoom* const map = MapZoom::current.Get();
    const FootBallItem* const ball = FootBallItem::instance.Get();
    if (!map || !ball)
        return;
    Object& made = Copy(Template(ball->isCanBeOwned ? "MapTokenBall" : "MapTokenPuck"), &ball->Owner());
    made.SetName("minimapToken");
    ballToken = made;
    map->pitch->isIce = !ball->isCanBeOwned;
}

// --------------------------------------------------------------------------------------------------------------- score
Color UI_FootballInterface::TeamColor(int team)
{
    return Color::Hex(team == 1 ? 0x1383F9 : 0xE8262E);
}

std::vector<Color> UI_FootballInterface::ConfettiColors(int team)
{
    return {TeamColor(team), Color::Hex(0xF4F6FB), TeamColor(team), Color::Hex(0xFFC83D)};
}

Color UI_FootballInterface::OnDark(int team)
{
    return Color::Hex(team == 1 ? 0x3DA5FF : 0xFF6B6B);
}

std::string UI_FootballInterface::RGBToHex(const Color& color)
{
    std::string hex;
    for (const float channel : {color.r, color.g, color.b})
        for (const int digit : {RoundHalfEven(channel * 255) / 16, RoundHalfEven(channel * 255) % 16})
            hex += "0123456789abcdef"[digit];
    return hex + "ff";
}

void UI_FootballInterface::OnStarted()
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    if (!hud)
        return Owner().Destroy();
    hud->footballPart = this;
    hud->ReplacePlates(*score);
    Owner().SetParent(hud->root.Get(), /*keepWorldPose=*/false);
    Owner().SetSiblingIndex(hud->root->ChildCount() - 1);
    goalMessage->SetActive(false);
    overtimeMessage->SetActive(false);
    ShowOnMap();
    SetScore(0, 0);
}

void UI_FootballInterface::OnFrame()
{
    GUIinGame2* const hud = GUIinGame2::instance.Get();
    const GameMissionController* const round = GameMissionController::Instance();
    const Driver* const me = round ? round->Me() : nullptr;
    if (!hud || !me)
        return;
    const FootBallItem* const ball = FootBallItem::instance.Get();
    if (ballToken) // a smaller ball leaves its carrier's arrow visible
        ballToken->SetLocalScale(Vector3(ball && ball->owner ? 0.6f : 1));
    score->SetActive(!hud->waitPlayersPanel->IsActive()); // the waiting players are listed in the same place
    ShowTeam(me->teamIndex);                              // online, it can change before the round starts
    if (!isGoalAnnounced && round->IsPlay())
        AnnounceGoal(*hud, me->teamIndex);
    const bool carries = round->CarriesBall(*me);
    if (carries == kicks)
        return;
    kicks = carries;
    hud->abilityButtonRocket->ShowKick(kicks, /*isBackward=*/false);
    hud->abilityButtonMine->ShowKick(kicks, /*isBackward=*/true);
}

// Does nothing once the player has followed the hint to kick the ball.
void UI_FootballInterface::AnnounceGoal(GUIinGame2& hud, int team)
{
    constexpr float reading = 5; // seconds
    isGoalAnnounced = true;
    if (!Preferences::GetInt("knowsKick"))
        hud.news->Show(reading, Texts::Get(team == 2 ? "ID_ui_rule_red" : "ID_ui_rule_blue", "ui"), 0, 32);
}

void UI_FootballInterface::ShowTeam(int team)
{
    blueLine->SetActive(team == 1);
    redLine->SetActive(team == 2);
}

void UI_FootballInterface::SetScore(int blueScore, int redScore)
{
    const auto show = [](Text& text, int& shown, int score)
    {
        text.SetText(Join(score));
        if (std::exchange(shown, score) == score)
            return;
        AnimationPlayer& pulse = *text.Owner().Get<AnimationPlayer>();
        pulse.Restart(pulse.clip);
    };
    show(*blueTeamScore, blue, blueScore);
    show(*redTeamScore, red, redScore);
}

void UI_FootballInterface::SetTime(int seconds)
{
    time->SetText(GUIinGame2::FloatToTimeString(float(seconds), false));
}

// -------------------------------------------------------------------------------------------------------------- banner
void UI_FootballInterface::ShowOvertime(bool shown)
{
    overtimeMessage->SetActive(shown);
    nextGoalWins->SetActive(!shown); // the banner would cover it
}

void UI_FootballInterface::GoalMessage(const std::string& playerName, bool isRedTeam, bool playerTeamRed)
{
    const int team = isRedTeam ? 2 : 1;
    nextGoalWins->SetActive(false);
    bluePanel->SetActive(!isRedTeam);
    redPanel->SetActive(isRedTeam);
    goalHeader->color = goalSubstring->color = OnDark(team);
    std::string words;
    if (!playerName.empty())
    {
        const std::string name = Join("<color=#", RGBToHex(OnDark(playerTeamRed ? 2 : 1)), "><b>",
                                      WithoutTags(ShownName(playerName)), "</b></color>");
        words = WithNumber(isRedTeam == playerTeamRed ? Texts::Get("ID_sh2_football_scored")
                                                      : Texts::Get("ID_ui_own_goal", "ui"),
                           name, "{0}");
    }
    goalSubstring->SetText(words);
    confetti->colors = ConfettiColors(team);
    goalMessage->SetActive(false);
    goalMessage->SetActive(true);
    goalMessage->Get<AnimationPlayer>()->Restart(isRedTeam ? "BandFromRight" : "BandFromLeft");
}

DESCRIBE(MapPitch, Graphic, isIce);
DESCRIBE(UI_FootballInterface, Component, blueTeamScore, redTeamScore, time, goalHeader, goalSubstring, goalMessage,
         overtimeMessage, score, nextGoalWins, bluePanel, redPanel, blueLine, redLine, confetti);
