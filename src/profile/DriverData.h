#pragma once
#include "profile/CarCustomization.h"
#include <cstdint>
#include <string>

// A driver's car, weapons and loadout, in the format that clients exchange.
class DriverData
{
public:
    static constexpr char separator = '~';
    static constexpr std::size_t DataSize = 25;
    using Bytes = std::array<std::uint8_t, DataSize>;

    std::string name; // not part of the formats below
    int carModel = 0;
    CarCustomization customization;
    int fireWeapIndex = 0, fireWeapLvl = 0;
    int dropWeapIndex = 0, dropWeapLvl = 0;
    int buffWeapIndex = 0, buffWeapLvl = 0;

    // The player's current car and weapons, or the delivery truck with its own weapons.
    static DriverData OfPlayer(bool truck = false);

    Bytes ToByteArray() const;
    // Doesn't check the values: call Validate() before using them as indexes.
    static DriverData Parse(std::span<const std::uint8_t> bytes);
    std::string ToString() const; // 18 numbers, split by the separator
    static DriverData Parse(std::string_view text);

    // Makes data from remote clients safe to use: unknown items become the first of their type, levels are clamped.
    void Validate();
};
