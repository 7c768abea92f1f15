#include "profile/Library.h"

#include "app/Constants.h"
#include "app/Screens.h"
#include "engine/app/Screen.h"
#include "engine/core/Templates.h"
#include "engine/drawing/BuiltModel.h"
#include "engine/interface/Glyphs.h"
#include "engine/interface/Sprite.h"
#include "engine/storage/Texts.h"
#include "profile/GlobalCalculator.h"
#include "profile/LootBoxLibrary.h"
#include <cstdio>

static Library* inst = nullptr; // null until the first use, and after UnloadLibrary

Library& Library::instance()
{
    static Library* const loaded = new Library; // never deleted: pointers to its items must stay valid
    if (!inst)
    {
        // Set before loading is finished: LootBoxLibrary, which is created during loading, calls instance() again.
        inst = loaded;
        if (loaded->shop_Cars.empty())
            loaded->Load();
        loaded->lootBoxSettings.Init();
    }
    return *inst;
}

// Reports mistakes in an item, such as a missing name, model or icon, or an overpowered weapon.
static void Check(const ShopItemObj& item)
{
    const auto complain = [&](const auto&... words) { LogError(item.written, ": ", item.itemName, words...); };
    if (!Texts::Has(item.itemName, "gears"))
        complain(" has no name; add one to texts/gears.json");
    if (item.enabled && item.type != ShopItemTypes::color && !BuiltModel::Find(item.ModelName()))
        complain(" has no shape; ",
                 item.type == ShopItemTypes::decal ? "draw it in decals.svg" : "add its model to models", ", named \"",
                 item.ModelName(), "\"");
    if (const std::string problem = Within<0, 10>(item.league()); !problem.empty())
        complain(": m_league: ", problem);
    const auto* weapon = dynamic_cast<const ShopPowerUp*>(&item);
    if (!weapon)
        return;
    if (item.enabled && !Glyphs::Instance().FindIcon(item.shopIcon()) && !Sprites::Exists(item.shopIcon()))
        complain(" has no icon; draw it in icons.svg, named \"", item.shopIcon(), "\"");
    if (weapon->thirdParameterType == ShopPowerUp::ThirdPowerUpParameter::damage)
        if (const std::string problem = Within<0, 1>(weapon->ability.x); !problem.empty())
            complain(": ability: ", problem, ", a share of a car's hit points");
    for (const int level : {0, LootBoxLibrary::HighestLevel})
        if (const std::string problem = Within<0.1, 100>(weapon->GetCooldown(level)); !problem.empty())
            return complain(": cooldown at level ", level, ": ", problem, " seconds");
}

void Library::Load()
{
    ReadTable("tables/catalogue.json", *this);
    for (ShopCar& car : shop_Cars)
        if (car.defaultColor < 0 || car.defaultColor >= int(shop_Colors.size()))
        {
            LogError(car.written, ": ", car.itemName, ": there is no defaultColor ", car.defaultColor, "; write 0 to ",
                     shop_Colors.size() - 1);
            car.defaultColor = 0;
        }
    ValidateIndexesAll();
    CheckItems();
    lootBoxSettings.Load(*this); // needs the lists filled by ValidateIndexesAll
}

void Library::CheckItems() const
{
    std::set<std::string_view> names;
    for (const std::vector<ShopItemObj*>& items : lists)
        for (const ShopItemObj* item : items)
        {
            Check(*item);
            if (!names.insert(item->itemName).second)
                LogError(item->written, ": ", item->itemName, " is listed twice");
        }
    for (const ShopCar& car : shop_Cars)
    {
        if (car.decals.empty()) // a car without decals can't be set up for driving
            LogError(car.written, ": ", car.itemName, " has no decals; add one");
        for (const ShopDecal& decal : car.decals)
            Check(decal);
    }
}

void Library::Destroy()
{
    inst = nullptr;
}

void Library::UnloadLibrary()
{
    ClearResources();
    Destroy();
}

void Library::ClearResources()
{
    // Nothing to free: models and textures belong to the engine.
    LogInfo("Library ClearResources");
}

template <class Item>
static std::vector<ShopItemObj*> Number(std::vector<Item>& items, ShopItemTypes type)
{
    std::vector<ShopItemObj*> list;
    for (Item& item : items)
    {
        item.index = int(list.size());
        item.type = type;
        list.push_back(&item);
    }
    return list;
}

// Derives the icon name from the item name: ID_drop_splash_mine gives splash-mine.
static std::string IconOf(const ShopPowerUp& item)
{
    const std::string name = item.ModelName();
    std::string icon = name.substr(name.find('_') + 1);
    std::replace(icon.begin(), icon.end(), '_', '-');
    return icon;
}

void Library::ValidateIndexesAll()
{
    const auto list = [this](ShopItemTypes type) -> auto& { return lists[int(type)]; };
    list(ShopItemTypes::frontGear) = Number(shop_FrontGears, ShopItemTypes::frontGear);
    list(ShopItemTypes::sideGear) = Number(shop_SideGears, ShopItemTypes::sideGear);
    list(ShopItemTypes::backGear) = Number(shop_BackGears, ShopItemTypes::backGear);
    list(ShopItemTypes::car) = Number(shop_Cars, ShopItemTypes::car);
    list(ShopItemTypes::color) = Number(shop_Colors, ShopItemTypes::color);
    list(ShopItemTypes::wheels) = Number(shop_Whells, ShopItemTypes::wheels);
    list(ShopItemTypes::powerUpFire) = Number(shop_PowerUpFire, ShopItemTypes::powerUpFire);
    list(ShopItemTypes::powerUpDrop) = Number(shop_PowerUpDrop, ShopItemTypes::powerUpDrop);
    list(ShopItemTypes::powerUpBuff) = Number(shop_PowerUpBuff, ShopItemTypes::powerUpBuff);
    for (ShopCar& car : shop_Cars)
    {
        Number(car.decals, ShopItemTypes::decal);
        for (ShopDecal& decal : car.decals)
            decal.parentCar = &car;
    }
    for (ShopPowerUp& item : shop_PowerUpDrop)
        item.typePU = PowerUpType::Drop;
    for (ShopPowerUp& item : shop_PowerUpBuff)
        item.typePU = PowerUpType::Buff;
    for (std::vector<ShopPowerUp>* items : {&shop_PowerUpFire, &shop_PowerUpDrop, &shop_PowerUpBuff})
        for (ShopPowerUp& item : *items)
            if (item.shopIconRes.empty())
                item.shopIconRes = IconOf(item);
}

const Constants& Library::constants() const
{
    return Constants::instance();
}

GlobalCalculator& Library::calculator()
{
    if (!__calculator)
        __calculator = std::make_unique<GlobalCalculator>();
    return *__calculator;
}

const std::string& Library::carMaterial() const
{
    const bool low = Constants::instance().isLowWuality;
    return Screens::IsGarageShown() ? (low ? shopLDMat : shopHDMat) : (low ? gameLDMat : gameHDMat);
}

float Library::IsTabletop() const
{
    return screenScaleCurve.At(float(Screen::height) / float(Screen::width));
}

// ------------------------------------------------------------------------------------------------------------ look-ups

const std::vector<ShopItemObj*>& Library::GetShopItemsByType(ShopItemTypes type) const
{
    static const std::vector<ShopItemObj*> none;
    const std::vector<ShopItemObj*>* list = ListByType(type);
    return list ? *list : none;
}

const std::vector<ShopItemObj*>* Library::ListByType(ShopItemTypes type) const
{
    const bool has = type > ShopItemTypes::error && type < ShopItemTypes::special && type != ShopItemTypes::decal;
    return has ? &lists[int(type)] : nullptr;
}

const std::vector<ShopItemObj*>* Library::ItemsOfCategory(ShopItemTypes type) const
{
    return IsGear(type) ? nullptr : ListByType(type);
}

ShopItemObj* Library::GetShopItemOfTypeByIndex(ShopItemTypes type, int index) const
{
    const std::vector<ShopItemObj*>& list = GetShopItemsByType(type);
    return index >= 0 && index < int(list.size()) ? list[std::size_t(index)] : nullptr;
}

template <class Item>
static std::vector<Item*> PointersTo(std::vector<Item>& items)
{
    std::vector<Item*> pointers;
    for (Item& item : items)
        pointers.push_back(&item);
    return pointers;
}
std::vector<ShopGear*> Library::GetFrontGears()
{
    return PointersTo(shop_FrontGears);
}
std::vector<ShopGear*> Library::GetSideGears()
{
    return PointersTo(shop_SideGears);
}
std::vector<ShopGear*> Library::GetBackGears()
{
    return PointersTo(shop_BackGears);
}

int Library::GetCountInCategory(ShopItemTypes type) const
{
    const std::vector<ShopItemObj*>* items = ItemsOfCategory(type);
    return items ? int(std::count_if(items->begin(), items->end(), [](auto* item) { return item->enabled; })) : 0;
}

std::vector<ShopItemObj*> Library::GetShopItemsByTypeFiltered(ShopItemTypes type) const
{
    std::vector<ShopItemObj*> items = GetShopItemsByType(type);
    std::erase_if(items, [](const ShopItemObj* item) { return !item->enabled; });
    return SortByShop(std::move(items));
}

std::vector<ShopItemObj*> Library::SortByShop(std::vector<ShopItemObj*> items)
{
    std::stable_sort(items.begin(), items.end(),
                     [](auto* a, auto* b) { return a->showInShopIndex < b->showInShopIndex; });
    return items;
}

int Library::Step(const std::vector<ShopItemObj*>* items, int current, int by) const
{
    const int count = items ? int(items->size()) : 0;
    for (int step = 1; step <= count; ++step)
        if (const int next = ((current + by * step) % count + count) % count; (*items)[std::size_t(next)]->enabled)
            return next;
    return current;
}

int Library::GetNextValid(ShopItemTypes type, int current) const
{
    return Step(ListByType(type), current, 1);
}

int Library::GetPrevValid(ShopItemTypes type, int current) const
{
    return Step(ListByType(type), current, -1);
}

int Library::GetNextItemInCategory(int current, ShopItemTypes type, bool directionNext) const
{
    return Step(ItemsOfCategory(type), current, directionNext ? 1 : -1);
}

// ------------------------------------------------------------------------------------------------------------- editing

void Library::Edit(ShopItemTypes type, const auto& change)
{
    switch (type)
    {
    case ShopItemTypes::car:
        return change(shop_Cars);
    case ShopItemTypes::color:
        return change(shop_Colors);
    case ShopItemTypes::wheels:
        return change(shop_Whells);
    case ShopItemTypes::powerUpFire:
        return change(shop_PowerUpFire);
    case ShopItemTypes::powerUpDrop:
        return change(shop_PowerUpDrop);
    case ShopItemTypes::powerUpBuff:
        return change(shop_PowerUpBuff);
    default:
        return;
    }
}

void Library::MoveItem(ShopItemTypes type, int index, int delta)
{
    Edit(type,
         [index, to = index + delta](auto& items)
         {
             if (std::min(index, to) >= 0 && std::max(index, to) < int(items.size()))
                 std::swap(items[std::size_t(index)], items[std::size_t(to)]);
         });
    ValidateIndexesAll();
}

template <class Item>
static void Remove(std::vector<Item>& items, int index)
{
    if (index >= 0 && index < int(items.size()))
        items.erase(items.begin() + index);
}

void Library::RemoveShopItem(int index, ShopItemTypes type)
{
    Edit(type, [index](auto& items) { Remove(items, index); });
    ValidateIndexesAll();
}

std::vector<ShopGear> Library::RemoveGear(std::vector<ShopGear> gears, int index)
{
    Remove(gears, index);
    return gears;
}

std::vector<ShopGear> Library::AddGear(std::vector<ShopGear> gears, ShopGear gear)
{
    gears.push_back(std::move(gear));
    return gears;
}

void Library::SetShopItemWeaponColoredSprite(std::vector<ShopPowerUp>& items, const std::set<std::string>& sprites)
{
    for (ShopPowerUp& item : items)
    {
        const std::string name = Join("UI_weapons_", int(item.type), '_', item.index);
        item.shopItemColoredSprite = sprites.contains(name) ? name : "";
    }
}

std::string Library::CarParamsExport(CarParam param) const
{
    std::string table(Describing::enumNames<CarParam>[std::size_t(param)]);
    for (int level = 1; level <= 10; ++level)
        table += Join("\tlvl ", level);
    table += "\tcomments";
    for (const ShopCar& car : shop_Cars)
    {
        if (!car.enabled)
            continue;
        table += "\n" + car.itemNameTranslated();
        for (int level = 0; level < 10; ++level)
        {
            char value[32];
            std::snprintf(value, sizeof value, "\t%.3f", double(car.GetCarParamValue(param, level)));
            std::replace(value, value + std::strlen(value), '.', ',');
            table += value;
        }
    }
    LogInfo(table);
    return table;
}

DESCRIBE_RECORD(TrailPreset, tag, dustParticlesPrefab, trailsPrefab, startEffectParticles, driftSound);
DESCRIBE_RECORD(Library, shop_Cars, shop_Colors, shop_Whells, shop_PowerUpFire, shop_PowerUpDrop, shop_PowerUpBuff,
                shop_FrontGears, shop_SideGears, shop_BackGears, boosters, mainCameraPrefab, titlePrefab,
                teleportEffectPrefab, ObjectCachePrefab, slowPuddle, MinimapTokenMePrefab, MinimapTokenOtherPrefab,
                rocketCarObject, teslaCarObject, gatlingCarObject, rocketCarObjectLP, teslaCarObjectLP,
                gatlingCarObjectLP, trailPresets, networkProbkemMaterial, shopLDMat, shopHDMat, gameLDMat, gameHDMat,
                versionControl, screenScaleCurve);
