#pragma once
// The daily reward, with a preview of the following days.
#include "garage/PopUpManager.h"

class Image;
class Shape;
class TaskReward;
class Text;
class UI_RewardItem;

class UI_DayRewardItem : public Component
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
    bool fiveDay = false; // tile of the last day, whose reward is offered again on every following day
    Ref<Shape> coloredImage;
    Ref<Object> maska, rays; // check mark once received; highlight of today's tile
    Ref<Object> effect;      // burst on the fifth day
    Ref<Text> descriptionText;
    std::vector<Ref<UI_RewardItem>> lines;
    Ref<Object> solo;               // replaces `lines` if there is only one reward
    std::vector<Ref<Object>> veils; // dim the icons of a received reward
    std::vector<Ref<Image>> pile;   // the icons in `solo`
    Ref<Text> soloCount;
};

class UI_EveryDayRewardsWindow : public PopUpWindow
{
public:
    void SetValues(int dayVal, bool anim); // dayVal: consecutive day, 1 to 5
    void Announce(int dayVal) { currentDays = dayVal; }
    bool IsNeedToShow() override { return currentDays > 0; }
    void Close();

private:
    void OnEnabled() override;
    std::vector<Ref<UI_DayRewardItem>> everyDayRewards;
    Ref<Text> daysCount;
    int currentDays = 0; // day that is due to be shown, 0 if none
};
