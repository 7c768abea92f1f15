#pragma once
#include "engine/core/Component.h"

struct BuiltModel;

// Assembles a car from its model, which defines the positions of the hull, wheels and mount points. A new car needs
// entries in data/models/cars.json, data/tables/catalogue.json and data/templates/Cars.txt.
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
