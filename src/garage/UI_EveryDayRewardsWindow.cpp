#include "garage/UI_EveryDayRewardsWindow.h"

#include "app/AudioSystemManager.h"
#include "app/MoneyFormater.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "profile/MissionManager.h"
#include "ui/UI_RewardItem.h"

// ------------------------------------------------------------------------------------------------------------- one day
void UI_DayRewardItem::SetRewards(std::string_view descript, const TaskReward& reward, Look look, bool anim)
{
    StopRoutines();
    descriptionText->SetText(descript);
    const auto given = reward.ToDictionary();
    const bool isSingle = given.size() == 1;
    solo->SetActive(isSingle);
    for (const Ref<UI_RewardItem>& line : lines)
        line->Owner().SetActive(false);
    std::size_t next = 0;
    for (const auto& [key, amount] : given)
        if (isSingle)
        {
            for (const Ref<Image>& one : pile)
                one->sprite = UI_RewardItem::IconOf(key);
            soloCount->SetText(MoneyFormater::IntToMoneyString(amount));
        }
        else if (next < lines.size())
        {
            lines[next]->Owner().SetActive(true);
            lines[next++]->SetValue(amount, key);
        }
    SetLook(look);
    effect->SetActive(false);
    maska->SetActive((look == Received || look == Today) && !anim);
    if (anim)
        StartRoutine(Receive());
}

void UI_DayRewardItem::SetLook(Look look)
{
    static constexpr std::uint32_t colors[] = {0x1E3A33, 0x2D3750, 0x20283B, 0xFF9A3D};
    const bool isToday = look == Today;
    coloredImage->color = Color::Hex(colors[look]);
    coloredImage->bottom = Color::Hex(isToday ? 0xFF8A1F : colors[look]);
    coloredImage->ground = isToday ? Ground::Orange : Ground::Dark;
    constexpr float rise = 36; // units by which today's tile is taller, at the top and at the bottom
    Rectangle::Of(coloredImage->Owner()).SetOffsets({0, isToday ? 0 : rise}, {0, isToday ? 0 : -rise});
    const Color words = look == Received ? Color::Hex(0x9DE8AC) : Color();
    descriptionText->color = soloCount->color = words;
    for (const Ref<UI_RewardItem>& line : lines)
        line->Owner().Get<Text>()->color = words;
    for (const Ref<Object>& veil : veils)
        veil->SetActive(look == Received);
    rays->SetActive(isToday);
}

Routine UI_DayRewardItem::Receive()
{
    co_yield Seconds(0.6f);
    maska->SetActive(true);
    AudioSystemManager::ClickSound("ui_buy");
    if (!fiveDay)
        co_return;
    co_yield Seconds(1);
    effect->SetActive(true);
    co_yield Seconds(3);
    maska->SetActive(false);
    descriptionText->SetKey("ID_sh2_tomorrow");
    SetLook(Tomorrow);
}

// -------------------------------------------------------------------------------------------------------------- window
void UI_EveryDayRewardsWindow::SetValues(int dayVal, bool anim)
{
    using enum UI_DayRewardItem::Look;
    const int days = int(everyDayRewards.size());
    daysCount->SetText(Join(dayVal));
    for (int day = 1; day <= days; ++day)
    {
        const bool isLast = day == days;
        auto look = day < dayVal ? Received : day == dayVal ? Today : day == dayVal + 1 ? Tomorrow : Later;
        if (isLast && day == dayVal && !anim) // the last reward repeats every day
            look = Tomorrow;
        const std::string title = look == Tomorrow ? Texts::Get("ID_sh2_tomorrow")
                                                   : Join(Texts::Get("ID_sh2_day_rew"), " ", day, isLast ? "+" : "");
        const std::size_t place = std::size_t(day) - 1;
        everyDayRewards[place]->SetRewards(title, MissionManager::EveryDayReward().at(place), look,
                                           anim && day == dayVal);
    }
}

// Fills the tiles here and not in Announce(), which might be called while the window still shows the previous day.
// Tiles can only be animated while they are active.
void UI_EveryDayRewardsWindow::OnEnabled()
{
    PopUpWindow::OnEnabled();
    if (const int day = std::exchange(currentDays, 0))
        SetValues(day, /*anim*/ true);
}

void UI_EveryDayRewardsWindow::Close()
{
    AudioSystemManager::ClickSound();
    SetVisible(false);
}

DESCRIBE(UI_DayRewardItem, Component, fiveDay, coloredImage, maska, rays, effect, descriptionText, lines, solo, veils,
         pile, soloCount);
DESCRIBE(UI_EveryDayRewardsWindow, PopUpWindow, everyDayRewards, daysCount, Close);
