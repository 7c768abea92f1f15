#include "garage/UI_LevelUpPanel.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "engine/interface/Text.h"
#include "profile/PlayerScript.h"

bool UI_LevelUpPanel::IsNeedToShow()
{
    PlayerScript& player = PlayerScript::playerScript();
    const int level = PlayerScript::GetLevelByRate(player.data.lastCheckedRate);
    const bool isDue = level < player.level();
    if (isDue)
    {
        countOfCry = level + 1;
        player.AddCry(countOfCry, false);
        player.data.lastCheckedRate = Constants::StartOfLevel(level + 1);
    }
    else
        player.data.lastCheckedRate = player.GetRate();
    player.Save();
    return isDue;
}

void UI_LevelUpPanel::SetVisible(bool isVisible)
{
    if (isVisible)
        ShowWithLevel(countOfCry);
    PopUpWindow::SetVisible(isVisible);
}

void UI_LevelUpPanel::ShowWithLevel(int cry)
{
    levelText->SetText(Join(cry));
    cryText->SetText(Join(cry));
    for (const Achievement& achievement :
         {Constants::kAchGetLevel1, Constants::kAchGetLevel2, Constants::kAchGetLevel3})
        PluginsManager::SubmitAchivment(achievement, PlayerScript::playerLevel());
}

void UI_LevelUpPanel::Close()
{
    AudioSystemManager::ClickSound();
    SetVisible(false);
}

DESCRIBE(UI_LevelUpPanel, PopUpWindow, levelText, cryText, Close);
