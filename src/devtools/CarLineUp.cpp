#include "devtools/CarLineUp.h"

#include "engine/core/Templates.h"
#include "profile/Library.h"
#include "vehicle/CarMaterialManager.h"

void CarLineUp::OnStarted()
{
    const Library& library = Library::instance();
    const int count = int(library.shop_Cars.size());
    constexpr int frontRow = 5;
    constexpr float step = 3.8f, rows = 6.4f; // metres between cars, and between rows
    for (int i = 0; i < count; ++i)
    {
        const bool front = i < frontRow;
        const int inRow = front ? frontRow : count - frontRow, place = front ? i : i - frontRow;
        const Vector3 at{(float(place) - float(inRow - 1) / 2) * step, 0, front ? 0 : rows};
        const ShopCar& model = library.shop_Cars[std::size_t(i)];
        Object& car = Copy(Template(model.ModelName()), Owner().ToWorld(at), Turn(157, Up));
        car.Get<CarMaterialManager>()->ApplyColor(library.shop_Colors.at(std::size_t(model.defaultColor)));
    }
}

DESCRIBE(CarLineUp, Component);
