#include "vehicle/CarModel.h"

#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Model.h"
#include "engine/physics/Collider.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

static constexpr float WheelRadius = 0.36f; // metres, as in the models

void CarModel::OnCreated()
{
    const BuiltModel* model = BuiltModel::Find(mesh);
    if (!model)
        return LogError(Owner().Path(), ": there is no car \"", mesh, "\"");
    Owner().Find("bodyRotPoint/shell")->Get<Model>()->SetMesh(mesh);
    if (Object* wreck = Owner().Find("wreck/burnt"))
        wreck->Get<Model>()->SetMesh(mesh);
    PlaceHull(*model);
    PlaceWheels(*model);
    PlaceMounts(*model);
}

void CarModel::PlaceHull(const BuiltModel& model)
{
    Object* const parts[] = {Owner().Find("capsule"), Owner().Find("capsule/cabin"), Owner().Find("capsule/nose")};
    for (std::size_t i = 0; i < std::size(parts) && i < model.boxes.size(); ++i)
        parts[i]->Get<BoxCollider>()->SetBox(model.boxes[i].at, model.boxes[i].size);
}

void CarModel::PlaceWheels(const BuiltModel& model)
{
    const MountPoint& hub = *model.Mount("hub"); // position of the front right wheel for the physics
    std::vector<const MountPoint*> seen;         // visible wheels: front, rear
    for (const MountPoint& mount : model.mounts)
        if (mount.name == "wheel")
            seen.push_back(&mount);
    const auto& wheels = Owner().Get<CarScript>()->Wheels;
    for (std::size_t i = 0; i < wheels.size(); ++i)
    {
        const float side = i % 2 ? 1 : -1, end = i < 2 ? 1 : -1;
        WheelPower& wheel = *wheels[i];
        const float height = wheel.Owner().LocalPosition().y + hub.at.y - WheelRadius;
        wheel.Owner().SetLocalPosition({hub.at.x * side, height, hub.at.z * end});
        if (seen.empty())
        {
            wheel.visualModel->SetActive(false); // the car hovers
            continue;
        }
        const MountPoint& look = *seen[i < 2 ? 0 : 1];
        wheel.visualModel->SetLocalPosition({look.at.x * side, WheelRadius, look.at.z});
        Object& turns = wheel.visualModel->Child(0);
        // The size of the visible wheel doesn't affect the physics.
        turns.SetLocalPosition({0, look.at.y - WheelRadius, 0});
        turns.SetLocalScale(look.size * Vector3(side, 1, 1));
        turns.Find("tyre")->Get<Model>()->SetMesh(look.holds);
        wheel.myFilter = turns.Find("rim")->Get<Model>();
        wheel.myFilter->Owner().SetLocalPosition({look.holds == "tyre_bold" ? 0.05f : 0, 0, 0});
    }
}

// A mount point such as "side" is mirrored to "sideLeft", if the template has one.
void CarModel::PlaceMounts(const BuiltModel& model)
{
    Object& body = *Owner().Find("bodyRotPoint");
    for (Object* place : body.Children())
    {
        const MountPoint* mount = model.Mount(place->Name());
        if (!mount)
            continue;
        // Decals keep their proportions, and are as large as their mount point allows.
        const bool decal = place->Get<Model>();
        const float size = decal ? std::min(mount->size.x, mount->size.z) : 1;
        place->SetLocalPosition(mount->at);
        place->SetLocalRotation(FromEuler(mount->turn));
        place->SetLocalScale(Vector3(size));
        Object* const left = body.Find(place->Name() + "Left");
        if (!left)
            continue;
        left->SetActive(mount->mirrored);
        left->SetLocalPosition(mount->at * Vector3(-1, 1, 1));
        left->SetLocalRotation(FromEuler(mount->turn));
        left->SetLocalScale(Vector3(-size, size, size));
    }
}

DESCRIBE(CarModel, Component, mesh);
