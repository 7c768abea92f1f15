#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"

class Body;
class CarScript;
class Model;

// The trailer of the delivery truck. Its load heats up, from 0 to 1, and explodes there. Heat and cooling take time,
// and several of them run side by side.
class TuckTrailer : public Component
{
public:
    Signal<> onExplode; // in each frame in which it is heated further
    Signal<float> onTemperatureChange;
    float temperature() const { return _temperature; }
    float gudokTime = 0; // above 0, fires on the road do not heat it
    bool isOnGudok() const { return gudokTime > 0; }
    void Heat();
    void Cold();
    Routine TemperatureChange(float dTemp);
    void Explode(const Object* effect); // it comes off, and burns
    void Respawn();                     // behind the truck
    Body& cachedRigidbody() const;

private:
    void OnStarted() override;
    void OnStep() override;

    Ref<Model> materialBurn; // its value "_B" shows the heat
    Ref<CarScript> car;
    Ref<Body> body;
    Vector3 atRest{0}; // from the truck
    float _temperature = 0;
};
