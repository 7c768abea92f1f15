#include "app/AdManager.h"

#include "app/GameConfig.h"
#include "engine/storage/Record.h"

int AdSetting::maxValueGetter() const
{
    return GameConfig::instance().GetInt(id_key);
}

std::vector<AdSetting>& AdManager::adSetting()
{
    if (_adSetting.empty())
        for (const char* key : {kShopCry, kShopCoins, kCar, kDoubleReward, kShopCoinsBig, kRepaint})
            _adSetting.push_back({key});
    return _adSetting;
}

AdSetting* AdManager::Find(std::string_view key)
{
    for (AdSetting& setting : adSetting())
        if (setting.id_key == key)
            return &setting;
    return nullptr;
}

void AdManager::CheckDay()
{
    const DateTime today = DateTime::Now().Date();
    if (lastDay == today)
        return;
    for (AdSetting& setting : adSetting())
        setting.count = 0;
    lastDay = today;
}

bool AdManager::IsCanShowAdToday(std::string_view key)
{
    CheckDay();
    const AdSetting* setting = Find(key);
    return setting && setting->count < setting->maxValueGetter();
}

void AdManager::AddShowAd(std::string_view key)
{
    if (AdSetting* setting = Find(key))
        ++setting->count;
}

int AdManager::GetShowedTodayCount(std::string_view key)
{
    const AdSetting* setting = Find(key);
    return setting ? setting->count : 0;
}

int AdManager::TodayShowed()
{
    CheckDay();
    int sum = 0;
    for (const AdSetting& setting : adSetting())
        sum += setting.count;
    return sum;
}

STORED(AdSetting, id_key, count, maxValue);
STORED(AdManager, lastDay, _adSetting, todayShowed);
