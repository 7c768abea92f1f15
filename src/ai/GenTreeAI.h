#pragma once
#include "engine/maths/Dice.h"
#include <string>
#include <vector>

// Distributes points over a bot's car, gears, power-ups and their upgrades. Each node passes its points on to its
// children, by weight.
struct GenTreeNode
{
    std::string name;
    float weight = 1; // 0: gets no points
    std::vector<GenTreeNode*> children;
    int points = 0;

    GenTreeNode& SetWeight(float newWeight) { return weight = newWeight, *this; }
    GenTreeNode& SetName(std::string_view newName) { return name = newName, *this; }
    GenTreeNode* GetRandomClind(); // null without children
    void AllocatePoint();
    void DebugLog(int deep) const;
};

struct GenTreeAI : GenTreeNode
{
    GenTreeAI();
    GenTreeAI(const GenTreeAI&) = delete;
    static float randomValue() { return Dice::Float(1, 1.2f); }

    GenTreeNode carModel{"car", 0};
    GenTreeNode carUpgradeSpeed{"speed", 3 * randomValue()}, carUpgradeAcceleration{"acceleration", 3 * randomValue()},
        carUpgradeDurability{"durability", 2 * randomValue()}, carUpgradeHandling{"handling", randomValue()};
    GenTreeNode carGearsFront{"gear F", 5 * randomValue()}, carGearsSide{"gear S", 4 * randomValue()},
        carGearsBack{"gear B", 4 * randomValue()};
    GenTreeNode carPowerUpTypeFire{"", randomValue()}, carPowerUpTypeDrop{"", randomValue()},
        carPowerUpTypeBuff{"", randomValue()};
    GenTreeNode carPowerUpUpgradeFire{"", randomValue()}, carPowerUpUpgradeDrop{"", randomValue()},
        carPowerUpUpgradeBuff{"", randomValue()};

private:
    GenTreeNode carUpgrades{
        "", randomValue(), {&carUpgradeAcceleration, &carUpgradeSpeed, &carUpgradeHandling, &carUpgradeDurability}};
    GenTreeNode car{"", randomValue(), {&carModel, &carUpgrades}};
    GenTreeNode gears{"", 0, {&carGearsFront, &carGearsSide, &carGearsBack}};
    GenTreeNode powerUpTypes{"", randomValue(), {&carPowerUpTypeFire, &carPowerUpTypeDrop, &carPowerUpTypeBuff}};
    GenTreeNode powerUpUpgrades{"", 0, {&carPowerUpUpgradeFire, &carPowerUpUpgradeDrop, &carPowerUpUpgradeBuff}};
    GenTreeNode powerUps{"", 0, {&powerUpTypes, &powerUpUpgrades}};
};
