#include "ui/CarPicture.h"

#include "profile/Library.h"

// Returns the color as "#RRGGBB".
static std::string HexCode(const Color& color)
{
    char text[8];
    const auto part = [](float share) { return unsigned(std::lround(Clamp01(share) * 255)); };
    std::snprintf(text, sizeof text, "#%02X%02X%02X", part(color.r), part(color.g), part(color.b));
    return text;
}

std::string CarPicture(const ShopCar& car, const CarCustomization& loadout, int weapon)
{
    Library& library = Library::instance();
    std::string name = "models/" + car.ModelName();
    const ShopItemObj* const worn[] = {library.GetShopItemOfTypeByIndex(ShopItemTypes::powerUpFire, weapon),
                                       &library.GetFrontGear(loadout.usedFrontGear),
                                       &library.GetSideGear(loadout.usedSideGear),
                                       &library.GetBackGear(loadout.usedBackGear),
                                       library.GetShopItemOfTypeByIndex(ShopItemTypes::wheels, loadout.usedWheel)};
    for (const ShopItemObj* item : worn)
        if (item)
            name += "+" + item->ModelName();
    const ShopItemObj* paint = library.GetShopItemOfTypeByIndex(ShopItemTypes::color, loadout.usedColor);
    return paint ? name + HexCode(static_cast<const ShopColor*>(paint)->color) : name;
}
