#pragma once
// The car that the player has tried out in a round, with all that was on it: on offer as one bundle, for a while.
#include "engine/storage/DateTime.h"
#include "profile/CarCustomization.h"
#include <array>
#include <optional>
#include <string>
#include <string_view>

class ShopItemObj;

struct TestDriveOffer
{
    // --- preferences
    static constexpr const char* Record = "Driver"; // the bundle: 17 numbers
    static constexpr const char* IsNew = "OpenSpecialShop";
    static constexpr const char* IsRunning = "StartTestDriveTimer";
    static constexpr const char* Until = "TestCarTime";  // file time
    static constexpr const char* LostRaces = "LoseRace"; // since the last car to try out
    static constexpr TimeSpan Lasts = 12 * OneHour;

    int car = 0;
    CarCustomization loadout;
    enum Part // in the order in which they are shown
    {
        Front,
        Sides,
        Back,
        Wheels,
        Decal,
        Car,
        Count
    };
    std::array<int, Count> prices{}; // crystals; 0: not part of it
    std::array<ShopItemObj*, Count> Items() const;
    int FullPrice() const;
    int Price() const; // 60 % of that
    void Grant() const;

    static void Begin(int car, const CarCustomization& loadout);
    static std::optional<TestDriveOffer> Read(); // none as well when the catalogue doesn't know a part of it
    static void End();
};
