#pragma once
#include "engine/core/Component.h"
#include "engine/drawing/Mesh.h"

class BoxCollider;
class CameraCar;
class GUIinGame2;
class RaceCheckpoint;
struct TrailPreset;

// Data of a level: spawn points, checkpoints, laps, camera.
class MapInfo : public Component
{
public:
    static MapInfo* instance() { return mapInfo.Get(); } // null outside levels

    // --- level
    std::vector<Ref<RaceCheckpoint>> checkPoints; // in race order; rounds refer to a checkpoint by its index here
    int laps = 5;                                 // races use the table of maps instead
    Color ambientLight;
    Ref<Object> mainCameraPrefab;                   // not set in any scene; template with a CameraCar
    Ref<Object> carsIndicator, objectivesIndicator; // not used
    Ref<BoxCollider> cameraBoundsCollider;          // source of cameraBounds, switched off afterwards
    Ref<Object> weatherObject;                      // hidden at low quality
    Ref<Object> reservPointCamera;                  // not set in any scene; stands in for a missing camera

    // --- round
    std::vector<Ref<Object>> respawns; // spawn points for cars, in order
    Ref<GUIinGame2> gameGUI;
    Ref<CameraCar> mainCamera;
    Bounds cameraBounds;

    bool IsOnScreen(Vector3 position);                              // near the camera's focus; for effects and sounds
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
