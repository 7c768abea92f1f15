#include "devtools/CarLineUp.h"

#include "engine/core/Templates.h"
#include "profile/Library.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarMaterialManager.h"

void CarLineUp::OnStarted()
{
    const Library& library = Library::instance();
    const int count = int(library.shop_Cars.size());
    for (int i = 0; i < count; ++i)
    {
        const bool front = i < frontRow;
        const int inRow = front ? frontRow : count - frontRow, place = front ? i : i - frontRow;
        const Vector3 at{(float(place) - float(inRow - 1) / 2) * step, 0, front ? 0 : rows};
        const ShopCar& model = library.shop_Cars[std::size_t(i)];
        Object& car = Copy(Template(model.ModelName()), Owner().ToWorld(at), Turn(157, Up));
        CarCustomization loadout;
        loadout.usedColor = model.defaultColor;
        loadout.usedFrontGear = loadout.usedSideGear = loadout.usedBackGear = i % 6;
        loadout.usedDecal = i % 3;
        if (gears)
            car.Get<CarCustomizer>()->SetCustomization(&model, loadout, i % 3, /*onlyWheel=*/false);
        else
            car.Get<CarMaterialManager>()->ApplyColor(library.shop_Colors.at(std::size_t(model.defaultColor)));
    }
}

DESCRIBE(CarLineUp, Component, frontRow, step, rows, gears);
