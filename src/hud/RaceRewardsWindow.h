#pragma once
#include "engine/core/Component.h"
#include <functional>

class AudioSource;
class GameMissionController;
class Image;
class Text;
class UI_AdVideoUniversal;
class UI_StarCounter;

// What the player got for the round: it is his already. Once more for a video.
class RaceRewardsWindow : public Component
{
public:
    void InitThis();
    void RestartLevel();
    void PressNext(); // into the garage

private:
    void OnDisabled() override;
    void ShowWhatIsPaid(const GameMissionController& round);
    void SetRewards(const GameMissionController& round);
    void AdClicked() { ReciveReward(); } // a video was watched
    void ReciveReward();                 // doubles it
    Routine Double();
    void ShowStars(const GameMissionController& round); // the new ones light up
    void ShowBox(const GameMissionController& round);
    Routine Play();
    void ShowPurse();

    // The ring: from the XP that the player has seen to what he has now.
    void ShowStartOfBar();
    void SetBar(float fill);
    Routine RunBar(std::function<void()> then);

    // Lines with a coin and an XP column: finish, knock-outs, car, all together.
    struct Line
    {
        Ref<Text> text;
        const char* sign;
        int from, to;
    };
    std::vector<Line> lines;
    Ref<Text> resultGold, resultXP, bonusGold, bonusXP, perkBonusGoldText, perkBonusXPText, totalGold, totalXP,
        trophiesText, aboutTrophies, placeText, coins, crystals;
    Ref<Object> bonusYelowLine, buttonRestart, bonusText, adPlace;
    Ref<UI_AdVideoUniversal> adButton;
    int rate = 1;  // 2 once it is doubled
    int boxes = 0; // received: as many as won, if there were places for them

    Ref<Image> LvlCircle;
    Ref<Text> NumLevel, GetXP, NeedXP;
    Ref<Object> textLevelUp;
    int allRate = 0;       // XP of the round
    float recivedRate = 0; // how much of it the ring has counted
    int lvl = 0, wasLvl = 0, willLvl = 0, dXP = 0;
    float currentVal = 0;
    static constexpr float fillSpeed = 0.5f; // a second, in real time

    Ref<Object> starsLine; // only where stars can be won
    Ref<UI_StarCounter> starsRow;

    Ref<Object> boxPanel, boxNew;
    Ref<Image> boxSprite;
    Ref<Text> boxNameText, boxTimeText;
    Ref<AudioSource> sound;
};
