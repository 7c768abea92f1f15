#pragma once
#include "engine/storage/DateTime.h"
#include <string>
#include <vector>

// How often a rewarded video was watched today. The daily limits are in GameConfig, under the same keys.
struct AdSetting
{
    std::string id_key;
    int count = 0;
    int maxValue = 0;
    int maxValueGetter() const;
};

class AdManager
{
public:
    static constexpr const char *kShopCry = "CryShopAD", *kShopCoins = "CoinsShopAD", *kCar = "CarAD",
                                *kDoubleReward = "DoubleRateAD", *kShopCoinsBig = "kShopCoinsBig",
                                *kRepaint = "RepaintAD";

    bool IsCanShowAdToday(std::string_view key); // false for unknown keys
    void AddShowAd(std::string_view key);
    int GetShowedTodayCount(std::string_view key); // call IsCanShowAdToday first: it resets the counts on a new day
    int TodayShowed();
    std::vector<AdSetting>& adSetting();

private:
    void CheckDay();
    AdSetting* Find(std::string_view key);
    DateTime lastDay;
    std::vector<AdSetting> _adSetting;
    int todayShowed = 0;
};
