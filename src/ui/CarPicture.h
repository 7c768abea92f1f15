#pragma once
#include <string>

class CarCustomization;
class ShopCar;

// Returns the sprite name of a customized car. weapon: index of the power-up on its roof, or -1
std::string CarPicture(const ShopCar& car, const CarCustomization& loadout, int weapon);
