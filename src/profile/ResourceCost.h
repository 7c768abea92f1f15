#pragma once
#include <array>

// Amounts of the five crafting resources.
struct Resource
{
    enum
    {
        Steel,
        Cuprum,
        Titan,
        Uranium,
        Gold,
        Count
    };
};

// What a price table wants of one resource.
class PhantomResourceValue
{
public:
    enum class LockKey
    {
        ZeroVal = -1, // always 0
        Unassigned,
        NonZeroVal
    };
    PhantomResourceValue() = default;
    explicit PhantomResourceValue(int playerValue) : _playerValue(playerValue) {}
    int playerValue() const { return _playerValue; }
    LockKey lockKey() const { return _lock; }
    void SetLockKey(LockKey lock) { _lock = lock; }
    PhantomResourceValue Clone() const { return *this; }

private:
    int _playerValue = 0;
    LockKey _lock = LockKey::Unassigned;
};

class ResourceCost
{
public:
    using Amounts = std::array<int, Resource::Count>;
    ResourceCost() = default;
    explicit ResourceCost(const Amounts& amounts) : amounts(amounts) {}

    // Outside of the five resources there is nothing to read or to set.
    int operator[](int resource) const { return Has(resource) ? amounts[std::size_t(resource)] : 0; }
    void Set(int resource, int amount);
    void AddResource(int resource, int count); // only what is above 0
    const PhantomResourceValue* PhantomValue(int resource) const;
    void SetPhantomValue(const PhantomResourceValue& value, int resource);
    const Amounts& ToArray() const { return amounts; }

    void AddMaterial(const ResourceCost& other);
    void Substract(const ResourceCost& other);
    void SubstractWithMod(const ResourceCost& other); // never below 0

    // Each amount for itself: of two costs none need be the larger.
    bool operator<=(const ResourceCost& other) const;
    bool operator>=(const ResourceCost& other) const { return other <= *this; }
    bool operator==(const ResourceCost& other) const { return amounts == other.amounts; }

private:
    static bool Has(int resource) { return resource >= 0 && resource < Resource::Count; }
    Amounts amounts{};
    std::array<PhantomResourceValue, Resource::Count> phantoms;
};

// A price in gold or crystals, and resources.
class FullCost
{
public:
    int cost = 0;
    bool isCrystalCost = false; // else gold
    ResourceCost materials;

    FullCost() = default;
    FullCost(int cost, bool isCrystalCost) : cost(cost), isCrystalCost(isCrystalCost) {}
    bool isMoneyOnly() const;

    // Prices of the same kind of money.
    bool operator<=(const FullCost& other) const { return cost <= other.cost && materials <= other.materials; }
    bool operator>=(const FullCost& other) const { return other <= *this; }
    FullCost SubstractWithMod(const FullCost& other) const; // what is still missing

    int ConvertToCry() const; // all of it, in crystals
    int ConvertToCryCarAndWeapons() const;

private:
    float MaterialsInCry() const;
};
