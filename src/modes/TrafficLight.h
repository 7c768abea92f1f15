#pragma once
#include "engine/core/Component.h"

class AudioSource;

// The countdown: lamps that stand in front of the chase camera and light up one by one.
class TrafficLight : public Component
{
public:
    static TrafficLight* CreateTrafficLight(Object& cameraRig); // none without its template
    void SetTick(int tick);                                     // seconds to go; 0 lights all lamps green
    Routine DestroyTrafficLight();                              // after the start

private:
    Ref<Object> objectRoot;         // what hangs in the picture
    std::vector<Ref<Object>> ticks; // the last one lights first
    Ref<AudioSource> sound;
};
