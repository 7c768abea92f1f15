#include "modes/TrafficLight.h"

#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Model.h"
#include "engine/sound/AudioSource.h"

TrafficLight* TrafficLight::CreateTrafficLight(Object& cameraRig)
{
    const Object* prefab = FindTemplate("TrafficLight_prefab");
    const Camera* camera = cameraRig.GetBelow<Camera>(/*inactiveToo*/ true);
    if (!prefab || !camera)
        return nullptr;
    TrafficLight& light = *Copy(*prefab, &cameraRig).Get<TrafficLight>();
    light.Owner().SetLocalPosition({0, 0, 0});
    light.Owner().SetLocalRotation(NoTurn);
    // At the same position on the screen for every field of view.
    const float half = camera->fieldOfView / 2 * ToRadians;
    light.objectRoot->SetLocalPosition({0, 4.386f * std::sin(half), 5.321f * std::cos(half)});
    light.sound->PlayOnce("light_chain");
    return &light;
}

void TrafficLight::SetTick(int tick)
{
    const int count = int(ticks.size());
    tick = std::clamp(tick, 0, count);
    for (int i = 0; i < count; ++i)
    {
        Object& lamp = *ticks[std::size_t(i)];
        lamp.SetActive(i >= tick);
        if (tick == 0)
            lamp.Get<Model>()->SetMesh("traffic-lamp-green");
    }
    if (tick < count)
        sound->PlayOnce(tick == 0 ? "count_go" : Join("count_", tick));
}

Routine TrafficLight::DestroyTrafficLight()
{
    SetTick(0);
    constexpr float height = 6, time = 0.5f; // metres and seconds; moves the light out of view
    co_yield Seconds(0.2f);                  // shows the green light
    sound->PlayOnce("light_chain");
    const Vector3 hung = objectRoot->LocalPosition();
    for (float t = 0; t < time; t += Clock::FrameTime())
    {
        objectRoot->SetLocalPosition(hung + Up * (height * t * t / (time * time)));
        co_yield NextFrame();
    }
    objectRoot->SetLocalPosition(hung + Up * height);
    co_yield Seconds(2.3f); // until the sound of the chain has ended
    Owner().Destroy();
}

DESCRIBE(TrafficLight, Component, objectRoot, ticks, sound);
