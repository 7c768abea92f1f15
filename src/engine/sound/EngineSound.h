#pragma once
// A motor: four loops at different revolutions, blended so that it is as loud at idle as at the top.
#include "engine/core/Component.h"
#include "engine/sound/Mixer.h"

class EngineSound : public Component
{
public:
    std::string engine = "rod"; // toy, diesel or rod: engine_NAME_idle, _low, _middle and _high
    float pitch = 1;            // of this car; small ones sing higher

    float currentRPM = 0; // of the game's revolutions, up to some 7000
    float masterVolume = 1, pitchMultiplier = 1;
    Ref<Object> listener; // nothing sounds before somebody is there to hear it

    // How loud and how high each loop is at these revolutions; the loops stand at those in `at`.
    static constexpr int Loops = 4;
    struct Blend
    {
        std::array<float, Loops> volume{}, pitch{};
    };
    static Blend BlendAt(float revolutions, const std::array<float, Loops>& at);

private:
    void OnLateFrame() override;
    void OnDisabled() override;
    void Start();
    std::array<VoiceId, Loops> voices{};
    std::array<float, Loops> revolutions{}; // of the loops
};
