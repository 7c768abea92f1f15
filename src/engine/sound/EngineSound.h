#pragma once
// The sound of an engine: four loops for different engine speeds, of which the nearest two are blended.
#include "engine/core/Component.h"
#include "engine/sound/Mixer.h"

class EngineSound : public Component
{
public:
    std::string engine = "rod"; // toy, diesel or rod: plays engine_NAME_idle, _low, _middle and _high
    float pitch = 1;            // factor for this car

    float currentRPM = 0; // revolutions in the game's scale, up to about 7000
    float masterVolume = 1, pitchMultiplier = 1;
    Ref<Object> listener; // silent until this is set

    static constexpr int Loops = 4;
    struct Blend
    {
        std::array<float, Loops> volume{}, pitch{};
    };
    // Returns volume and pitch of each loop at these revolutions. `at`: the revolutions at which each loop has its
    // normal pitch.
    static Blend BlendAt(float revolutions, const std::array<float, Loops>& at);

private:
    void OnLateFrame() override;
    void OnDisabled() override;
    void Start();
    std::array<VoiceId, Loops> voices{};
    std::array<float, Loops> revolutions{}; // at which each loop has its normal pitch
};
