#pragma once
#include "engine/interface/Graphic.h"

class AnimationPlayer;
class GUIinGame2;
class Object;
class Confetti;
class Text;

// The field on the map, with a goal at each end.
class MapPitch : public Graphic
{
public:
    bool isIce = false;
    void Draw(Painter& paint, const Rect& r) const override;
};

// HUD of a match: score, time, and a banner after each goal. Replaces the panels of a race.
class UI_FootballInterface : public Component
{
public:
    void SetScore(int blueScore, int redScore); // animates the score that has changed
    void SetTime(int seconds);
    void ShowTeam(int team); // the player's: 1 blue, 2 red
    // isRedTeam: the red team gets the point. playerTeamRed: the scorer is in the red team.
    void GoalMessage(const std::string& playerName, bool isRedTeam, bool playerTeamRed);
    void ShowOvertime(bool shown); // shows the overtime banner; false replaces it with the note that the next goal wins
    Ref<Object> goalMessage;
    static Color TeamColor(int team);
    static Color OnDark(int team); // for texts on a dark background
    static std::vector<Color> ConfettiColors(int team);
    static std::string RGBToHex(const Color& color); // for colour tags in texts

    bool ShowsGoal() const { return goalMessage->IsActive(); }

private:
    void OnStarted() override;
    void OnFrame() override;
    void ShowOnMap();
    void AnnounceGoal(GUIinGame2& hud, int team); // tells the player which goal to attack
    Ref<Text> blueTeamScore, redTeamScore, time, goalHeader, goalSubstring;
    Ref<Object> score, nextGoalWins, overtimeMessage, ballToken;
    // The panels are the edges of the goal banner. The lines mark the score of the player's team.
    Ref<Object> bluePanel, redPanel, blueLine, redLine;
    Ref<Confetti> confetti;
    int blue = 0, red = 0;
    bool kicks = false; // the power-up buttons show the kick
    bool isGoalAnnounced = false;
};
