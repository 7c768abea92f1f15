#pragma once
#include "engine/core/Signal.h"
#include "garage/BoxholdWindow.h"

class Image;
class Text;

class UI_StatisticLine : public Component // a counter with its name
{
public:
    void Show(std::string_view key, std::string_view icon, int value); // counts up to it

private:
    Routine Count(int to);
    Ref<Text> keyText, valueText;
    Ref<Image> icon;
};

// Who the player is: name, level, league and what he has done so far. A copy of all that can be kept elsewhere.
class UI_Profile : public BoxholdUI::BoxholdWindow
{
public:
    static inline Ref<UI_Profile> instance;
    void SetVisible(bool isVisible) override;
    void RefreshWindow();
    void ClickRename();
    void iCloudSave();
    void iCloudLoad();
    void ClickSettings(); // the tab beside it

private:
    void OnCreated() override { StayAsOnly(instance); }
    static void RenameConfirmed();
    void iCloudSaveConfirmed();
    void iCloudLoadConfirmed();
    void EndSave(bool ok);
    void EndLoad(bool ok);
    Ref<Text> leagueName, leagueText;
    Ref<Object> statisticPanel, statisticLine;
    std::vector<Ref<UI_StatisticLine>> listsOfStatistics;
};

class UI_VersionGetter : public Component // on a text: which game this is
{
    void OnStarted() override;
};

class NameShower : public Component // wherever the player's name is read
{
public:
    void Refresh();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
