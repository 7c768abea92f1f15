#pragma once
// Windows and services that loading screen and garage call. Only GarageNeighbours.cpp includes their rooms. As long as
// one of them does not stand, what is said there holds.
#include <functional>
#include <string_view>

namespace GarageNeighbours
{
void Message(std::string_view titleKey, std::string_view textKey);
void Confirm(std::string_view titleKey, std::string_view textKey, std::function<void()> yes);
void RefillGas(std::function<void()> then); // the tank is too empty for a round
void ShowInterstitial(std::function<void()> then);
void PreloadBoxes();           // and the junk yard, so that they open at once
void ShowClosedMap(int stars); // so many open it
void CheckWindows();           // that are due
}
