#pragma once
// What the garage's screens have to know of items: which ones belong together, which one is in use, how a place on the
// car is called, and what an item is worth at its level.
#include "profile/ShopItemTypes.h"
#include <string>
#include <vector>

class ItemTile;
class ShopItemObj;

namespace GarageItems
{
// The enabled ones of a kind. Decals are those of the car on the turntable.
std::vector<const ShopItemObj*> ListOf(ShopItemTypes type);
const ShopItemObj* InUse(ShopItemTypes type);    // of paint and decal, on the car on the turntable; may be none
std::string GetTitle(ShopItemTypes type);        // the place on the car: "Front"
const char* IconOf(ShopItemTypes type);          // of the kind
const char* PerkIconOf(const ShopItemObj& item); // of the first one; empty: none
std::string PerksOf(const ShopItemObj& item);    // a line each; empty: none
std::string PictureOf(const ShopItemObj& item);
inline constexpr const char* Tyre = "tyre_thin"; // round a wheel that is shown by itself
void ShowOnTile(const ShopItemObj& item, ItemTile& tile, bool hasPicture = true);
bool IsLocked(const ShopItemObj& item);     // until a higher league
std::string WayTo(const ShopItemObj& item); // where somebody gets it who doesn't have it
std::string DescriptionOf(const ShopItemObj& item);
const char* RarityKey(Rarity rarity); // in the sheet "MainMenu"
std::string WithSeconds(const std::string& number);
std::string Decimal(float value, int digits); // "2,5" in every language

struct Value // a line that tells what an item does
{
    std::string icon, name, now;
    std::string change; // "+8": what another level or another item would bring; empty: nothing
    bool isBetter = true;
    float share = 0, gain = 0; // of the best that there is of this kind
};
// An item that is in use is compared with its next level, once its parts are there; any other with the one in use.
std::vector<Value> ValuesOf(const ShopItemObj& item);
std::vector<Value> ValuesOfNext(const ShopItemObj& item); // with its next level in any case
std::vector<Value> ValuesAt(const ShopItemObj& item, int level, const ShopItemObj& other, int otherLevel);
}
