#pragma once
// After a test drive, the older garage offers the car and everything mounted on it as one bundle for a limited time.
#include "engine/storage/DateTime.h"
#include "profile/CarCustomization.h"
#include <array>
#include <optional>
#include <string>
#include <string_view>

class ShopItemObj;

struct TestDriveOffer
{
    // --- preference keys
    static constexpr const char* Record = "Driver"; // the bundle, as 17 numbers
    static constexpr const char* IsNew = "OpenSpecialShop";
    static constexpr const char* IsRunning = "StartTestDriveTimer";
    static constexpr const char* Until = "TestCarTime";  // file time
    static constexpr const char* LostRaces = "LoseRace"; // races below third place since the last test drive offer
    static constexpr TimeSpan Lasts = 12 * OneHour;

    int car = 0;
    CarCustomization loadout;
    enum Part // in display order
    {
        Front,
        Sides,
        Back,
        Wheels,
        Decal,
        Car,
        Count
    };
    std::array<int, Count> prices{}; // crystals; 0 for parts that the player already owned
    std::array<ShopItemObj*, Count> Items() const;
    int FullPrice() const;
    int Price() const; // 60% of FullPrice()
    void Grant() const;

    static void Begin(int car, const CarCustomization& loadout);
    static std::optional<TestDriveOffer> Read(); // empty if there is none, or an item is unknown
    static void End();
};
