#pragma once
#include "profile/CarCustomization.h"
#include <cstdint>
#include <string>

// A driver's car, weapons and loadout, as peers exchange it.
class DriverData
{
public:
    static constexpr char separator = '~';
    static constexpr std::size_t DataSize = 25;
    using Bytes = std::array<std::uint8_t, DataSize>;

    std::string name; // in none of the forms below
    int carModel = 0;
    CarCustomization customization;
    int fireWeapIndex = 0, fireWeapLvl = 0;
    int dropWeapIndex = 0, dropWeapLvl = 0;
    int buffWeapIndex = 0, buffWeapLvl = 0;

    Bytes ToByteArray() const;
    static DriverData Parse(std::span<const std::uint8_t> bytes); // as they stand: call Validate before using indexes
    std::string ToString() const;                                 // 18 numbers
    static DriverData Parse(std::string_view text);

    // Peers send what they like: unknown items become the first of their kind, levels stay within the table.
    void Validate();
};
