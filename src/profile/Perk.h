#pragma once
#include "engine/core/Component.h"
#include <optional>
#include <string>

class Text;
class Image;

// A bonus that an item gives while it is mounted. The sum over all mounted items counts.
struct Perk
{
    enum class BonusType // stored in tables by number
    {
        BonusAccel,
        BonusSpeed,
        BonusHandling,
        BonusDurability,
        BonusFireDamage, // percent, as the next three
        BonusFireDef,    // against rockets, tesla and gatling
        BonusMineDamage,
        BonusMineDef, // against mines, blasts and EMP
        BonusXP,      // for each round, as the next one
        BonusCoins
    };
    std::string icon;
    BonusType perkType = BonusType::BonusAccel;
    int value = 0;

    std::string GetTextDescription() const; // a whole sentence
    std::string GetPerkName() const;
    std::string GetPerkValue() const; // "+20", empty where the name already holds the number
    std::string editorName() const;
};

// One perk line of the garage.
struct PerkShop
{
    Ref<Object> myObject;
    Ref<Text> description, value;
    Ref<Image> icon;
    Ref<Object> iconObject;
};

// The same bonus as a component, by name: "BonusXP". Other names give empty texts.
class DriverPerk : public Component // placed by nobody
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
