#pragma once
#include "engine/core/Component.h"
#include "modes/MapView.h"

class MapPitch;
class PathLine;

// The map in the corner of a running round: as large as all of the level fits. Cars put their tokens on it.
class MapZoom : public Component
{
public:
    static inline Ref<MapZoom> current; // the newest
    Vector2 OnMap(Vector3 place) const { return view({place.x, place.z}); }

    Ref<PathLine> road, finish;
    Ref<MapPitch> pitch;             // in place of the road, in matches
    Ref<Object> places, back, front; // hold the tokens, the player's on top
    Ref<Object> leader;              // stands at the token of whoever leads

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnLateFrame() override;
    void ShowPitch();
    MapView view;
};
