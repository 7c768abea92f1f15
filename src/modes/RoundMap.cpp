#include "modes/RoundMap.h"

#include "app/TextTools.h"
#include "engine/core/Object.h"
#include "engine/storage/Texts.h"
#include "profile/Campaign.h"

std::string RoundMap::postFix() const
{
    return environmentPrefab ? environmentPrefab->Get<EnvironmentSetting>()->postFix : "";
}

const QuickRaceMap* RoundMap::mapData() const
{
    return MapsHolderData::instance().Find(levelName, postFix());
}

const std::string& RoundMap::nameDecorative() const
{
    const QuickRaceMap* map = mapData();
    static const QuickRaceMap unnamed;
    return (map ? *map : unnamed).nameDecorative;
}

std::string RoundMap::StakeText(int trophies) const
{
    return WithNumber(Texts::Get(Join("ID_ui_stake_", stake), "ui"), Join(trophies));
}

std::string RoundMap::GetMapSprite() const
{
    return "UI_Maps_preview/" + levelName;
}
