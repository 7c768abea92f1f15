#pragma once
// The catalogue: every item of the game by kind and index, and the templates and materials that rounds share.
// Its definitions are read once, from data/tables/catalogue.json, and stay for the whole run.
#include "profile/Booster.h"
#include "profile/LootBoxSettings.h"
#include "profile/ShopItemObj.h"
#include <memory>
#include <set>

class Constants;
class GlobalCalculator;

struct TrailPreset // what a car's wheels leave on a surface; templates and sounds by name
{
    std::string tag; // of the surface
    std::string dustParticlesPrefab, trailsPrefab, startEffectParticles;
    std::vector<std::string> driftSound;
};

class Library
{
public:
    static Library& instance();
    // Rounds begin without what the garage had loaded; the definitions stay.
    void UnloadLibrary();
    static void Destroy();
    void ClearResources();
    template <class Item>
    static void PreCache(const std::vector<Item>& items) // their models are there before one is first seen
    {
        for (const Item& item : items)
            item.cachedItem();
    }

    std::vector<ShopCar> shop_Cars;
    std::vector<ShopColor> shop_Colors;
    std::vector<ShopWheel> shop_Whells;
    std::vector<ShopPowerUp> shop_PowerUpFire, shop_PowerUpDrop, shop_PowerUpBuff;
    std::vector<Booster> boosters;
    LootBoxSettings lootBoxSettings;

    // --- templates by name
    std::string mainCameraPrefab, titlePrefab, teleportEffectPrefab, ObjectCachePrefab, slowPuddle;
    std::string MinimapTokenMePrefab, MinimapTokenOtherPrefab;
    std::string rocketCarObject, teslaCarObject, gatlingCarObject;       // weapons on cars
    std::string rocketCarObjectLP, teslaCarObjectLP, gatlingCarObjectLP; // at low quality
    std::vector<TrailPreset> trailPresets;
    // --- materials and pictures by name
    std::string networkProbkemMaterial, shopLDMat, shopHDMat, gameLDMat, gameHDMat;
    std::string versionControl;                         // of this build
    Curve screenScaleCurve = Curve::Linear(0, 1, 1, 1); // over height / width of the screen

    const Constants& constants() const;
    GlobalCalculator& calculator();
    const std::string& carMaterial() const;
    float IsTabletop() const; // by how much menus grow on this screen

    // --- look-ups
    const std::vector<ShopItemObj*>& GetShopItemsByType(ShopItemTypes type) const; // empty for kinds without a list
    const std::vector<ShopItemObj*>* ListByType(ShopItemTypes type) const;         // none for kinds without a list
    const std::vector<ShopItemObj*>* ItemsOfCategory(ShopItemTypes type) const;    // none for gears, too
    ShopItemObj* GetShopItemOfTypeByIndex(ShopItemTypes type, int index) const;    // none outside the list
    ShopGear& GetFrontGear(int index) { return shop_FrontGears.at(std::size_t(index)); }
    ShopGear& GetSideGear(int index) { return shop_SideGears.at(std::size_t(index)); }
    ShopGear& GetBackGear(int index) { return shop_BackGears.at(std::size_t(index)); }
    int FrontGearCount() const { return int(shop_FrontGears.size()); }
    int SideGearCount() const { return int(shop_SideGears.size()); }
    int BackGearCount() const { return int(shop_BackGears.size()); }
    std::vector<ShopGear*> GetFrontGears();
    std::vector<ShopGear*> GetSideGears();
    std::vector<ShopGear*> GetBackGears();
    int GetCountInCategory(ShopItemTypes type) const;                               // enabled ones
    std::vector<ShopItemObj*> GetShopItemsByTypeFiltered(ShopItemTypes type) const; // enabled ones in shop order
    static std::vector<ShopItemObj*> SortByShop(std::vector<ShopItemObj*> items);   // equal ones keep their order
    static int GetFirstDecalForCar(int /*carIndex*/) { return 0; }

    // --- steps to the next enabled item, round past the ends; the same index when there is no other
    int GetNextValid(ShopItemTypes type, int current) const;
    int GetPrevValid(ShopItemTypes type, int current) const;
    int GetNextItemInCategory(int current, ShopItemTypes type, bool directionNext) const;

    std::string CarParamsExport(CarParam param) const; // a table for balancing, by tabs

    // --- for a tool that edits the catalogue: whoever points at an item then points at another one
    void MoveItem(ShopItemTypes type, int index, int delta); // swaps it with the item `delta` places on; not for gears
    void RemoveShopItem(int index, ShopItemTypes type);      // not for gears
    static std::vector<ShopGear> RemoveGear(std::vector<ShopGear> gears, int index);
    static std::vector<ShopGear> AddGear(std::vector<ShopGear> gears, ShopGear gear);
    // Each gets the one that is named after its kind and place, or none.
    static void SetShopItemWeaponColoredSprite(std::vector<ShopPowerUp>& items, const std::set<std::string>& sprites);

    void ValidateIndexesAll();
    void CheckItems() const; // logs what their rows in the table lack

    std::vector<ShopGear> shop_FrontGears, shop_SideGears, shop_BackGears;

private:
    Library() = default;
    void Load();
    void Edit(ShopItemTypes type, const auto& change); // its list; nothing for kinds that have none to edit
    int Step(const std::vector<ShopItemObj*>* items, int current, int by) const;

    std::vector<ShopItemObj*> lists[int(ShopItemTypes::special) + 1];
    std::unique_ptr<GlobalCalculator> __calculator;
};
