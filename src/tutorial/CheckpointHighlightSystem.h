#pragma once
#include "engine/core/Component.h"
#include <array>

class RaceCheckpoint;

// Lights that stand in checkpoints while somebody learns the way. Each kind has one of these.
class CheckpointHighlightSystem : public Component
{
public:
    enum class CheckpointType
    {
        next,
        wrongWay // where only who has turned back gets
    };
    std::vector<Ref<Object>> checkpointLights; // so many can be lit at once
    CheckpointType cpType = CheckpointType::next;

    static void LightCPs(const std::vector<Ref<RaceCheckpoint>>& list, CheckpointType cpT); // these, and no others
    static void LightCPs(RaceCheckpoint& single, CheckpointType cpT);

private:
    void OnCreated() override;
    static inline std::array<Ref<CheckpointHighlightSystem>, 2> instances; // by kind
};
