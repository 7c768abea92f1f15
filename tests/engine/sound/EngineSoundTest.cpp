#include "engine/sound/EngineSound.h"
#include <gtest/gtest.h>

TEST(EngineSound, CrossfadedLoopsKeepAConstantLoudness)
{
    const std::array<float, 4> at = {200, 1200, 2900, 6100};
    float before = 0;
    for (float revolutions = 0; revolutions < 7500; revolutions += 50)
    {
        const EngineSound::Blend blend = EngineSound::BlendAt(revolutions, at);
        float power = 0;
        for (std::size_t i = 0; i < 4; ++i)
        {
            power += blend.volume[i] * blend.volume[i];
            EXPECT_TRUE(blend.volume[i] < 0.01f || (blend.pitch[i] > 0.4f && blend.pitch[i] < 2.5f)) << revolutions;
        }
        EXPECT_NEAR(power, 1, 0.001f) << revolutions;
        const float tone = blend.pitch[0]; // rises steadily, no matter which loops are audible
        EXPECT_GT(tone, before);
        before = tone;
    }
    EXPECT_EQ(EngineSound::BlendAt(1200, at).pitch[1], 1);
    EXPECT_EQ(EngineSound::BlendAt(1200, at).volume[1], 1);
    EXPECT_EQ(EngineSound::BlendAt(7000, at).volume[3], 1);
}
