#pragma once
#include "engine/core/Component.h"

struct BuiltModel;

// Puts a car together as its model says: hull, wheels and mount points stand where the recipe has them.
// So a new car is a model and two lines in data/templates/Cars.txt.
class CarModel : public Component
{
public:
    std::string mesh; // car_tinker

private:
    void OnCreated() override;
    void PlaceHull(const BuiltModel& model);
    void PlaceWheels(const BuiltModel& model);
    void PlaceMounts(const BuiltModel& model);
};
