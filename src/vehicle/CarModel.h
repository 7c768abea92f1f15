#pragma once
#include "engine/core/Component.h"

struct BuiltModel;

// Assembles a car from its model, which defines the positions of the hull, wheels and mount points.
// data/models/README.md explains how to add a car.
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
