#pragma once
#include "engine/core/Component.h"
#include "engine/drawing/Mesh.h"

class BoxCollider;
class CameraCar;
class GUIinGame2;
class RaceCheckpoint;
struct TrailPreset;

// What a level knows about itself: start places, checkpoints, laps, the camera. One in each level.
class MapInfo : public Component
{
public:
    static MapInfo* instance() { return mapInfo.Get(); } // none outside of levels

    // --- of the level
    std::vector<Ref<RaceCheckpoint>> checkPoints; // in race order; rounds know a checkpoint by its index here
    int laps = 5;                                 // races have those of the table of maps
    Color ambientLight;
    Ref<Object> mainCameraPrefab;                   // a template with a CameraCar; none: the catalogue's
    Ref<Object> carsIndicator, objectivesIndicator; // pointers at the edge of the screen
    Ref<BoxCollider> cameraBoundsCollider;          // only its box is read
    Ref<Object> weatherObject;                      // not at low quality
    Ref<Object> reservPointCamera;                  // stands in where there is no camera

    // --- of the round
    std::vector<Ref<Object>> respawns; // places where cars start and come back, in order
    Ref<GUIinGame2> gameGUI;
    Ref<CameraCar> mainCamera;
    Bounds cameraBounds;

    bool IsOnScreen(Vector3 position); // near what the camera looks at; for effects and sounds
    int GetCheckpointIndex(const RaceCheckpoint* checkpoint) const; // or -1
    const std::vector<const TrailPreset*>& GetTrailPresets();       // for the surfaces of this level
    void UpdateQualitySettings();
    void InitRespawnPoints();

protected:
    void OnCreated() override;
    void OnEnabled() override { InitScene(); }

private:
    void InitScene();
    std::vector<const TrailPreset*> trailPresets;
    bool trailPresetsKnown = false;
    static inline Ref<MapInfo> mapInfo;
};
