#pragma once
#include "engine/core/Component.h"
#include <array>

class RaceCheckpoint;

// Lights that mark checkpoints in the lesson with the first lap. There is one instance for each CheckpointType.
class CheckpointHighlightSystem : public Component
{
public:
    enum class CheckpointType
    {
        next,
        wrongWay // only reached by driving back
    };
    std::vector<Ref<Object>> checkpointLights; // as many as can be lit at once
    CheckpointType cpType = CheckpointType::next;

    // Lights these checkpoints, and no others of this type. Does nothing in levels without such lights.
    static void LightCPs(const std::vector<Ref<RaceCheckpoint>>& list, CheckpointType cpT);
    static void LightCPs(RaceCheckpoint& single, CheckpointType cpT);

private:
    void OnCreated() override;
    static inline std::array<Ref<CheckpointHighlightSystem>, 2> instances; // by CheckpointType
};
