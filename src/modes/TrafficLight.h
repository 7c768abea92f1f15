#pragma once
#include "engine/core/Component.h"

class AudioSource;

// The countdown: a traffic light in front of the follow camera. Its lamps light up one by one.
class TrafficLight : public Component
{
public:
    static TrafficLight* CreateTrafficLight(Object& cameraRig); // null without its template or a camera
    void SetTick(int tick);                                     // seconds left; 0 turns all lamps green
    Routine DestroyTrafficLight(); // call it after the start: pulls the light out of view first

private:
    Ref<Object> objectRoot;         // the part that moves out of view
    std::vector<Ref<Object>> ticks; // the last one lights up first
    Ref<AudioSource> sound;
};
