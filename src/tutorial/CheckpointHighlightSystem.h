#pragma once
#include "engine/core/Component.h"
#include <array>

class RaceCheckpoint;

// Lights that mark checkpoints in lessons. There is one instance for each CheckpointType.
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

    // Lights only these checkpoints.
    static void LightCPs(const std::vector<Ref<RaceCheckpoint>>& list, CheckpointType cpT);
    static void LightCPs(RaceCheckpoint& single, CheckpointType cpT);

private:
    void OnCreated() override;
    static inline std::array<Ref<CheckpointHighlightSystem>, 2> instances; // by CheckpointType
};
