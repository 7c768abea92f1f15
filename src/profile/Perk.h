#pragma once
#include "engine/core/Component.h"
#include <optional>
#include <string>

// A bonus of an item while it is mounted. Perks of the same type add up.
struct Perk
{
    enum class BonusType // Perk.cpp has their texts in the same order
    {
        BonusAccel,
        BonusSpeed,
        BonusHandling,
        BonusDurability,
        BonusFireDamage, // this and the next three: percent
        BonusFireDef,    // against rockets, tesla and gatling
        BonusMineDamage,
        BonusMineDef, // against all mines and the blast wave
        BonusXP,      // this and the next: a bonus per round
        BonusCoins
    };
    std::string icon;
    BonusType perkType = BonusType::BonusAccel;
    int value = 0;

    std::string GetTextDescription() const; // includes the value, except for the first four types
    std::string GetPerkName() const;
    std::string GetPerkValue() const; // "+20"; empty if GetPerkName() already contains the value
    std::string editorName() const;
};

// A perk as a component, with its type given by name, such as "BonusXP". Unknown names give empty texts. Not used in
// any scene.
class DriverPerk : public Component
{
public:
    std::string icon, perkName;
    int value = 0;
    std::string GetPerkName() const;
    std::string GetPerkValue() const;
    std::string editorName() const { return Join(perkName, " ", value); }

private:
    std::optional<Perk> AsPerk() const;
};
