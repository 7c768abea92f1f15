#include "garage/GarageItems.h"

#include "app/MoneyFormater.h"
#include "app/TextTools.h"
#include "combat/PowerUpsManager.h"
#include "engine/interface/ItemTile.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/DromvexShopController.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "ui/CarPicture.h"

namespace GarageItems
{
static ShopCar& ShownCar()
{
    const auto* garage = Boxhold::DromvexShopController::instance.Get();
    const int shown = garage ? garage->selectedCar() : -1;
    return Library::instance().GetCar(shown >= 0 ? shown : PlayerScript::playerScript().data.currentCar);
}

std::vector<const ShopItemObj*> ListOf(ShopItemTypes type)
{
    std::vector<const ShopItemObj*> items;
    if (type == ShopItemTypes::decal)
        for (const ShopDecal& decal : ShownCar().decals)
            items.push_back(&decal);
    else
        for (const ShopItemObj* item : Library::instance().GetShopItemsByType(type))
            items.push_back(item);
    std::erase_if(items, [](const ShopItemObj* item) { return !item->enabled; });
    return items;
}

const ShopItemObj* InUse(ShopItemTypes type)
{
    PlayerScript& player = PlayerScript::playerScript();
    if (type != ShopItemTypes::decal && type != ShopItemTypes::color)
        return Library::instance().GetShopItemOfTypeByIndex(type, player.GetCustomizationByType(type));
    const Inventory::OwnedCar* car = player.inventory().GetCar(ShownCar().index);
    const int index = car ? car->customization.GetIndexByType(type) : -1;
    for (const ShopItemObj* item : ListOf(type))
        if (item->index == index)
            return item;
    return nullptr;
}

std::string GetTitle(ShopItemTypes type)
{
    switch (type)
    {
    case ShopItemTypes::frontGear:
        return Texts::Get("ID_sh2_front");
    case ShopItemTypes::sideGear:
        return Texts::Get("ID_sh2_side");
    case ShopItemTypes::backGear:
        return Texts::Get("ID_sh2_back");
    case ShopItemTypes::decal:
        return Texts::Get("ID_sh2_decal");
    case ShopItemTypes::color:
        return Texts::Get("ID_sh2_color");
    case ShopItemTypes::wheels:
        return Texts::Get("ID_sh2_wheels");
    case ShopItemTypes::powerUpFire:
        return Texts::Get("ID_guns", "MainMenu");
    case ShopItemTypes::powerUpDrop:
        return Texts::Get("ID_mines", "MainMenu");
    case ShopItemTypes::powerUpBuff:
        return Texts::Get("ID_support", "MainMenu");
    default:
        return {};
    }
}

const char* IconOf(ShopItemTypes type)
{
    constexpr const char* icons[] = {"",       "gear-front", "gear-side", "gear-back", "car",    "decal",
                                     "colour", "wheels",     "rocket",    "mine",      "shield", ""};
    return icons[int(type)];
}

// A car's perks come from its decals, which all have the same perks.
static const std::vector<Perk>& AllPerks(const ShopItemObj& item)
{
    const auto* car = dynamic_cast<const ShopCar*>(&item);
    return car && !car->decals.empty() ? car->decals.front().perks : item.perks;
}

const char* PerkIconOf(const ShopItemObj& item)
{
    constexpr const char* icons[] = {"accel",  "speed", "steer",  "armour", "rocket",
                                     "shield", "mine",  "shield", "xp",     "coin"};
    const std::vector<Perk>& perks = AllPerks(item);
    return perks.empty() ? "" : icons[int(perks.front().perkType)];
}

std::string PerksOf(const ShopItemObj& item)
{
    std::string text;
    for (const Perk& perk : AllPerks(item))
        text += Join(text.empty() ? "" : "\n", perk.GetTextDescription());
    return text;
}

std::string PictureOf(const ShopItemObj& item)
{
    if (item.type == ShopItemTypes::wheels) // the model has no tyre
        return Join("models/", item.ModelName(), "+", Tyre);
    if (item.type != ShopItemTypes::car)
        return "models/" + item.ModelName();
    PlayerScriptData& data = PlayerScript::playerScript().data;
    const ShopCar& car = static_cast<const ShopCar&>(item);
    CarCustomization loadout = data.GetCarCustomization(car.index);
    if (!car.IsOwned())
        loadout.usedColor = car.defaultColor;
    return CarPicture(car, loadout, data.weaponSkill);
}

bool IsLocked(const ShopItemObj& item)
{
    return !item.IsOwned() && item.league() > PlayerScript::playerLeague();
}

std::string HowToGet(const ShopItemObj& item)
{
    return item.league() > 0 ? WithNumber(Texts::Get("ID_ui_not_owned", "ui"), Join(item.league()))
                             : Texts::Get("ID_ui_contraband", "ui");
}

void ShowOnTile(const ShopItemObj& item, ItemTile& tile, bool hasPicture)
{
    const bool isOwned = item.IsOwned(), isDecal = item.type == ShopItemTypes::decal;
    tile.SetItem(hasPicture ? PictureOf(item) : "", item.rarityColor());
    tile.SetLevel(item.GetLevel() + 1);
    tile.SetParts(item.GetPartsCount(), item.IsMaxLevel() ? 0 : item.NeedUpgradePartsCount());
    tile.SetLocked(IsLocked(item) ? LootBoxLibrary::LeagueTitle(item.league()) : "");
    tile.Owner().Find("Level")->SetActive(isOwned && item.GetMaxLevel() > 0);
    if (isDecal && !isOwned)
    {
        Text& price = *tile.Owner().Find("Foot/Count")->Get<Text>();
        price.icon = "coin";
        price.SetText(MoneyFormater::IntToMoneyString(static_cast<const ShopDecal&>(item).buyCostCoins()));
    }
    tile.inUseMark->SetActive(isOwned && item.isUsed());
    tile.newMark->SetActive(isOwned && item.IsAlert());
}

std::string DescriptionOf(const ShopItemObj& item)
{
    const std::string key = item.description.empty() ? item.itemName + "_text" : item.description;
    return Texts::Has(key, "gears") ? Texts::Get(key, "gears") : std::string();
}

const char* RarityKey(Rarity rarity)
{
    return rarity == Rarity::mythic ? "ID_card_epic" : rarity == Rarity::rare ? "ID_card_rare" : "ID_card_common";
}

std::string Decimal(float value, int digits)
{
    std::string number = WithDecimals(value, digits);
    std::ranges::replace(number, '.', ',');
    return number;
}

std::string WithSeconds(const std::string& number)
{
    return number + " " + Texts::Get("ID_weapons_upgrade_sec");
}

// --------------------------------------------------------------------------------------------------------------- stats
struct Measure
{
    const char *icon, *key, *sheet;
    float value;
    int digits = 0;
    bool isTime = false, lessIsBetter = false;
};

static std::vector<Measure> MeasuresOf(const ShopItemObj& item, int level)
{
    if (item.type == ShopItemTypes::car)
    {
        const ShopCar& car = static_cast<const ShopCar&>(item);
        return {{"speed", "ID_car_info_Speed", "", car.GetCarParamValue(CarParam::Speed, level) * 4},
                {"accel", "ID_car_info_Acceleration", "", car.GetCarParamValue(CarParam::Acceleration, level) * 10},
                {"steer", "ID_car_info_Handling", "", car.GetCarParamValue(CarParam::Handling, level) * 100}};
    }
    if (IsGear(item.type))
    {
        const ShopGear& gear = static_cast<const ShopGear&>(item);
        return {{"armour", "ID_car_info_Durability", "", std::trunc(gear.GetArmor(level))},
                {"ram", "ID_sh2_info_damage", "", std::trunc(gear.GetDamage(level))}};
    }
    if (item.type == ShopItemTypes::wheels)
        return {{"armour", "ID_car_info_Durability", "", std::trunc(static_cast<const ShopWheel&>(item).Armor(level))},
                {"ram", "ID_sh2_info_damage", "", 0}}; // wheels don't cause ramming damage
    if (!IsPowerUp(item.type))
        return {};
    using Kind = ShopPowerUp::ThirdPowerUpParameter;
    const ShopPowerUp& weapon = static_cast<const ShopPowerUp&>(item);
    const Kind kind = weapon.thirdParameterType;
    const float ability = weapon.GetAbility(level);
    std::vector<Measure> all = {{"reload", "ID_ui_charges", "ui", float(weapon.GetCount(level))},
                                {"clock", "ID_ui_reload", "ui", weapon.GetCooldown(level), 1, /*isTime*/ true,
                                 /*lessIsBetter*/ true}};
    if (kind == Kind::damage) // total of all shots of one charge
        all.insert(all.begin(), {"blast", "ID_sh2_info_damage", "",
                                 ability * float(PowerUpsManager::GetPowerUp(weapon, level)->Shots())});
    else if (kind == Kind::lifetime)
        all.insert(all.begin(), {"clock", "ID_sh2_info_time", "", ability, 1, /*isTime*/ true});
    else if (ability > 0)
        all.insert(all.begin(), {"nitro", "ID_sh2_info_power", "", ability, 1});
    return all;
}

// Rounds as displayed, so that a change matches the numbers beside it.
static float Shown(const Measure& measure)
{
    const float scale = std::pow(10.f, float(measure.digits));
    return std::nearbyint(measure.value * scale) / scale;
}

static const Measure* Find(const std::vector<Measure>& measures, std::string_view key)
{
    const auto found = std::ranges::find(measures, key, &Measure::key);
    return found == measures.end() ? nullptr : &*found;
}

// Returns the value relative to the best one that any item of this type can reach. The best one fills the bar.
static float ShareOf(const ShopItemObj& item, const Measure& measure)
{
    if (measure.value <= 0)
        return 0;
    float share = 1;
    for (const ShopItemObj* one : Library::instance().GetShopItemsByType(item.type))
        for (const int level : {0, one->GetMaxLevel()})
        {
            const std::vector<Measure> all = MeasuresOf(*one, level);
            const Measure* other = one->enabled ? Find(all, measure.key) : nullptr;
            if (other && other->value > 0)
                share =
                    std::min(share, measure.lessIsBetter ? other->value / measure.value : measure.value / other->value);
        }
    return share;
}

std::vector<Value> ValuesAt(const ShopItemObj& item, int level, const ShopItemObj& other, int otherLevel)
{
    const std::vector<Measure> now = MeasuresOf(item, level), then = MeasuresOf(other, otherLevel);
    // The same item: show what the next level adds. Otherwise: the advantage over the other item.
    const bool isNext = &item == &other;
    std::vector<Value> values;
    for (const Measure& m : now)
    {
        const auto number = [&](float value) { return Decimal(value, m.digits); };
        Value value{m.icon, Texts::Get(m.key, m.sheet), m.isTime ? WithSeconds(number(m.value)) : number(m.value), {}};
        value.share = ShareOf(item, m);
        if (const Measure* compared = Find(then, m.key))
        {
            const float change = isNext ? Shown(*compared) - Shown(m) : Shown(m) - Shown(*compared);
            const std::string text = number(std::abs(change));
            if (text != number(0))
            {
                value.change = (change > 0 ? "+" : "−") + text;
                value.isBetter = (change > 0) != m.lessIsBetter;
                value.gain = isNext ? std::max(0.f, ShareOf(item, *compared) - value.share) : 0;
            }
        }
        values.push_back(std::move(value));
    }
    return values;
}

std::vector<Value> ValuesOf(const ShopItemObj& item)
{
    const ShopItemObj* worn = InUse(item.type);
    return worn && worn != &item ? ValuesAt(item, item.GetLevel(), *worn, worn->GetLevel()) : ValuesOfNext(item);
}

std::vector<Value> ValuesOfNext(const ShopItemObj& item)
{
    const int level = item.GetLevel();
    return ValuesAt(item, level, item, item.IsCanUpgrade() ? level + 1 : level);
}
}
