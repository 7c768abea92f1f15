#include "combat/Debuffs.h"
#include "combat/DropObjectScript.h"
#include "Fight.h"
#include "garage/GarageItems.h"
#include "profile/DriverData.h"
#include "profile/Library.h"

struct UpgradeTest : Fight
{
    void SetUp() override
    {
        Fight::SetUp();
        round->timeControl = false; // the round must last until all levels have been tested
        Run(6);                     // the round restarts all cooldowns 5 s after its start
    }

    static void Mount(const ShopItemObj& item)
    {
        PlayerScriptData& data = Player().data;
        if (item.type == ShopItemTypes::car)
            data.currentCar = item.index;
        else if (IsPowerUp(item.type))
            data.ChosenPowerUp(item.type) = item.index;
        else
            data.currentCustomization.SetItemCustomization(item);
    }

    void Bring(const DriverData& brings)
    {
        Driver& driver = *round->players[0];
        driver.currentCar->Owner().Destroy();
        driver.currentCar = {};
        driver.carModel = brings.carModel;
        driver.customization = brings.customization;
        driver.powerups =
            std::make_unique<PowerUpsManager>(brings.fireWeapIndex, brings.dropWeapIndex, brings.buffWeapIndex,
                                              brings.fireWeapLvl, brings.dropWeapLvl, brings.buffWeapLvl, driver);
        driver.UpdatePerkList();
        round->SpawnCar(0, false);
        Run(0.05f);
    }

    // Returns the total effect of one charge on a car ahead, on a car that drives over a dropped object, and on the
    // player's own car: the sum of damage, seconds and speed.
    float EffectOf(PowerUpType type)
    {
        for (PuddleDropScript* earlier : World::FindAll<PuddleDropScript>())
            earlier->OCHide();
        Health(1).SetMaxHP(1000), Health(1).Reborn();
        Place(0, {0, 0.1f, 0});
        Place(1, {0, 0.1f, type == PowerUpType::Fire ? 20.f : 5}); // in range of fired weapons, or of blasts
        round->CarActivateAnility(int(type), 0);
        const float speed = Length(Car(0).cachedRigidBody()->Velocity());
        if (type == PowerUpType::Drop)
        {
            Place(0, {0, 0.1f, 60});
            Run(0.6f); // until it is armed
            Car(1).NetRespawnSync({0, 0.1f, 0}, NoTurn);
            Car(1).cachedRigidBody()->SetVelocity(Vector3(0));
        }
        Run(type == PowerUpType::Fire ? 2 : 0.1f);
        const float lasts =
            RunUntil([&] { return !Health(0).armorBonusTime && !Car(1).Owner().Get<TimedDebuff>(); }, 20);
        return speed + lasts + 1000 - Health(1).currentHP();
    }

    // Returns the values that the item affects in a round. Higher is better.
    std::vector<float> Worth(const ShopItemObj& item, const DriverData& brings)
    {
        Bring(brings);
        if (!IsPowerUp(item.type))
        {
            const Vector3 drives = Car(0).GetCurretCarParams();
            return {Health(0).maxHP(), Health(0).RamDamage(), drives.x, drives.y, drives.z};
        }
        const PowerUpType type = static_cast<const ShopPowerUp&>(item).typePU;
        const PowerUpsManager::PowerUp& slot = *round->players[0]->powerups->powerups[std::size_t(type)];
        return {-slot.cooldown, float(slot.maxCount), EffectOf(type)};
    }
};

// Checks that the improvement shown before an upgrade is also shown after it.
static bool IsGainShown(const ShopItemObj& item, int level)
{
    const std::vector<GarageItems::Value> now = GarageItems::ValuesAt(item, level, item, level + 1),
                                          then = GarageItems::ValuesAt(item, level + 1, item, level + 1);
    for (std::size_t i = 0; i < now.size(); ++i)
        if (!now[i].change.empty() && now[i].now != then[i].now)
            return true;
    return false;
}

// Players must never spend parts and gold on an upgrade without any effect.
TEST_F(UpgradeTest, EveryUpgradeHasTheEffectThatTheGarageShows)
{
    constexpr float felt = 0.02f; // more than the length of a frame
    for (auto type = ShopItemTypes::frontGear; type <= ShopItemTypes::powerUpBuff; type = ShopItemTypes(int(type) + 1))
        for (ShopItemObj* item : Catalogue().GetShopItemsByType(type))
        {
            if (!item->enabled || item->GetMaxLevel() == 0)
                continue;
            item->AddCards(1);
            Mount(*item);
            std::vector<float> before;
            for (int level = 0;; ++level)
            {
                const DriverData brings = DriverData::OfPlayer();
                DriverData online = DriverData::Parse(brings.ToByteArray());
                online.Validate();
                const std::vector<float> now = Worth(*item, brings), there = Worth(*item, online);
                bool isBetter = before.empty();
                for (std::size_t i = 0; i < before.size(); ++i)
                {
                    isBetter = isBetter || now[i] > before[i] + felt;
                    EXPECT_GT(now[i], before[i] - felt)
                        << item->itemName << " gets worse at level " << level << ": " << i;
                }
                EXPECT_TRUE(isBetter) << item->itemName << " is no better in a round at level " << level;
                for (std::size_t i = 0; i < now.size(); ++i)
                    EXPECT_NEAR(now[i], there[i], felt)
                        << item->itemName << " differs online at level " << level << ": " << i;
                before = now;
                if (item->IsMaxLevel())
                    break;

                EXPECT_TRUE(IsGainShown(*item, level))
                    << item->itemName << " shows no improvement at level " << level + 1;
                item->AddCards(item->NeedUpgradePartsCount());
                Player().AddGold(item->NeedUpgradeCost(), false);
                ASSERT_TRUE(item->Upgrade());
            }
        }
}
