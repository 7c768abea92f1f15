#pragma once
#include <string>

class CarCustomization;
class ShopCar;

// The name of a picture of that car as it is dressed; with a power-up's index its weapon is on the roof.
std::string CarPicture(const ShopCar& car, const CarCustomization& loadout, int weapon = -1);
