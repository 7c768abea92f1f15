#pragma once
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"
#include "profile/CarCustomization.h"
#include "profile/ResourceCost.h"
#include <array>
#include <optional>
#include <string_view>

class Image;
class Text;

// The car that the player has just tried out, with all that was on it: kept as 17 numbers until the offer ends.
struct TestDriveOffer
{
    static constexpr const char *Record = "Driver", *IsNew = "OpenSpecialShop", *IsRunning = "StartTestDriveTimer",
                                *Until = "TestCarTime";
    static constexpr TimeSpan Lasts = 12 * OneHour;

    int car = 0;
    CarCustomization loadout;
    std::array<int, 6> prices{}; // crystals: front, side and back gear, wheels, decal, car. 0: not part of it
    int FullPrice() const;
    int Price() const; // 60 % of that

    static std::optional<TestDriveOffer> Read(); // none: there is no offer, or nothing that the catalogue knows
    static std::optional<TestDriveOffer> From(std::string_view record);
    static void End();
};

class SpecialMenu : public Component
{
public:
    void Init(); // shows the offer, if there is one
    void ButSpecialCar();
    void BuyCar();

private:
    void OnFrame() override;
    std::vector<Ref<Image>> items; // in the order of the prices
    Ref<Text> oldAllPrice, nowAllPrice, timer;
    FullCost cost{0, true};
};
