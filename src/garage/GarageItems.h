#pragma once
// Look-ups for the garage screens: items by type, equipped items, and the names, images and stats of items.
#include "profile/ShopItemTypes.h"
#include <string>
#include <vector>

class ItemTile;
class ShopItemObj;

namespace GarageItems
{
// Returns the enabled items of a type; for decals, those of the car on the turntable.
std::vector<const ShopItemObj*> ListOf(ShopItemTypes type);
const ShopItemObj* InUse(ShopItemTypes type); // equipped item, or null; paint and decal: of the car on the turntable
std::string GetTitle(ShopItemTypes type);     // slot name, for example "Front"
const char* IconOf(ShopItemTypes type);
const char* PerkIconOf(const ShopItemObj& item); // icon of the first perk, or empty
std::string PerksOf(const ShopItemObj& item);    // one line per perk, or empty
std::string PictureOf(const ShopItemObj& item);
inline constexpr const char* Tyre = "tyre_thin"; // mesh that is added to a wheel shown on its own
void ShowOnTile(const ShopItemObj& item, ItemTile& tile, bool hasPicture = true);
bool IsLocked(const ShopItemObj& item); // not owned, and only available from a higher league on
std::string HowToGet(const ShopItemObj& item);
std::string DescriptionOf(const ShopItemObj& item);
const char* RarityKey(Rarity rarity); // text key in the sheet "MainMenu"
std::string WithSeconds(const std::string& number);
std::string Decimal(float value, int digits); // with a decimal comma in every language: "2,5"

// One stat of an item, as the garage shows it.
struct Value
{
    std::string icon, name, now;
    std::string change; // difference to the other level or item, for example "+8"; may be empty
    bool isBetter = true;
    // Lengths of the bar, 0 to 1. share: value relative to the best item of this type; gain: what the next level adds
    // to `share`.
    float share = 0, gain = 0;
};
// Returns the stats of an item, compared with the equipped item. The equipped item is compared with its own next level
// instead, if the player has enough parts for it.
std::vector<Value> ValuesOf(const ShopItemObj& item);
std::vector<Value> ValuesOfNext(const ShopItemObj& item); // compared with the next level, even if it isn't equipped
std::vector<Value> ValuesAt(const ShopItemObj& item, int level, const ShopItemObj& other, int otherLevel);
}
