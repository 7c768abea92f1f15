#pragma once
#include "engine/core/Component.h"
#include "modes/MapView.h"

class MapPitch;
class PathLine;

// Minimap of a running round, scaled to show the whole level. MinimapTokenScript adds the cars.
class MapZoom : public Component
{
public:
    static inline Ref<MapZoom> current; // the newest
    Vector2 OnMap(Vector3 place) const { return view({place.x, place.z}); }

    Ref<PathLine> road, finish;
    Ref<MapPitch> pitch;             // matches only, instead of the road
    Ref<Object> places, back, front; // parents of the markers, from bottom to top; front: the player and the ball
    Ref<Object> leader;

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void ShowPitch();
    MapView view;
};
