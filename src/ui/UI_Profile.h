#pragma once
#include "engine/core/Signal.h"
#include "garage/BoxholdWindow.h"
#include <array>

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
    // --- the counters. Each is a preference of its name, and is written with the next save of the profile.
    struct Counter
    {
        const char *key, *icon;
    };
    static const std::array<Counter, 8> statistics; // in the order of the window
    static void AddStatisticForKey(std::string_view key, int count);
    static std::string GetSaveString();               // key~value#key~value
    static void SetLoadString(std::string_view text); // of each counter the larger value stays

    // --- the window
    static inline Ref<UI_Profile> instance;
    void SetVisible(bool isVisible) override;
    void RefreshWindow();
    void ClickRename();
    void iCloudSave();
    void iCloudLoad();
    void ClickSettings(); // the tab beside it

private:
    void OnCreated() override;
    void EndSave(bool ok);
    void EndLoad(bool ok);
    Ref<Text> leagueName, leagueText;
    Ref<Object> statisticPanel, statisticLine;
    std::vector<Ref<UI_StatisticLine>> listsOfStatistics;
};

class NameShower : public Component // wherever the player's name is read
{
public:
    void Refresh();

private:
    void OnEnabled() override;
    void OnDisabled() override;
};
