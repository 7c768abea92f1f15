#include "profile/ResourceCost.h"

#include "profile/GlobalCalculator.h"
#include <algorithm>
#include <cmath>
#include <numeric>

void ResourceCost::Set(int resource, int amount)
{
    if (Has(resource))
        amounts[std::size_t(resource)] = amount;
}

void ResourceCost::AddResource(int resource, int count)
{
    if (Has(resource) && count > 0)
        amounts[std::size_t(resource)] += count;
}

const PhantomResourceValue* ResourceCost::PhantomValue(int resource) const
{
    return Has(resource) ? &phantoms[std::size_t(resource)] : nullptr;
}

void ResourceCost::SetPhantomValue(const PhantomResourceValue& value, int resource)
{
    if (Has(resource))
        phantoms[std::size_t(resource)] = value;
}

void ResourceCost::AddMaterial(const ResourceCost& other)
{
    std::transform(amounts.begin(), amounts.end(), other.amounts.begin(), amounts.begin(), std::plus());
}

void ResourceCost::Substract(const ResourceCost& other)
{
    std::transform(amounts.begin(), amounts.end(), other.amounts.begin(), amounts.begin(), std::minus());
}

void ResourceCost::SubstractWithMod(const ResourceCost& other)
{
    Substract(other);
    for (int& amount : amounts)
        amount = std::max(0, amount);
}

bool ResourceCost::operator<=(const ResourceCost& other) const
{
    return std::equal(amounts.begin(), amounts.end(), other.amounts.begin(), std::less_equal());
}

bool FullCost::isMoneyOnly() const
{
    const auto& amounts = materials.ToArray();
    return std::accumulate(amounts.begin(), amounts.end(), 0) == 0;
}

FullCost FullCost::SubstractWithMod(const FullCost& other) const
{
    FullCost left = *this;
    left.materials.SubstractWithMod(other.materials);
    left.cost = std::max(0, cost - other.cost);
    return left;
}

float FullCost::MaterialsInCry() const
{
    const auto& shares = GlobalCalculator::resourcesProbablity;
    float sum = 0;
    for (int i = 0; i < Resource::Count; ++i)
        sum += GlobalCalculator::oneSteelCostCry * float(materials[i]) * (shares[0] / shares[std::size_t(i)]);
    return sum;
}

int FullCost::ConvertToCry() const
{
    return int(std::ceil((isCrystalCost ? float(cost) * 1.3f : float(cost) / 1000) + MaterialsInCry()));
}

int FullCost::ConvertToCryCarAndWeapons() const
{
    return int(std::ceil(((isCrystalCost ? float(cost) : float(cost) / 1000) + MaterialsInCry()) * 1.3f));
}
