#include "profile/Perk.h"

#include "app/TextTools.h"
#include "engine/storage/Record.h"
#include "engine/storage/Texts.h"

namespace
{
struct Words
{
    const char* description;
    const char* sheet;  // sheet of the description
    const char* name;   // null: use the description, which already contains the number
    const char* suffix; // appended to the number
};
const Words words[] = {{"ID_car_info_Acceleration", "", "ID_car_info_Acceleration", ""},
                       {"ID_car_info_Speed", "", "ID_car_info_Speed", ""},
                       {"ID_car_info_Handling", "", "ID_car_info_Handling", ""},
                       {"ID_car_info_Durability", "", "ID_car_info_Durability", ""},
                       {"ID_sh2_bonus_FireDamage", "", nullptr, "%"},
                       {"ID_sh2_bonus_FireDefence", "", nullptr, "%"},
                       {"ID_sh2_bonus_MineDamage", "", nullptr, "%"},
                       {"ID_sh2_bonus_MineDefence", "", nullptr, "%"},
                       {"ID_sh2_audience_award_xp", "list2", "ID_sh2_audience_award", ""},
                       {"ID_sh2_audience_award_coins", "list2", "ID_sh2_audience_award", ""}};
}

std::string Perk::GetTextDescription() const
{
    const Words& own = words[int(perkType)];
    return WithNumber(Texts::Get(own.description, own.sheet), Join(value, own.suffix));
}

std::string Perk::GetPerkName() const
{
    const Words& own = words[int(perkType)];
    return own.name ? Texts::Get(own.name) : GetTextDescription();
}

std::string Perk::GetPerkValue() const
{
    return words[int(perkType)].name ? Join("+", value) : std::string();
}

std::string Perk::editorName() const
{
    return Join(Describing::enumNames<BonusType>[std::size_t(perkType)], " ", value);
}

std::optional<Perk> DriverPerk::AsPerk() const
{
    const auto& names = Describing::enumNames<Perk::BonusType>;
    const auto found = std::find(names.begin(), names.end(), perkName);
    if (perkName.empty() || found == names.end())
        return {};
    return Perk{icon, Perk::BonusType(found - names.begin()), value};
}

std::string DriverPerk::GetPerkName() const
{
    const auto perk = AsPerk();
    return perk ? perk->GetPerkName() : std::string();
}

std::string DriverPerk::GetPerkValue() const
{
    const auto perk = AsPerk();
    return perk ? perk->GetPerkValue() : std::string();
}

DESCRIBE(DriverPerk, Component, icon, perkName, value);
DESCRIBE_RECORD(Perk, icon, perkType, value);
