#pragma once
#include "engine/core/Component.h"
#include <functional>

class AudioSource;
class GameMissionController;
class Image;
class Text;
class UI_AdVideoUniversal;
class UI_StarCounter;

// Rewards of a round. They have already been credited; watching a video doubles them.
class RaceRewardsWindow : public Component
{
public:
    void InitThis();
    void RestartLevel();
    void PressNext(); // returns to the garage

private:
    void OnDisabled() override;
    void ShowHeadings(const GameMissionController& round);
    void SetRewards(const GameMissionController& round);
    void AdClicked() { ReciveReward(); } // the video has been watched
    void ReciveReward();                 // doubles the rewards
    Routine Double();
    void ShowStars(const GameMissionController& round);
    void ShowBox(const GameMissionController& round);
    Routine Play();
    void ShowPurse();

    // Level ring, from the XP that was shown last to the current XP.
    void ShowStartOfBar();
    void SetBar(float fill);
    Routine RunBar(std::function<void()> then);

    // One number in the table of rewards, which has the columns coins and XP and the rows finish, bonus, car bonus and
    // total. The number counts up from `from` to `to`.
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
    int rate = 1;  // 2 after doubling
    int boxes = 0; // loot boxes received; fewer than won if there was no free slot

    Ref<Image> LvlCircle;
    Ref<Text> NumLevel, GetXP, NeedXP;
    Ref<Object> textLevelUp;
    int allRate = 0;       // XP earned in the round
    float recivedRate = 0; // part of allRate that the ring has already shown
    int lvl = 0, wasLvl = 0, willLvl = 0, dXP = 0;
    float currentVal = 0;
    static constexpr float fillSpeed = 0.5f; // fraction of the ring per second, in real time

    Ref<Object> starsLine; // only where stars can be won
    Ref<UI_StarCounter> starsRow;

    Ref<Object> boxPanel, boxNew;
    Ref<Image> boxSprite;
    Ref<Text> boxNameText, boxTimeText;
    Ref<AudioSource> sound;
};
