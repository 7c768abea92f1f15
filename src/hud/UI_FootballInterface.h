#pragma once
#include "engine/interface/Graphic.h"

class AnimationPlayer;
class GUIinGame2;
class Object;
class PaperScraps;
class Text;

// The field on the map, with a goal at each end.
class MapPitch : public Graphic
{
public:
    bool isIce = false;
    void Draw(Painter& paint, const Rect& r) const override;
};

// What a match shows in the place of a race's plates: score and time; after each goal a band over the picture.
class UI_FootballInterface : public Component
{
public:
    void SetScore(int blueScore, int redScore); // the one that changes pops
    void SetTime(int seconds);
    void ShowTeam(int team); // the player's: 1 blue, 2 red
    // Who scored for which team; his name has the colour of his own.
    void GoalMessage(const std::string& playerName, bool isRedTeam, bool playerTeamRed);
    void ShowOvertime(bool shown); // after it stands there what the next goal does
    Ref<Object> goalMessage;
    static Color TeamColor(int team);
    static Color OnDark(int team);                   // of texts
    static std::vector<Color> ScrapColors(int team); // of the paper that falls for it
    static std::string RGBToHex(const Color& color); // as tags want it

    bool ShowsGoal() const { return goalMessage->IsActive(); }

private:
    void OnStarted() override;
    void OnFrame() override;
    void ShowOnMap();
    void TellGoal(GUIinGame2& hud, int team); // which is whose
    Ref<Text> blueTeamScore, redTeamScore, time, goalHeader, goalSubstring;
    Ref<Object> score, nextGoalWins, overtimeMessage, ballToken;
    Ref<Object> bluePanel, redPanel, blueLine, redLine; // edges of the band; below the score of the own team
    Ref<PaperScraps> scraps;
    int blue = 0, red = 0;
    bool kicks = false; // the dials show it
    bool isGoalTold = false;
};
