#pragma once
// The catalogue: all items of the game by type and index, and the templates and materials shared by all rounds. Loaded
// once from data/tables/catalogue.json; the definitions stay in memory until the game quits.
#include "profile/Booster.h"
#include "profile/LootBoxSettings.h"
#include "profile/ShopItemObj.h"
#include <memory>
#include <set>

class Constants;
class GlobalCalculator;

// Effects of a car's wheels on one kind of surface. Templates and sounds are given by name.
struct TrailPreset
{
    std::string tag;
    std::string dustParticlesPrefab, trailsPrefab, startEffectParticles;
    std::vector<std::string> driftSound;
};

class Library
{
public:
    static Library& instance();
    // Called when a round starts. Frees no memory: pointers to items stay valid.
    void UnloadLibrary();
    static void Destroy();
    void ClearResources();
    template <class Item>
    static void PreCache(const std::vector<Item>& items) // loads the models before they are first shown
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

    // --- template names
    std::string mainCameraPrefab, titlePrefab, teleportEffectPrefab, ObjectCachePrefab, slowPuddle;
    std::string MinimapTokenMePrefab, MinimapTokenOtherPrefab;
    std::string rocketCarObject, teslaCarObject, gatlingCarObject;       // weapon models on cars in the garage
    std::string rocketCarObjectLP, teslaCarObjectLP, gatlingCarObjectLP; // the same in rounds
    std::vector<TrailPreset> trailPresets;
    // --- material and texture names
    std::string networkProbkemMaterial, shopLDMat, shopHDMat, gameLDMat, gameHDMat;
    std::string versionControl;                         // build version
    Curve screenScaleCurve = Curve::Linear(0, 1, 1, 1); // x: screen height / width; only SetPos2D uses it

    const Constants& constants() const;
    GlobalCalculator& calculator();
    const std::string& carMaterial() const;
    float IsTabletop() const; // value of screenScaleCurve for the current screen

    // --- look-ups
    const std::vector<ShopItemObj*>& GetShopItemsByType(ShopItemTypes type) const; // empty for types without a list
    const std::vector<ShopItemObj*>* ListByType(ShopItemTypes type) const;         // null for types without a list
    const std::vector<ShopItemObj*>* ItemsOfCategory(ShopItemTypes type) const;    // null for gears, too
    ShopItemObj* GetShopItemOfTypeByIndex(ShopItemTypes type, int index) const;    // null if out of range
    ShopCar& GetCar(int index) { return shop_Cars.at(std::size_t(index)); }
    const ShopCar& GetCar(int index) const { return shop_Cars.at(std::size_t(index)); }
    ShopGear& GetFrontGear(int index) { return shop_FrontGears.at(std::size_t(index)); }
    ShopGear& GetSideGear(int index) { return shop_SideGears.at(std::size_t(index)); }
    ShopGear& GetBackGear(int index) { return shop_BackGears.at(std::size_t(index)); }
    int FrontGearCount() const { return int(shop_FrontGears.size()); }
    int SideGearCount() const { return int(shop_SideGears.size()); }
    int BackGearCount() const { return int(shop_BackGears.size()); }
    std::vector<ShopGear*> GetFrontGears();
    std::vector<ShopGear*> GetSideGears();
    std::vector<ShopGear*> GetBackGears();
    int GetCountInCategory(ShopItemTypes type) const;                               // enabled items
    std::vector<ShopItemObj*> GetShopItemsByTypeFiltered(ShopItemTypes type) const; // enabled items in shop order
    static std::vector<ShopItemObj*> SortByShop(std::vector<ShopItemObj*> items);   // stable
    static int GetFirstDecalForCar(int /*carIndex*/) { return 0; }

    // --- index of the next or previous enabled item, wrapping around; unchanged if there is no other
    int GetNextValid(ShopItemTypes type, int current) const;
    int GetPrevValid(ShopItemTypes type, int current) const;
    int GetNextItemInCategory(int current, ShopItemTypes type, bool directionNext) const;

    std::string CarParamsExport(CarParam param) const; // tab-separated table for balancing

    // --- for catalogue editors. These invalidate pointers to items: look the items up again afterwards.
    // Swaps the item with the one at index + delta. Not for gears.
    void MoveItem(ShopItemTypes type, int index, int delta);
    void RemoveShopItem(int index, ShopItemTypes type); // not for gears
    static std::vector<ShopGear> RemoveGear(std::vector<ShopGear> gears, int index);
    static std::vector<ShopGear> AddGear(std::vector<ShopGear> gears, ShopGear gear);
    // Assigns each item the sprite named after its type and index; cleared if `sprites` doesn't contain it.
    static void SetShopItemWeaponColoredSprite(std::vector<ShopPowerUp>& items, const std::set<std::string>& sprites);

    void ValidateIndexesAll();
    void CheckItems() const; // logs errors for incomplete or invalid items

    std::vector<ShopGear> shop_FrontGears, shop_SideGears, shop_BackGears;

private:
    Library() = default;
    void Load();
    void Edit(ShopItemTypes type, const auto& change); // calls `change` with the list of that type, if any
    int Step(const std::vector<ShopItemObj*>* items, int current, int by) const;

    std::vector<ShopItemObj*> lists[int(ShopItemTypes::special) + 1];
    std::unique_ptr<GlobalCalculator> __calculator;
};
