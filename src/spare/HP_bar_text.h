#pragma once
#include "engine/core/Component.h"

class Text;

// Health in percent. When it changes, the text grows, shows the new value and shrinks again.
class HP_bar_text : public Component
{
public:
    int hp = 100; // value to show
    float maxScale = 1.2f;
    Ref<Text> label;

private:
    void OnFrame() override;
    int wasHP = 100; // value shown now
};
