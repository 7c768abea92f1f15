#pragma once
// Leagues depend on the player's trophies. The list shows for each league the items that loot boxes contain from that
// league on.
#include "engine/core/Component.h"
#include <vector>

class Bar;
class LootDropDataShopItem;
class Object;
class Shape;
class Text;

class UI_LeagueItemsPanel : public Component
{
public:
    void InitForLeague(const std::vector<LootDropDataShopItem*>& cards, int league);
    void CheckEnabled(); // call it after the player's league has changed
    int MyLeague() const { return myLeague; }

private:
    Ref<Text> trophyCountText, leagueName, leagueIndex;
    Ref<Object> itemPrefab, rootForItems;
    Ref<Object> lockImage, youAreHere, frame;
    Ref<Shape> indexPlate;
    int myLeague = 1;
};

class UI_LeagueItemsBuilder : public Component
{
public:
    static inline Ref<UI_LeagueItemsBuilder> instance;
    void ShowLeagueList();

private:
    void OnCreated() override { instance = this; }
    void OnStarted() override;
    void OnLateFrame() override;
    void ScrollTo(Object& league);
    Ref<Object> itemsPanelPrefab, rootForPads, scroller;
    std::vector<Ref<UI_LeagueItemsPanel>> leaguePanels; // highest league first
    int framesToScroll = 0; // visible frames left in which the list scrolls to the player's league
};

class UI_TrophiesShower : public Component
{
public:
    void Redraw();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Ref<Text> text, textPro; // text: league and next goal, not set in any scene; textPro: number of trophies
};

// Progress to the next league.
class UI_TrophyCountSlider : public Component
{
public:
    void VisualUpdate();

private:
    void OnEnabled() override;
    void OnDisabled() override;
    Ref<Text> needTrophsText, nowTrophsText, botTrophsText;
    Ref<Text> leagueIndex, leagueName;
    Ref<Bar> slider;
};
