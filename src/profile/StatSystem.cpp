#include "profile/StatSystem.h"

#include "app/TextTools.h"
#include "engine/storage/Preferences.h"

static constexpr int FloatsBetweenSaves = 100;

StatSystem& StatSystem::Instance()
{
    return FirstUse(__instance, "Statistic");
}

void StatSystem::AddValue(int value, std::string_view key)
{
    Instance().intVals[key] += value;
    Instance().Save();
}

void StatSystem::AddValue(float value, std::string_view key)
{
    StatSystem& all = Instance();
    all.floatVals[key] += double(value);
    if (++all.floatsavestep > FloatsBetweenSaves)
    {
        all.Save();
        all.floatsavestep = 0;
    }
}

int StatSystem::GetInt(std::string_view key)
{
    return Instance().intVals.Get(key);
}

float StatSystem::GetFloat(std::string_view key)
{
    return float(Instance().floatVals.Get(key));
}

float StatSystem::GetAverageCollisionSpeed()
{
    const int count = GetInt(StatisticKeys::CollisionCount);
    return count == 0 ? 0 : GetFloat(StatisticKeys::CollisionSpeed) / float(count);
}

std::string StatSystem::GetStatisticString()
{
    std::string text = "Statistic: \n";
    for (const auto& [key, value] : Instance().intVals)
        text += Join(key, " : ", value, "\n");
    for (const auto& [key, value] : Instance().floatVals)
        text += Join(key, " : ", value, "\n");
    return text;
}

void StatSystem::OnCreated()
{
    Owner().MakePersistent();
    Load();
}

void StatSystem::Save()
{
    keys.clear();
    for (const auto& [key, value] : intVals)
    {
        Preferences::SetInt(key, value);
        (keys += key) += Separator;
    }
    Preferences::SetText(KeysListInt, keys);
    keys.clear();
    for (const auto& [key, value] : floatVals)
    {
        Preferences::SetFloat(key, float(value));
        (keys += key) += Separator;
    }
    Preferences::SetText(KeysListFloat, keys);
}

void StatSystem::Load()
{
    intVals = {};
    floatVals = {};
    const std::string ints = Preferences::GetText(KeysListInt), floats = Preferences::GetText(KeysListFloat);
    for (const std::string_view key : Split(floats, Separator))
        if (!key.empty())
            floatVals[key] = double(Preferences::GetFloat(key));
    for (const std::string_view key : Split(ints, Separator))
        if (!key.empty())
            intVals[key] = Preferences::GetInt(key);
}

DESCRIBE(StatSystem, Component);
