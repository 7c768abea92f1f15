#include "garage/GameServicesWindow.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/LocalPlatform.h"
#include "app/MoneyFormater.h"
#include "app/TextTools.h"
#include "engine/core/FirstCopy.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

struct AchievementLine
{
    const char* text; // part of a text key; {X} in the text is the required number
    Achievement achievement;
};

static constexpr AchievementLine allAchievements[] = {
    {"tutorial", Constants::kAchTutorial},
    {"win_races", Constants::kAchWinRace1},
    {"win_hunts", Constants::kAchWinHunt1},
    {"destroy", Constants::kAchDestroy1},
    {"destroy", Constants::kAchDestroy2},
    {"destroy", Constants::kAchDestroy3},
    {"win_contract", Constants::kAchWinContract},
    {"contract_stars", Constants::kAchWinContract1},
    {"contract_stars", Constants::kAchWinContract2},
    {"open_maps", Constants::kAchOpenMap},
    {"level", Constants::kAchGetLevel1},
    {"level", Constants::kAchGetLevel2},
    {"level", Constants::kAchGetLevel3},
    {"gears", Constants::kAchGears1},
    {"gears", Constants::kAchGears2},
    {"gears", Constants::kAchGears3},
    {"decals", Constants::kAchBuyDecols1},
    {"decals", Constants::kAchBuyDecols2},
    {"earn_crystals", Constants::kAchEarnCry1},
    {"spend_crystals", Constants::kAchSpendCry1},
    {"deep_deaths", Constants::kAchDeepDeath},
};

void GameServicesWindow::Open()
{
    if (!LocalPlatform::behaviour.isSignedIn)
        return ModalWindows::Message(Texts::Get("ID_sh2_game_center_head"), Texts::Get("ID_sh2_game_center"));
    FirstCopy(instance, "GameServices").Owner().SetActive(true);
}

void GameServicesWindow::OnEnabled()
{
    PlayerScript& me = PlayerScript::playerScript();
    player->SetText(me.data.name);
    score->SetText(MoneyFormater::IntToMoneyString(std::max(LocalPlatform::Score(), me.GetRate())));
    const std::vector<Object*> old = list->Children();
    for (Object* child : old)
        child->Destroy();
    for (const auto& [text, achievement] : allAchievements)
    {
        const int counted = LocalPlatform::Steps(achievement.id);
        const int reported =
            RoundHalfEven(float(LocalPlatform::Progress(achievement.id)) / 100 * float(achievement.need));
        const int now = std::min(std::max(counted, reported), achievement.need);
        const bool isDone = now == achievement.need;
        if (!isDone && achievement.id == std::string_view(Constants::kAchTutorial.id))
            continue; // hidden: players who have skipped the tutorials can't achieve it any more
        const Object& made = Copy(*line, list.Get());
        made.Find("Name")->Get<Text>()->SetText(
            WithNumber(Texts::Get(Join("ID_ui_achievement_", text), "ui"), Join(achievement.need)));
        made.Find("Value")->Get<Text>()->SetText(Join("<b>", now, "</b>/", achievement.need));
        made.Find("Value")->SetActive(!isDone);
        made.Find("Done")->SetActive(isDone);
        Bar& bar = *made.Find("Progress")->Get<Bar>();
        bar.fill = float(now) / float(achievement.need);
        bar.color = Color::Hex(isDone ? 0x5BD66F : 0xFFC83D);
    }
}

void GameServicesWindow::Close()
{
    AudioSystemManager::ClickSound("ui_back");
    Owner().SetActive(false);
}

DESCRIBE(GameServicesWindow, Component, player, score, list, line, Close);
