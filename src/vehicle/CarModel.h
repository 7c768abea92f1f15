#pragma once
#include "engine/core/Component.h"

struct BuiltModel;

// Assembles a car from its model, which defines the positions of the hull, wheels and mount points. A new car needs
// a model, an entry in Library::shop_Cars and two lines in data/templates/Cars.txt.
class CarModel : public Component
{
public:
    std::string mesh; // for example car_tinker

private:
    void OnCreated() override;
    void PlaceHull(const BuiltModel& model);
    void PlaceWheels(const BuiltModel& model);
    void PlaceMounts(const BuiltModel& model);
};
