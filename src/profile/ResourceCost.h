#pragma once
#include <array>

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

// The constraint for one resource when a price table is generated.
class PhantomResourceValue
{
public:
    enum class LockKey
    {
        ZeroVal = -1, // the price never contains this resource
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

    // Invalid resource indexes read as 0 and are ignored when writing.
    int operator[](int resource) const { return Has(resource) ? amounts[std::size_t(resource)] : 0; }
    void Set(int resource, int amount);
    void AddResource(int resource, int count); // ignores counts of 0 or less
    const PhantomResourceValue* PhantomValue(int resource) const;
    void SetPhantomValue(const PhantomResourceValue& value, int resource);
    const Amounts& ToArray() const { return amounts; }

    void AddMaterial(const ResourceCost& other);
    void Substract(const ResourceCost& other);
    void SubstractWithMod(const ResourceCost& other); // never below 0

    // True if no amount is larger than in `other`. Both a <= b and b <= a can be false.
    bool operator<=(const ResourceCost& other) const;
    bool operator>=(const ResourceCost& other) const { return other <= *this; }
    bool operator==(const ResourceCost& other) const { return amounts == other.amounts; }

private:
    static bool Has(int resource) { return resource >= 0 && resource < Resource::Count; }
    Amounts amounts{};
    std::array<PhantomResourceValue, Resource::Count> phantoms;
};

// A price: gold or crystals, plus resources.
class FullCost
{
public:
    int cost = 0;
    bool isCrystalCost = false; // otherwise gold
    ResourceCost materials;

    FullCost() = default;
    FullCost(int cost, bool isCrystalCost) : cost(cost), isCrystalCost(isCrystalCost) {}
    bool isMoneyOnly() const;

    // Only valid for prices in the same currency.
    bool operator<=(const FullCost& other) const { return cost <= other.cost && materials <= other.materials; }
    bool operator>=(const FullCost& other) const { return other <= *this; }
    FullCost SubstractWithMod(const FullCost& other) const; // the amount that is still missing

    int ConvertToCry() const; // total price in crystals
    int ConvertToCryCarAndWeapons() const;

private:
    float MaterialsInCry() const;
};
