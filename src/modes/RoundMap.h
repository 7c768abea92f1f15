#pragma once
#include "engine/core/Ref.h"
#include "rendering/EnvironmentSetting.h"

#include <string>
#include <vector>

class MapInfo;
class Object;
struct QuickRaceMap;

// What the template of a round says about its map. Menus read it from the template, before the round.
struct RoundMap
{
    std::string levelName;               // name of the scene; templates for the menus are named levelName + postFix()
    const QuickRaceMap* mapData() const; // for this level and environment; null for lessons and tests
    std::string postFix() const;         // of the environment; empty for the default one
    std::string recordName() const { return levelName + postFix(); } // key of the player's best result
    const std::string& nameDecorative() const;                       // text key of the displayed name
    std::string GetMapSprite() const;
    bool isTutorial = false;

    struct Rule // explained in the lobby, except online
    {
        std::string icon, text;
    };
    std::vector<Rule> rules;
    std::string stake = "race";                // suffix of the text ID_ui_stake_*: what trophies depend on
    std::string StakeText(int trophies) const; // the text for `stake`, with the number of trophies

    Ref<MapInfo> levelInfo;   // template, copied into a level that has no MapInfo; only a test scene sets it
    Ref<Object> barrelObject; // template for the level's barrels; not set in any scene
    EnviromentEnum env = EnviromentEnum::Day;
    Ref<Object> environmentPrefab; // template with an EnvironmentSetting: different light or weather
};
