#pragma once
// The present of the day, and what the next days bring to whoever comes back.
#include "garage/PopUpManager.h"

class Image;
class Shape;
class TaskReward;
class Text;
class UI_RewardItem;

class UI_DayRewardItem : public Component // one day
{
public:
    enum Look
    {
        Received,
        Tomorrow,
        Later,
        Today
    };
    void SetRewards(std::string_view descript, const TaskReward& reward, Look look, bool anim);

private:
    Routine Receive();
    void SetLook(Look look);
    bool fiveDay = false; // once received, it comes again tomorrow
    Ref<Shape> coloredImage;
    Ref<Object> maska, rays; // the mark of what was received; the light of today
    Ref<Object> effect;      // the burst of the fifth day
    Ref<Text> descriptionText;
    std::vector<Ref<UI_RewardItem>> lines;
    Ref<Object> solo;               // in place of the lines, if there is only one reward
    std::vector<Ref<Object>> veils; // over its pictures, once it was received
    std::vector<Ref<Image>> pile;
    Ref<Text> soloCount;
};

class UI_EveryDayRewardsWindow : public PopUpWindow
{
public:
    void SetValues(int dayVal, bool anim); // the day in a row, 1 to 5
    void Announce(int dayVal) { currentDays = dayVal; }
    bool IsNeedToShow() override { return currentDays > 0; }
    void Close();

private:
    void OnEnabled() override;
    std::vector<Ref<UI_DayRewardItem>> everyDayRewards;
    Ref<Text> daysCount; // in a row
    int currentDays = 0; // not shown yet; 0: none
};
