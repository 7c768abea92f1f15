#include "tutorial/CheckpointHighlightSystem.h"

#include "modes/RaceCheckpoint.h"

void CheckpointHighlightSystem::OnCreated()
{
    instances[std::size_t(cpType)] = this;
}

void CheckpointHighlightSystem::LightCPs(const std::vector<Ref<RaceCheckpoint>>& list, CheckpointType cpT)
{
    const CheckpointHighlightSystem* const lights = instances[std::size_t(cpT)].Get();
    for (std::size_t i = 0; lights && i < lights->checkpointLights.size(); ++i)
    {
        Object& light = *lights->checkpointLights[i];
        light.SetActive(i < list.size());
        if (i < list.size())
            light.SetPose(list[i]->position(), list[i]->Owner().Rotation());
    }
}

void CheckpointHighlightSystem::LightCPs(RaceCheckpoint& single, CheckpointType cpT)
{
    LightCPs(std::vector<Ref<RaceCheckpoint>>{single}, cpT);
}

DESCRIBE(CheckpointHighlightSystem, Component, checkpointLights, cpType);
