#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"

class Body;
class CarScript;
class Model;

// The trailer of the delivery truck. Its temperature goes from 0 to 1, where it explodes. Heating and cooling take time
// and can overlap.
class TuckTrailer : public Component
{
public:
    Signal<> onExplode; // raised at full heat, and again in each frame that adds more heat
    Signal<float> onTemperatureChange;
    float temperature() const { return _temperature; }
    float gudokTime = 0; // 0 in all templates; above 0, fires on the road don't heat the trailer
    bool isOnGudok() const { return gudokTime > 0; }
    void Heat();
    void Cold();
    Routine TemperatureChange(float dTemp);
    void Explode(const Object* effect); // detaches the trailer and sets it on fire
    void Respawn();                     // behind the truck
    Body& cachedRigidbody() const;

private:
    void OnStarted() override;
    void OnStep() override;

    Ref<Model> materialBurn; // its parameter "_B" shows the heat
    Ref<CarScript> car;
    Ref<Body> body;
    Vector3 atRest{0}; // position relative to the truck
    float _temperature = 0;
};
