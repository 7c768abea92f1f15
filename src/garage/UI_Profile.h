#pragma once
#include "engine/core/Signal.h"
#include "garage/BoxholdWindow.h"

class Image;
class Text;

class UI_StatisticLine : public Component
{
public:
    void Show(std::string_view key, std::string_view icon, int value); // counts up to `value`

private:
    Routine Count(int to);
    Ref<Text> keyText, valueText;
    Ref<Image> icon;
};

// The player's profile: name, level, league and statistics. It can be backed up outside the game, and restored.
class UI_Profile : public BoxholdUI::BoxholdWindow
{
public:
    static inline Ref<UI_Profile> instance;
    void SetVisible(bool isVisible) override;
    void RefreshWindow();
    void ClickRename();
    void iCloudSave();
    void iCloudLoad();
    void ClickSettings();

private:
    void OnCreated() override { KeepSingleInstance(instance); }
    static void RenameConfirmed();
    void iCloudSaveConfirmed();
    void iCloudLoadConfirmed();
    void EndSave(bool ok);
    void EndLoad(bool ok);
    Ref<Text> leagueName, leagueText;
    Ref<Object> statisticPanel, statisticLine;
    std::vector<Ref<UI_StatisticLine>> listsOfStatistics;
};

class UI_VersionGetter : public Component // shows the version of the game in the Text on the same object
{
    void OnStarted() override;
};

class NameShower : public Component // shows the player's name in the Text on the same object
{
public:
    void Refresh();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
