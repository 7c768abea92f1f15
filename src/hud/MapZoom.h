#pragma once
#include "engine/core/Component.h"
#include "modes/MapView.h"

class PathLine;

// The map in the corner of a running round. Cars put their tokens on it.
class MapZoom : public Component
{
public:
    static inline Ref<MapZoom> current; // the newest
    Vector2 OnMap(Vector3 place) const { return view({place.x, place.z}); }
    float Size() const { return view.size; } // half the height that it shows, metres

    Ref<PathLine> road, finish;
    Ref<Object> back, front; // hold the tokens
    Ref<Object> leader;      // stands at the token of whoever leads
    float maxsize = 0;       // the size that just shows the whole level

private:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void Draw();
    MapView view;
    std::vector<Vector2> way; // the middle of the road, or the edge of an arena
    int width = 0;            // of the screen, as it was drawn for
};
