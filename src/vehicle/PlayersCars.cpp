// Creates the cars of the player. These functions are here because the profile is a lower-level module, which doesn't
// know CarScript.
#include "engine/core/Templates.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"

CarScript& PlayerScript::GetCarInstance(int carIndex)
{
    const ShopCar& car = Library::instance().GetCar(carIndex < 0 ? data.currentCar : carIndex);
    const Object* model = car.cachedItem();
    if (!model)
        throw std::runtime_error(Join("there is no model of the car ", car.itemName));
    CarScript& made = *Copy(*model, Vector3(0), NoTurn).Get<CarScript>();
    made.carData = &car;
    return made;
}

CarScript& PlayerScript::GetCar(int carIndex)
{
    CarScript& car = GetCarInstance(carIndex);
    const int index = car.carData->index;
    car.Owner().Get<CarCustomizer>()->SetCustomization(car.carData, data.GetCarCustomization(index), data.weaponSkill,
                                                       /*onlyWheel*/ false);
    return car;
}
